/*
 * One art is taken through what a player can do with it: learn it, raise its rank with pages, its
 * level with insight, its secret manual with scrolls, and put it to use. Each case writes a whole
 * login state through `player`, and the questions to `DatasExtKungfu` are answered from that state
 * and the tables set before each test. A case therefore has to call `player` before it asks.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../config/testing';
import { headless } from '../engine/testing';
import { Datas, DatasExtKungfu, kungfuSlots, setLoginData } from '.';
import { DataGuide } from './DataGuide';

const long = (low: number) => ({ low, high: 0, unsigned: false });
/**
 * Item ids; the tables and the bags below must agree on them.
 */
const [insight, pages, universal, scroll] = [1, 2, 3, 4];

/** One art with a rank step of 10 pages, and what the player has. */
function player(skill: { level?: number; rank?: number; lv?: number } | null, items: Record<number, number> = {}) {
  // With `skill` null the list of arts is empty, which means not learned; `{}` is an art learned
  // without any level or rank sent. Keys of `items` arrive as text, so `+id` turns them back into
  // numbers.
  setLoginData({
    role: { base: { id: 7, realmId: 102 } },
    allinfo: {
      items: Object.entries(items).map(([id, count]) => ({ tplId: +id, count: long(count) })),
      skill: { skills: skill ? [{ tplId: 9, ...skill }] : [] },
    },
  });
}

beforeEach(() => {
  headless();
  // No text means that the feature is open.
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('');
  useTables({
    Item: [insight, pages, universal, scroll].map((id) => ({ id })),
    ConstItemId: { YueLi: insight },
    RealmTable: [
      { id: 101, level: 1 },
      { id: 102, level: 2 },
    ],
    KungFu: [
      {
        id: 9,
        type: 1,
        multiLevelUpNeedPropId: pages,
        multiLevelUpNeedPropNumNew: [5, 10, 20],
        levelUpNeedYlNew: [7, 8, 9],
        levelRangeNew: [
          [1, 1],
          [2, 2],
        ],
        wztsUse: universal,
      },
    ],
    KungFuConfidential: [{ id: 9, upGrade: [[1, scroll, 2]] }],
  });
});

// The first amount, 5, is for learning, the next ones for each rank. The result is negative for
// pages still missing, 0 when the art's own pages suffice, and otherwise the number of universal
// pages to spend: 10 - 7 = 3. Universal pages do not help to learn an art, so 2 of 5 stays at -3.
test.each([
  ['three pages short, nothing else', { rank: 0 }, { [pages]: 7 }, -3],
  ['with universal pages', { rank: 0 }, { [pages]: 7, [universal]: 5 }, 3],
  ['with too few of them', { rank: 0 }, { [pages]: 7, [universal]: 2 }, -1],
  ['not learned yet', null, { [pages]: 2, [universal]: 9 }, -3],
  ['enough pages', { rank: 1 }, { [pages]: 20 }, 0],
])('pages for the next rank: %s', (_, skill, items, expected) => {
  player(skill, items);
  expect(DatasExtKungfu.getKungfuCanRankUpUseWzts(9)).toBe(expected);
});

test('at the highest rank no number of pages is enough', () => {
  player({ rank: 2 }, { [pages]: 1_000_000 });
  expect(DatasExtKungfu.isKungfuCanRankUp(9)).toBe(false);
});

// Going on from level 1 costs the entry at index 1, which is 8. The player's realm has level 2,
// and its range ends at 2.
test('a level takes insight, and the realm allows only so many', () => {
  const canLevelUp = (level: number | null, has: number) => {
    player(level === null ? null : { level }, { [insight]: has });
    return DatasExtKungfu.isKungfuCanLevelUp(9);
  };
  expect([canLevelUp(1, 8), canLevelUp(1, 7), canLevelUp(2, 99), canLevelUp(null, 99)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
});

test('the secret manual takes its scrolls, and the feature must be open', () => {
  player({}, { [scroll]: 2 });
  expect(DatasExtKungfu.isKungfuCanUpgradeMiyao(9)).toBe(true);
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('40级开启');
  expect(DatasExtKungfu.isKungfuCanUpgradeMiyao(9)).toBe(false);
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('');
  // The manual has a single step, so at `lv` 1 nothing is left to buy.
  player({ lv: 1 }, { [scroll]: 2 });
  expect(DatasExtKungfu.isKungfuCanUpgradeMiyao(9)).toBe(false);
});

test('what the player has of a kungfu, and where it works', () => {
  const info = () => DatasExtKungfu.getKungfuInfoById(9);
  player(null, { [pages]: 3 });
  expect(info()).toMatchObject({
    learned: false,
    chipNum: 3,
    mutlLevelChipNeed: 5,
    isInFirst: false,
    hasEmptySpace: true,
  });
  player({ level: 4, rank: 2 });
  for (const [place, slot] of kungfuSlots.entries()) {
    // The group is replaced as a whole: were the place of the round before kept, the art would
    // count as main and secondary at once.
    Datas.updateUseKungfuGroup({ [slot]: 9 });
    const isMain = ['mainSword', 'jueji', 'neigong', 'shenfa'].includes(slot);
    expect([DatasExtKungfu.getKungfuUpIndex(9), info()]).toMatchObject([
      place + 1,
      { level: 4, isMaxMultiLevel: true, mutlLevelChipNeed: 0, isInFirst: isMain, isInSecond: !isMain },
    ]);
  }
  // The three sword places are full. That others are empty does not help an art of this type.
  Datas.updateUseKungfuGroup({ mainSword: 1, sword1: 2, sword2: 3 });
  expect([info().hasEmptySpace, DatasExtKungfu.getKungfuUpIndex(9)]).toEqual([false, 0]);
});
