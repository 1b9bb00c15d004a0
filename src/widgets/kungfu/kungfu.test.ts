/*
 * Checks the book, the draw result and the seal against small config tables and a made-up login.
 * Before each test the tables, the screens and the player's data are set up anew, so a test may
 * change items or places freely. Helpers build a view and reduce it to the few values that are
 * compared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Config, Const } from '../../config';
import { useTables } from '../../config/testing';
import { Datas, setLoginData } from '../../data';
import { headless } from '../../engine/testing';
import { SpineResLoad } from '../../ui';
import { UI_ComKungFuBook, UI_ComKungFuBookChip, UI_ComKungFuIcon } from '../../ui/views/Common';
import { useScreens } from '../testing';

/**
 * A 64-bit number in two halves; with `high` at 0 it serves for small counts that are not
 * negative.
 */
const long = (low: number) => ({ low, high: 0, unsigned: false });
const { YueLi } = Const.ItemId;
/**
 * These ids follow the order of `names` below, where each id is the index plus 1.
 */
const [plum, snake, rain, calm] = [1, 2, 3, 4];
const universalPages = 99;
let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  const art = {
    type: 1,
    quality: 3,
    multiLevelUpNeedPropNumNew: [10, 10, 20],
    levelUpNeedYlNew: [5, 6],
    levelRangeNew: [[1, 50]],
    wztsUse: universalPages,
  };
  const names = ['落梅剑法', '灵蛇剑', '夜雨十年灯', '止水心'];
  // Each art has its own page item: art 1 uses 101, art 4 uses 104.
  useTables({
    KungFu: names.map((name, i) => ({ ...art, id: i + 1, name, multiLevelUpNeedPropId: 101 + i })),
    KungFuConfidential: [{ id: plum, swordQi: 3 }],
    Item: [101, 102, 103, 104, universalPages, YueLi].map((id) => ({
      id,
      name: '残章',
      quality: id === 101 ? 9 : 3,
      icon: 'itemIcon/imgyueli',
    })),
    ConstItemId: { YueLi },
    RealmTable: [{ id: 1010, level: 1 }],
  });
  await useScreens();
  // The stub never calls back, so no effect gets loaded and no clip is played in these tests.
  vi.spyOn(SpineResLoad, 'loadBySpineData').mockImplementation(() => {});
  // There are no pages for `calm` and no YueLi at first; tests add them with `give`. `plum` holds
  // the main place and `snake` a second one, while `rain` and `calm` are not learned.
  setLoginData({
    role: { base: { id: 7, realmId: 1010 } },
    allinfo: {
      items: [
        [101, 25],
        [102, 9],
        [103, 4],
        [universalPages, 11],
      ].map(([tplId, count]) => ({ tplId, count: long(count) })),
      skill: {
        groups: [{ mainSword: plum, sword1: snake }],
        skills: [
          { tplId: plum, level: 1, rank: 1, lv: 3 },
          { tplId: snake, rank: 9 },
        ],
      },
    },
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  time.restore();
});

/**
 * Builds a new view at each call, so it shows the items and places as they are at that moment.
 */
function book(id: number, showHints = true) {
  const view = UI_ComKungFuBook.createInstance();
  view.component.setData(Config.getKungFu(id)!, null, Datas.allData.skill.skills, showHints);
  return view;
}
/**
 * Adds an entry without looking for an existing one, so it suits ids the player does not have yet.
 */
const give = (tplId: number, count: number) => Datas.allData.items.push({ tplId, count: long(count) });

test('a book that was never learned shows its pages, and when there are enough', () => {
  const pagesOf = (id: number) => {
    const { barChip, c_MultlUp, c_combineed } = book(id);
    return [c_combineed.page, barChip.tfNow.text, barChip.tfMax.text, barChip.c_state.page, c_MultlUp.page];
  };
  expect(pagesOf(rain)).toEqual(['no', '4', '10', 'notFull', 'no']);
  expect(pagesOf(calm)).toEqual(['no', '0', '10', 'zero', 'no']);
  give(104, 10);
  expect(pagesOf(calm)).toEqual(['no', '10', '10', 'full', 'yes']);
});

test('a learned book shows place, rank, secret manual, and what can be done with it', () => {
  // A page without a name is reported by its index, as with the 1 for `c_qualityColor`.
  const marksOf = (view: UI_ComKungFuBook) =>
    [view.c_state, view.c_MultlUp, view.c_hint, view.c_pro, view.c_qualityColor].map(
      ({ page, selectedIndex }) => page || selectedIndex,
    );
  const main = book(plum);
  expect([main.tfName.text, main.tfLevel.text, main.component.confId]).toEqual(['落\n梅\n剑\n法', '1级', plum]);
  // The secret mark is on because `lv` 3 reaches the `swordQi` of 3; `snake` has no row in that
  // table.
  expect(marksOf(main)).toEqual(['firstPos', 'yes', 'no', 'yes', 1]);
  // Rank 9 lands on page 1 here, the same as rank 1, because the index wraps round.
  expect(marksOf(book(snake))).toEqual(['secondPos', 'no', 'no', 'no', 1]);
  give(YueLi, 5);
  expect(marksOf(book(snake))).toEqual(['secondPos', 'no', 'yes', 'no', 1]);
  // Another player's book says nothing about one's own.
  expect(marksOf(book(plum, false))).toEqual(['idle', 'no', 'no', 'yes', 1]);
});

test('universal pages help only where the art is in its main place', () => {
  // Nine own pages are one short of ten, so the mark now depends on the 11 universal ones.
  Datas.allData.items.find(({ tplId }) => tplId === 101)!.count = long(9);
  expect(book(plum).c_MultlUp_is_yes).toBe(true);
  // The same art moves to a second place with the same items, and the mark goes out.
  Datas.allData.skill.groups[0] = { sword1: plum };
  expect(book(plum).c_MultlUp_is_yes).toBe(false);
});

test('a draw brings a page, a book, or what it was exchanged for', () => {
  const view = UI_ComKungFuBookChip.createInstance();
  // The item id is read only while the tile is visible; a hidden one gives false.
  const shown = () => [view.c_num.page, view.g_exchange.visible, view.comItem.visible && view.comItem.component.itemId];
  view.component.setData({ tplId: 102, count: long(1) });
  expect(shown()).toEqual(['one', false, false]);
  view.component.setData({ tplId: 102, count: long(30) });
  expect(shown()).toEqual(['total', false, false]);
  view.component.setData({ tplId: 102, count2: long(2) }, { tplId: YueLi, count: long(60) });
  expect(shown()).toEqual(['total', true, YueLi]);
  // The view is the one that just showed an exchange, so this also checks that the exchange part
  // is hidden again.
  view.component.setData({ tplId: YueLi, count: long(200) });
  expect(shown()).toEqual(['icon', false, YueLi]);
});

test('the seal of an art holds its whole name', () => {
  const { component, tfName } = UI_ComKungFuIcon.createInstance();
  component.setData(rain);
  expect(tfName.text).toBe('夜雨十\n年灯');
  component.clearData();
  expect(component.kungfuId).toBe(0);
});
