/*
 * Covers what surrounds the fights of the lion-king contest: gifts and help, the guess with its
 * prizes, and the board of balls. `enter` brings a player with a guild to a stage, and the tests
 * lead the contest on from there, since what is allowed depends on the stage. Prizes are tried
 * twice, as a second claim has to be refused.
 */
import { expect, test } from 'vitest';
import { events } from './events';
import { Config, give, number } from './game';
import { start as joinGuild } from './handlers/gang';
import { handlers as fights } from './handlers/lionKing';
import { handlers, live } from './handlers/lionWindows';
import { lionOf, recordOf } from './lions';
import { outfit } from './outfit';
import { countPower } from './power';
import { refusal, someone } from './testing';

/**
 * Rounds are fought at stages 3, 5 and 7. Stage 6 lies before the last round, and at 8 the ranking
 * is settled and no longer changes.
 */
const [first, guessing, last, rewards] = [3, 6, 7, 8];

function enter(stage: number) {
  const player = someone(true);
  const { world } = player;
  outfit(player);
  countPower(player);
  // Gear, power and guild come before anything asks for the contest: a lion's fighters, the twelve
  // strongest members, are picked once, when the contest is made.
  joinGuild(player);
  events(world).lionKing.enter(stage);
  return player;
}

test('gifts feed the lion, dearer each time; what all buy together opens help for each', () => {
  const player = enter(first);
  const lion = lionOf(player)!;
  const before = lion.level;
  give(player, [
    [4010010, 1e6],
    [4010020, 1e4],
  ]);
  const prices = Config.getLionKingConst(10)!.value2;
  // The table holds one price for each purchase, so its length is also the limit, and the next
  // purchase is refused.
  for (const _ of prices) handlers.lionKingDonate(player, { donateType: 1, num: 1 });
  expect(refusal(() => handlers.lionKingDonate(player, { donateType: 1, num: 1 }))).toBeTruthy();
  give(player, [[4020200, 20]]);
  handlers.lionKingDonate(player, { donateType: 2, num: 20 });
  expect(lion.level).toBeGreaterThan(before);

  expect(refusal(() => handlers.lionKingAssistAward(player, { assistId: 1 }))).toBeTruthy();
  const { world } = player;
  // Three steps of 1200 make 3600 on the world's clock; `live` runs after each, so that the help
  // gets its time.
  for (let hours = 0; hours < 3; hours++) {
    world.setClock(world.now() + 1200);
    live(world);
  }
  handlers.lionKingAssistAward(player, { assistId: 1 });
  expect(refusal(() => handlers.lionKingAssistAward(player, { assistId: 1 }))).toBeTruthy();
  expect(handlers.lionKingAssistIsGetInfo(player, { assistId: 1 }).userName).toContain(player.role.base.name);
});

test('a guess is paid by what was right in it, places by the ranks of both tables', () => {
  const player = enter(guessing);
  const { world } = player;
  const { list } = handlers.lionKingGuessInfo(player);
  const [one, two] = list.map(({ gangId }) => gangId);
  expect(refusal(() => handlers.lionKingGuess(player, { firstGangId: one, secondGangId: one }))).toBeTruthy();
  handlers.lionKingGuess(player, { firstGangId: one, secondGangId: two });
  events(world).lionKing.enter(last);
  expect(refusal(() => handlers.lionKingGuess(player, { firstGangId: one }))).toBeTruthy();
  // One blow at a foreign lion gives the player a score of his own, and with it a place among the
  // fighters as well as his guild's among the lions.
  const [rival] = fights
    .lionKingEnterFight(player, {})
    .gangList.filter(({ gangId }) => number(gangId) !== lionOf(player)!.id);
  const { roleInfo } = fights.lionKingSelectGang(player, { gangId: rival.gangId });
  fights.lionKingFight(player, { gangId: rival.gangId, fightUserId: roleInfo!.base!.id, fightType: 1 });
  const { damageGangList } = handlers.lionKingGangDamage(player, { damageType: 2 });
  expect(damageGangList[0].memberList?.map(({ gid }) => gid)).toContain(player.id);

  events(world).lionKing.enter(rewards);
  const { gangIds = [], guessId } = handlers.lionKingGuessInfo(player);
  // Ids go through `number`, as two objects with the same value would not be equal.
  const right = [one, two].map((id, i) => number(id) === number(gangIds[i]));
  // The digits name the places guessed right: 12 for both, 1 or 2 for that one alone, 0 for
  // neither.
  const answer = right[0] && right[1] ? 12 : right[0] ? 1 : right[1] ? 2 : 0;
  expect(Config.getLionKingGuess(guessId!)!.guessAnswer).toBe(answer);
  handlers.lionKingGuessAward(player);
  for (const rankType of [1, 2]) {
    expect(handlers.lionKingRankAward(player, { rankType }).rewards[0].items.length).toBeGreaterThan(0);
    expect(refusal(() => handlers.lionKingRankAward(player, { rankType }))).toBeTruthy();
  }
});

test('behind nine balls there is always the grand prize, and the next board', () => {
  const player = enter(first);
  give(player, [[4020760, 500]]);
  const record = () => recordOf(player);
  for (const { id } of Config.Data.LionKingHydrangea) {
    expect(record().hydrangeaId).toBe(id);
    let position = 0;
    // Each new board is tried from position 0 on until the grand prize turns up, which also moves
    // the record to the next board.
    while (!handlers.lionKingDraw(player, { position }).isBig) position++;
  }
  expect([record().hydrangeaId, record().hydrangeaRound, record().hydrangeaList]).toEqual([1, 2, []]);
});
