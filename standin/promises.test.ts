/*
 * Holds the game's data tables against each other and against the code that serves them, so that
 * what a table offers can really be had. The shop and guild tests also make a player and use his
 * world; the others only read tables. Rows are mostly checked one by one, and the id or name
 * passed to `expect` tells which row broke its promise.
 */
import { expect, test } from 'vitest';
import { events } from './events';
import { fairOf } from './fairs';
import { Config, count, give } from './game';
import { guilds } from './guilds';
import { handlers as shop } from './handlers/shop';
import { Deed } from './handlers/tasks';
import { someone } from './testing';

/** These show what is locked. */
const lockable = [3, 4, 30];

// The player gets exactly the price, so after paying he must have none of that money left. A price
// without an amount costs 0, and then nothing is given or checked.
test('whatever a shop shows as open can be had by everybody, for its price', () => {
  for (const { id, type, items, price, itemName } of Config.Data.ShopItems) {
    if (lockable.includes(type)) continue;
    const player = someone();
    const fair = fairOf('goods', type, items[0][0]);
    if (fair) events(player.world)[fair.event].enter(fair.stages?.[0] ?? 1);
    const [money, cost = 0] = price;
    if (cost) give(player, [[money, cost]]);
    const [[item, more]] = items;
    const before = count(player, item);
    shop.shopBuy(player, { tplId: id, count: 1 });
    expect(count(player, item) - before, `${id} ${itemName}`).toBe(more);
    if (cost && money !== item) expect(count(player, money), `${id} ${itemName}`).toBe(0);
  }
});

// A task belongs to the event whose id is its own without the last two digits: 1203 to event 12.
// With a `refreshNum` of 2 a limit of 2 fails and 3 passes.
test('who comes back on the same day has something left to sell', () => {
  for (const { id, refreshNum } of Config.Data.adventureEvent)
    for (const { taskType, condition } of Config.Data.adventureEventTask.filter(
      (task) => Math.floor(task.id / 100) === id,
    ))
      if (taskType === 3) expect(Config.getpayment(condition[0][0])!.limit, `${id}`).toBeGreaterThan(refreshNum);
});

// `GangFlag` and `AppellationList` hold these very ids, so searching them too would find every
// prize. The word boundaries keep 401 from being found inside 4010.
test('titles and flags that have to be won are among the prizes', () => {
  const { AppellationList, GangFlag, ItemFrom: _, Item: __, ...others } = Config.Data;
  const prizes = JSON.stringify(others);
  const flags = GangFlag.filter(({ unlockRule: [kind] }) => kind === 2).map(({ unlockRule: [, item] }) => item);
  for (const prize of [...flags, ...AppellationList.map(({ id }) => id)]) {
    expect(Config.getItem(prize), `${prize}`).toBeTruthy();
    expect(prizes).toMatch(new RegExp(`\\b${prize}\\b`));
  }
});

test('every task asks for a deed that counts', () => {
  const counted: number[] = Object.values(Deed);
  expect(Config.Data.Task.filter(({ type }) => !counted.includes(type))).toEqual([]);
});

test('exercise finds everything from the level on that the way to the next realm names', () => {
  const { ConstClient, ConstItemId, RoleExp } = Config.Data;
  for (const [item, level] of ConstClient.propIdUnlockLvList) {
    const isFound = (row: (typeof RoleExp)[number]) => row.propNumWeightList.some(([id]) => id === item);
    // Insight comes with every blow.
    const first = item === ConstItemId.YueLi ? RoleExp[0] : RoleExp.find(isFound);
    // `find` takes the first row in table order, so the rows must stand by rising level. An item
    // that no row names gives undefined, and fails here.
    expect(first?.id, Config.getItem(item)?.name).toBe(level);
  }
});

test('the points of a festival, and those of a week, are enough for all their gifts', () => {
  const { FuYuanReward, OpenServerScoreAward } = Config.Data;
  // Counts the first award of a task only: [[5, 10], [6, 3]] adds 10.
  const pointsOf = (group: number) =>
    Config.getTask_group(group).reduce((all, { award: [[, points]] }) => all + points, 0);
  // The last row is taken for the dearest gift, so the table must stay sorted by score.
  expect(pointsOf(5)).toBeGreaterThan(OpenServerScoreAward.at(-1)!.score);
  expect(7 * pointsOf(7)).toBeGreaterThan(FuYuanReward.at(-1)!.score);
});

// With 10 members, 250 points and the player's own must exceed what the last box needs.
test('every guild that takes people in at once can open all boxes of a day', () => {
  const { world } = someone();
  const own = Config.getTask_group(3).reduce((all, { award }) => all + award.find(([id]) => id === 4010290)![1], 0);
  const last = Config.getTask_group(4).at(-1)!.needNum[0];
  // A neighbour's daily work brings the guild about 25 points.
  for (const { gang, members } of guilds(world).values())
    if (gang.autoJoin) expect(members.length * 25 + own, gang.name).toBeGreaterThan(last);
});
