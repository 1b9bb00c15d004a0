/*
 * Checks the game's real tables against each other, and the mail table against the types in the
 * protocol. The tables are read once, before the first test, and the tests only read them. The
 * first three tests collect the names or titles of offending rows and expect an empty list, so a
 * failure shows which rows to mend. The others compare row by row or list by list.
 */
import { beforeAll, expect, test } from 'vitest';
import { encodeMailType } from '../proto';
import { Config } from './Config';
import { useRealTables } from './testing';

/**
 * Each entry starts with an item id; whatever follows it, such as an amount, is ignored here.
 */
type Items = readonly (readonly number[])[];

beforeAll(() => useRealTables());

/** These items with all that their boxes hold and their pieces make. */
function withContents(items: Items) {
  const found = new Set(items.map(([id]) => id));
  // A Set also visits ids that are added while it is being walked, so a box inside a box is opened
  // too. An id already present is not added again, which ends the loop even if two items lead to
  // each other.
  for (const id of found) {
    // An id without a row throws here, so a reward that names an unknown item fails the test as
    // well.
    const { type, data } = Config.getItem(id)!;
    if ([3, 6, 7].includes(type)) for (const [inner] of data) found.add(inner);
    // One piece is enough to count the whole item as found; how many it takes is not looked at.
    for (const whole of Config.Data.Item.filter(({ chipId }) => chipId === id)) found.add(whole.id);
  }
  return found;
}

test('what players lack is found where they are sent', () => {
  const { Level, LevelJingYing, RoleExp, Task, adventureEventTask } = Config.Data;
  const stages = [...Level, ...LevelJingYing];
  const { ShopItems, SouthGate, SouthGateTask, ZxlLevels } = Config.Data;
  const floors = ZxlLevels.flatMap(({ firstRewards, normalRewards }) => [...firstRewards, ...normalRewards]);
  const southGate = [...SouthGate.flatMap(({ rewards }) => rewards), ...SouthGateTask.flatMap(({ award }) => award)];
  const { DiyAwardsPool, payToken, payment } = Config.Data;
  const exercise = withContents([...RoleExp.flatMap((level) => level.propNumWeightList), [4010030], [4010040]]);
  const chosen = withContents(DiyAwardsPool.map(({ award }) => award));
  /**
   * By row of `ItemFrom`: exercise, stages, main line, new levels, what money buys, the guild's shop, people on the way,
   * the south gate, packs to choose, the tower.
   */
  const given: Record<number, Set<number> | undefined> = {
    ...{ 1: exercise, 51: exercise, 52: exercise },
    2: withContents(stages.flatMap(({ levelReward, chapterReward }) => [...levelReward, ...chapterReward])),
    3: withContents(Task.filter(({ group }) => group === 1).flatMap(({ award }) => award)),
    4: withContents(RoleExp.flatMap(({ award }) => award)),
    5: withContents([
      ...payToken.map(({ awards }) => awards),
      ...payment.filter(({ type }) => type <= 2).flatMap(({ awards }) => awards),
    ]),
    6: withContents(ShopItems.filter(({ type }) => [3, 4].includes(type)).flatMap(({ items }) => items)),
    8: withContents(adventureEventTask.flatMap(({ reward }) => reward)),
    47: withContents(southGate),
    ...{ 49: chosen, 53: chosen },
    60: withContents(floors),
  };
  // For an action of kind 2 the second number is the key of a shop entry, and its items decide.
  // Otherwise the set in `given` decides, and a way that has no set there passes unchecked.
  const isThere = (item: number, way: number) => {
    const [kind, goods] = Config.getItemFrom(way)!.action;
    const found = kind === 2 ? withContents(Config.getShopItems(goods)!.items) : given[way];
    return !found || found.has(item);
  };
  // Each way that an item lists must hold it, not just one of them; an item that lists none
  // passes.
  const missing = Config.Data.Item.filter(({ id, from }) => !from.every((way) => isThere(id, way)));
  expect(missing.map(({ name }) => name)).toEqual([]);
});

test('every way to an item leads somewhere', () => {
  const { GuideList, ItemFrom } = Config.Data;
  // Event values are text, so the code is turned into text before comparing: 12 matches "12".
  const isLed = (code: number) =>
    GuideList.some(({ events }) => events.some(([word, value]) => word === 'itemFromClick' && value === `${code}`));
  const lost = ItemFrom.filter(({ action: [kind, code] }) => kind === 1 && !isLed(code));
  expect(lost.map(({ fromTitle }) => fromTitle)).toEqual([]);
});

test('boxes hold the quality that they are named after', () => {
  // Both the box and what lies directly in it must have the quality of the name; unlike
  // `withContents`, this does not open boxes within boxes.
  const wrong = Config.Data.IdStrQualityName.flatMap(({ id, name }) =>
    Config.Data.Item.filter((box) => box.name.startsWith(name) && [3, 6, 7].includes(box.type)).filter(
      (box) => box.quality !== id || box.data.some(([inner]) => Config.getItem(inner)!.quality !== id),
    ),
  );
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

test('a draw can give what it promises, and its lacking item can be bought', () => {
  for (const { id, kungfuType, spendItemId } of Config.Data.KungFuBannerGoupName) {
    const qualities = Config.Data.KungFu.filter(({ type }) => type === kungfuType).map(({ quality }) => quality);
    // The order does not matter and further qualities may exist, but each promised one needs at
    // least one kungfu of the drawn type.
    expect(qualities).toEqual(expect.arrayContaining(Config.getKungFuBannerBaodi(id)!.qualitysNew.flat()));
    // Only the first item of a shop entry counts as what it sells.
    expect(Config.Data.ShopItems.some(({ items: [[item]] }) => item === spendItemId)).toBe(true);
  }
});

test('the text of a lock has a place for each of its conditions', () => {
  // A place is a single character in braces, such as {0}. A text without any gives null instead of
  // an empty list, which fails whatever the number of conditions.
  for (const { limit, tip } of Config.Data.sysOpen) expect(tip.match(/{\w}/g), tip).toHaveLength(limit.length);
});

test('letters of every kind have their words', () => {
  // Compares order as well as content: the mail rows must stand in the same order as the values of
  // `encodeMailType`.
  expect(Config.Data.Mail.map(({ id }) => id)).toEqual(Object.values(encodeMailType));
});
