/*
 * Checks the tower and the springs through their handlers, on a player made anew before each test.
 * A handler either throws a refusal or changes the player and returns a reply, and the tests look
 * at both. The order of calls matters, since a granted sweep or claim decides what the next call
 * may do.
 */
import { beforeEach, expect, test } from 'vitest';
import { ErrorCode } from '../src/net/ErrorCode';
import { Config, count, number, type Player } from './game';
import { commands, handlers as springs, start } from './handlers/spring';
import { newDay, handlers as tower } from './handlers/tower';
import { someone } from './testing';

let player: Player;
beforeEach(() => {
  player = someone();
  start(player);
});

const refused = (code: keyof typeof ErrorCode) => expect.objectContaining({ code: ErrorCode[code] });

test('lower floors of the tower are passed once a day, and before any fight', () => {
  player.role.base.realmId = 1190;
  expect(() => tower.pickStarAttack(player)).toThrow(refused('ErrPickStarNotSweep'));
  const { items, info } = tower.pickStarSweep(player);
  // The last floor in the table whose realm is strictly below 1190; the player's own realm does
  // not count.
  const { id: below } = Config.Data.ZxlLevels.findLast(({ Realm }) => Realm < 1190)!;
  expect(info).toMatchObject({ stageId: below, maxStageId: below });
  for (const { tplId, count: more } of items) expect(count(player, tplId!)).toBe(number(more));
  // One entry for each kind of item: were a kind listed twice in parts, neither part would equal
  // the total in the bag.
  expect(new Set(items.map(({ tplId }) => tplId)).size).toBe(items.length);
  expect(() => tower.pickStarSweep(player)).toThrow();
  expect(tower.pickStarAttack(player).battle.win).toBe(false);
  newDay(player);
  expect(tower.pickStarSweep(player).items.length).toBeLessThan(items.length);
});

test('rewards of the springs: for own victories, and for everybody where enough have been', () => {
  const claim = (configId: number, awardType: number) => springs.yueYaSpringAward(player, { configId, awardType });
  expect(() => claim(1, 1)).toThrow(refused('ErrChapterNotCleared'));
  expect(() => claim(20, 2)).toThrow(refused('ErrChapterNotCleared'));
  expect(claim(1, 2).gamerInfo.stageServerRank).toEqual([1]);
  expect(() => claim(1, 2)).toThrow(refused('ErrStageRewardDrawn'));
  const counts = player.allinfo.yueYaSpringStageMemberCount.map((each) => each.count!);
  expect(counts).toEqual(counts.toSorted((a, b) => b - a));
});

test('who was first at a spring stays first, whoever gets farther later', () => {
  const { world } = player;
  const other = someone(false, world, 10002);
  const go = (one: Player, spring: string) => commands.GmSetSpring.run(one, spring);
  go(player, '19');
  world.ahead += 3600;
  go(other, '20');
  const first = springs.yueYaSpringStageRank(player, { configId: 19 }).userList.map(({ id }) => id);
  // Whoever else is listed is left out, and `filter` keeps the order. The player came an hour
  // earlier, so he stays in front although the other went on to spring 20.
  expect(first.filter((id) => id === player.id || id === other.id)).toEqual([player.id, other.id]);
});
