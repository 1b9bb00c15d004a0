/*
 * Plays the two ladders, arena and ring, through their handlers, with Gm commands moving the
 * player to the score or rank a test needs. Fights may end either way, so the expectations are
 * derived from `battle.win` or from the rank he has afterwards. Lists of targets and logs are
 * asked for first, because attacks and duels name an opponent by an id or index out of them.
 * Moving `world.ahead` stands for waiting.
 */
import { expect, test } from 'vitest';
import { contender, residents } from './contenders';
import { Config, count, give, number, type Player as PlayerType } from './game';
import { handlers as arena, commands as arenaCommands } from './handlers/arena';
import { handlers as ring, commands as ringCommands, start as startRing } from './handlers/heroRing';
import { handlers as mail } from './handlers/mail';
import { outfit } from './outfit';
import { countPower } from './power';
import { refusal, someone } from './testing';

const [arenaToken, ringToken] = [4020220, 4020270];

/** Somebody of level 15 with gear, who has played there. */
function enter(): PlayerType {
  // Gear comes before `countPower`, so that the power he enters the ring with includes it.
  const player = someone(true);
  outfit(player);
  countPower(player);
  startRing(player);
  return player;
}

test('in the arena points pass from the loser to the winner, against those on offer only', () => {
  const player = enter();
  const before = arena.arenaRank(player);
  expect(before.datas[0].id).toBe(residents(player.world)[0].id);
  const { targets } = arena.arenaTargets(player);
  expect([targets.length, targets.some(({ id }) => id === player.id)]).toEqual([5, false]);
  const [{ id: targetId = 0 }] = targets;
  expect(refusal(() => arena.arenaAttack(player, { targetId }))).toBe(501);
  give(player, [[arenaToken, 2]]);
  // An attack on somebody who is not on offer costs nothing: of the two tokens one is left after
  // the real fight.
  expect(refusal(() => arena.arenaAttack(player, { targetId: player.id }))).toBe(700);
  const { battle, gainScore, targetReduceScore, myScoreBefore, score, rank, datas } = arena.arenaAttack(player, {
    targetId,
  });
  // Both signs follow the result: `targetReduceScore` is what the target loses, so it turns
  // negative when the player is beaten and the target gains.
  expect([number(score), Math.sign(gainScore), Math.sign(targetReduceScore)]).toEqual([
    myScoreBefore + gainScore,
    battle.win ? 1 : -1,
    battle.win ? 1 : -1,
  ]);
  // A rank beyond the end of `datas` has no entry, and then the player's own id stands in for it.
  expect([datas[rank - 1]?.id ?? player.id, count(player, arenaToken)]).toEqual([player.id, 1]);
});

test('who is attacked in the arena reads of it, and can take back what he lost', () => {
  const player = enter();
  arenaCommands.GmArenaScore.run(player, '2000');
  arenaCommands.GmArenaAttack.run(player, '5');
  const { logs } = arena.arenaLog(player);
  // Entries whose score is 0 took nothing from him; the index of the newest other one is what
  // `arenaDuel` expects.
  const index = logs.findLastIndex(({ score }) => score);
  expect([index >= 0, !!contender(player.world, logs[index].targetid!)]).toEqual([true, true]);
  give(player, [[arenaToken, 1]]);
  expect(arena.arenaDuel(player, { index }).index).toBe(index);
});

test('in the ring the winner takes the place of the loser; who is below can only be beaten in passing', () => {
  const player = enter();
  // He is at the foot yet. Whoever is no longer above him is not offered again.
  expect(refusal(() => ring.heroAttack(player, { index: 5 }))).toBe(713);
  const { targets, rankdatas } = ring.heroTargets(player, { bRankTop: true });
  const own = targets.findIndex(({ id }) => id === player.id);
  expect([targets.length, own, rankdatas.map(({ rank }) => rank)]).toEqual([6, 5, [0, 1, 2]]);
  // Counted only after `heroTargets`, since that call also hands out the tokens that time has
  // brought.
  const tokens = count(player, ringToken);
  const { battle, newRank } = ring.heroAttack(player, { index: own - 1 });
  // He is last of the six, so `own - 1` is the one just above him: a win brings that rank, a
  // defeat leaves him his own.
  const wanted = battle.win ? targets[own - 1].rank : targets[own].rank;
  expect([newRank, count(player, ringToken)]).toEqual([wanted, tokens - 1]);
  expect(ring.heroLog(player).logs).toMatchObject([{ win: battle.win, attacker: { id: player.id } }]);
  expect(refusal(() => ring.heroFastAttack(player, { times: 5 }))).toBe(501);

  const { yxlAddOneNeedTm } = Config.Data.ConstServer;
  player.world.ahead += 2 * yxlAddOneNeedTm;
  ring.heroTargets(player, {});
  // One token was spent and two have come back: tokens - 1 + 2. The refused fast attack took none.
  expect(count(player, ringToken)).toBe(tokens + 1);
});

test('in the ring the player fights whom he has tapped, though others have changed places meanwhile', () => {
  const player = enter();
  // The command moves whoever the id names, so a copy of the player under another id is enough to
  // move somebody else.
  const place = (id: number, rank: number) => ringCommands.GmHeroRank.run({ ...player, id } as PlayerType, `${rank}`);
  ringCommands.GmHeroRank.run(player, '60');
  const { targets } = ring.heroTargets(player, {});
  // The first one has fallen behind the next three.
  place(targets[0].id!, 59);
  // By the new order the tapped one has moved up a place, and index 3 would mean somebody else; it
  // has to be read against the list he was sent.
  ring.heroAttack(player, { index: 3 });
  expect(ring.heroLog(player).logs.at(-1)?.defender?.id).toBe(targets[3].id);
});

test('whoever is thrown down in the ring keeps what his place has brought', () => {
  const player = enter();
  player.allinfo.playerProps = [];
  ringCommands.GmHeroRank.run(player, '1');
  ringCommands.GmHeroAttack.run(player);
  const { rank = 0 } = ring.heroRank(player);
  // Thrown down to rank 3, he would lose the rows for ranks 1 and 2; a row for rank 3 is still
  // within his reach.
  const lost = Config.Data.YxlAchieve.filter((row) => row.rank < rank);
  // Had he stayed at rank 1 nothing would be lost, so `rank > 1` makes sure that the rest has
  // something to check.
  expect([rank > 1, player.allinfo.hero.heroAchieves]).toEqual([true, lost.map(({ id }) => id)]);
  const ingots = lost.reduce((sum, { rewards }) => sum + rewards[0][1], 0);
  expect(number(mail.mailList(player).mails.at(-1)!.items![0].count)).toBe(ingots);
  expect(refusal(() => ring.heroAchieve(player, { tplId: 1 }))).toBe(500);
});
