/*
 * Plays the contest of guilds through its handlers and checks what players see, win and are
 * refused. A new world with one player in its first guild stands ready before each test. The tests
 * then set the stage by number or move the clock, since the same request is answered or refused
 * depending on the stage. Refusals are compared by their codes, and what other players learn is
 * read from their `news`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { events, usualStage } from './events';
import { Config, number, type Player } from './game';
import { guildOf, guilds } from './guilds';
import { commands, enter, handlers } from './handlers/chessWar';
import { refusal, someone } from './testing';
import { World } from './world';

let world: World;
let player: Player;
const stage = (number: number) => events(world).chessWar.enter(number);
/** A player of the guild that is the first, second … in the list. */
function join(place: number) {
  const id = 10_000 + place;
  const player = someone(true, world, id);
  const guild = [...guilds(world).values()][place];
  // One member goes before the player comes, so that the guild does not grow by him.
  guild.members.pop();
  guild.join(player);
  player.isInGame = true;
  return player;
}
beforeEach(() => {
  // Fake timers also hold `Date` still, so that time passes only where a test moves it.
  vi.useFakeTimers();
  world = new World({}, 1);
  player = join(0);
});

const at = (x: number, y: number) => ({ x, y });
const cells = () => handlers.chessWarFightInfo(player).info!;
/**
 * The view holds the played places only, so asking for one outside them throws instead of giving
 * false.
 */
const canAttack = (x: number, y: number) =>
  cells().find(({ chessboardInfo: cell }) => cell?.x === x && cell.y === y)!.canAtk;

test('a place falls to whoever touches it, and opens the way to the next one', () => {
  stage(2);
  expect(refusal(() => handlers.chessWarFightInfo(player))).toBe(846);
  stage(3);
  // The player's guild holds the corner with x below 10 and y below 9. So (10, 4) touches its
  // ground at (9, 4), (11, 4) lies one step behind, and (3, 3) is its own.
  expect([canAttack(10, 4), canAttack(11, 4), canAttack(3, 3)]).toEqual([true, false, false]);
  expect(refusal(() => handlers.chessWarBattle(player, at(11, 4)))).toBe(843);
  const { fightCount, personalScore, info, battle } = handlers.chessWarBattle(player, at(10, 4));
  // Nobody is placed on (10, 4), hence 10 points without a battle. Its neighbours (10, 3) and (10,
  // 5) could be attacked before, as they touch (9, 3) and (9, 5), so they are missing from the
  // changes below.
  expect([fightCount, personalScore, battle]).toEqual([9, 10, undefined]);
  // What has changed for the guild, and nothing else.
  expect(info!.map(({ chessboardInfo: cell, canAtk }) => [cell!.x, cell!.y, canAtk])).toEqual([
    [10, 4, false],
    [11, 4, true],
  ]);
  // Seven more attacks, as y = 4 is already taken. With the first one and the two below, all ten
  // are used up. Row 0 is left out because it would cost an eleventh.
  for (let y = 1; y < 9; y++) if (canAttack(10, y)) handlers.chessWarBattle(player, at(10, y));
  handlers.chessWarBattle(player, at(11, 4));
  handlers.chessWarBattle(player, at(12, 4));
  // The place touches (11, 4), which has just been attacked from the open way, so what refuses
  // here is the used-up count and not the distance, which gave 843 above.
  expect(refusal(() => handlers.chessWarBattle(player, at(11, 5)))).toBe(844);
});

test('members choose a place for themselves, leaders for all; the next round begins with it', () => {
  const guild = guildOf(player);
  const put = (id: number, x: number, y: number) =>
    handlers.chessWarArraying(player, { x, y, userId: id, operationType: 1 });
  stage(2);
  expect(handlers.chessWarArrayingInfo(player).info.roleInfo.filter(({ isPut }) => !isPut)).not.toEqual([]);
  // Without a post in the guild he cannot place somebody else, even on his own ground. The second
  // place is on the board but in another guild's quarter.
  expect([refusal(() => put(guild.members[0].id, 0, 0)), refusal(() => put(player.id, 12, 4))]).toEqual([837, 838]);
  expect(put(player.id, 0, 0).roleInfo).toMatchObject([{ roleInfo: { id: player.id }, isPut: true }]);
  // By default nobody stands on (0, 1), so it is not an occupied place that stops him: he already
  // has one. Moving him takes the exchange below, made once he is an assistant.
  expect(refusal(() => put(player.id, 0, 1))).toBe(839);
  guild.appoint(player, 'GT_Assistant');
  handlers.chessWarArrayingExchange(player, { startX: 0, startY: 0, endX: 0, endY: 1 });
  stage(3);
  expect(refusal(() => put(player.id, 0, 0))).toBe(835);
  expect(cells().find(({ chessboardInfo: cell }) => cell?.userId === player.id)?.chessboardInfo).toMatchObject(
    at(0, 1),
  );
});

test('each prize is taken once; the first guild raises the flag of the contest, though its master has left it', () => {
  const guild = guildOf(player);
  guild.appoint(player, 'GT_Master');
  stage(3);
  // Forty runs bring the 8000 points expected below, 200 each.
  for (let i = 0; i < 40; i++) commands.GmChessWar.run(player, 'score');
  const take = (awardType: number) => handlers.chessWarAward(player, { awardType }).rewards[0].items;
  expect(refusal(() => take(1))).toBe(846);
  stage(8);
  const { myRank, myGangRank, duty } = handlers.chessWarMyRankInfo(player);
  expect([myRank?.rank, number(myRank?.score), myGangRank?.rank, duty]).toEqual([1, 8000, 1, 4]);
  // The numbers differ between request and table: `awardType` 2 is paid from the rows of type 3.
  // `find` takes the first row of each type.
  const prizes = [1, 3].map((type) => Config.Data.WeiQiReward.find((row) => row.type === type)!.rewards);
  // He leaves after the ranks are settled but before he takes anything, so both prizes must
  // outlast his membership.
  guild.leave(player);
  const taken = [take(1), take(2)].map((items) => items.map(({ tplId, count }) => [tplId, number(count)]));
  expect(taken).toEqual(prizes);
  expect([refusal(() => take(1)), refusal(() => take(2))]).not.toContain(undefined);
  expect(guild.gang.flags!.map(({ tplId }) => tplId)).toEqual([6]);
});

test('who comes during a round knows of his attacks', () => {
  stage(3);
  enter(player);
  expect(player.allinfo.chessWarInfo).toMatchObject({ isJoin: true, fightCount: 10, stage: 3 });
});

test('no guild sits alone at a board', () => {
  const rivals = (players: Player[]) => players.map((each) => handlers.chessWarFightInfo(each).scores!.length - 1);
  stage(3);
  expect(rivals([player])).toEqual([3]);
  stage(0);
  handlers.chessWarInfo(player);
  const players = [player, ...[1, 2, 3, 4].map(join)];
  stage(3);
  // Five guilds are split into three and two: three players see two rivals, two see one. Four and
  // one would leave somebody with none.
  expect(rivals(players).sort()).toEqual([1, 1, 2, 2, 2]);
});

test('what one player takes another sees taken', () => {
  const other = join(1);
  stage(3);
  // Emptied after the stage has begun, so that the notice found below can only come from the
  // attack.
  other.news.splice(0);
  handlers.chessWarBattle(player, at(10, 4));
  const { info, scores } = other.news.find(({ chessWarNotifyBattle }) => chessWarNotifyBattle)!.chessWarNotifyBattle!;
  const seen = info!.find(({ chessboardInfo: cell }) => cell!.x === 10 && cell!.y === 4);
  expect([seen!.chessboardInfo!.clearEd, scores!.map(({ score }) => score)]).toEqual([true, [10, 0, 0, 0]]);
});

test('where one member puts himself the others of his guild see him at once', () => {
  const friend = someone(true, world, 20_000);
  const guild = guildOf(player);
  guild.members.splice(1, 1);
  guild.join(friend);
  friend.isInGame = true;
  stage(2);
  // Takes a place without a holder, since the default order already fills some; a home is no place
  // to stand.
  const { x, y } = handlers
    .chessWarArrayingInfo(player)
    .info.chessboardInfo.find(({ userId, isHome }) => !userId && !isHome)!;
  friend.news.splice(0);
  const seen = handlers.chessWarArraying(player, { x, y, userId: player.id, operationType: 1 });
  expect(seen.chessboardInfo).toMatchObject([{ x, y, userId: player.id }]);
  expect(friend.news).toContainEqual({ chessWarArraying: seen });
});

test('the other guilds win their points during a round, not all at its end', () => {
  stage(3);
  const scores = () => handlers.chessWarRank(player).gangs.map(({ score }) => number(score));
  const total = () => scores().reduce((sum, score) => sum + score, 0);
  world.ahead += usualStage / 2;
  const half = total();
  world.ahead += usualStage / 2 - 1;
  const last = total();
  world.ahead += 1;
  // `total()` runs here, after the last second has passed. If 1000 points were there just before
  // the end, 400 to 600 must have been there at half-time, and the end may not lift them to 1100.
  expect([half > 0.4 * last, half < 0.6 * last, total() < 1.1 * last]).toEqual([true, true, true]);
});

test('a machine that has slept through a pause, or into the next contest, finds a new board', () => {
  stage(3);
  const touch = () => handlers.chessWarBattle(player, at(10, 4)).personalScore;
  const isFree = () => canAttack(10, 4);
  expect([touch(), isFree()]).toEqual([10, false]);
  stage(5);
  // Looks before it touches, as touching takes the place again. The board is new although stage 4
  // was never entered, while his own score goes on from 10 to 20.
  expect([isFree(), touch()]).toEqual([true, 20]);
  const { chessWar } = events(world);
  world.ahead += 7 * 86_400;
  // Index 4 begins now, which is stage 5, and the earlier ones lie in the past. The stage number
  // is thus the same as a week before, and only the new times tell the contests apart; his score
  // must start again at 10, not reach 30.
  chessWar.hold(chessWar.kind.stages.map((_, i) => world.now() + (i - 4) * usualStage));
  expect([chessWar.stage, isFree(), touch()]).toEqual([5, true, 10]);
});
