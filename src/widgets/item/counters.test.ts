/*
 * Tests the counters that show what the player has, needs or may hold, and his combat power. Each
 * test begins with small tables and a login that holds 100 of four items. It puts views on the
 * stage, changes counts through gain, which updates the player's data and sends the event, and
 * reads the texts after moving the clock by hand.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { GameEvents } from '../../app';
import { Const } from '../../config';
import { useTables } from '../../config/testing';
import { Datas, setLoginData } from '../../data';
import { headless } from '../../engine/testing';
import { root } from '../../kit';
import {
  UI_ComDiamondNum,
  UI_ComItemIconNumNeedRed,
  UI_ComItemNum,
  UI_ComItemNumMax,
  UI_ComPowNum,
} from '../../ui/views/Common';
import { useScreens } from '../testing';

/**
 * The upper half stays 0, so a value must fit into the lower 32 bits; the largest here is
 * 2,000,000,000.
 */
const long = (low: number) => ({ low, high: 0, unsigned: false });
const { Diamond, YanWuLing } = Const.ItemId;
const [silver, iron, stone] = [11, 12, 13];
let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  // The stone has limits for tiers 1 and 3 but none for 2, which the test of the caps relies on.
  useTables({
    Item: [
      ...[silver, iron, Diamond, YanWuLing].map((id) => ({ id, icon: 'itemIcon/imgyinliang' })),
      {
        id: stone,
        icon: 'itemIcon/imgyinliang',
        getLimit: [
          [1, 20],
          [3, 60],
        ],
      },
    ],
    ConstItemId: { YinLiang: silver },
    ConstServer: { ywlNumLimit: [0, 10, 20, 30, 40] },
  });
  await useScreens();
  // YanWuLing is left out, so its count reads 0.
  const items = [silver, iron, stone, Diamond].map((tplId) => ({ tplId, count: long(100) }));
  setLoginData({ role: { base: { id: 7, power: long(1_500_000) } }, allinfo: { items } });
});
afterEach(() => {
  for (const view of [...root.children]) view.dispose();
  time.restore();
});

/** The server gives or takes, as the listener of the player state tells it. */
function gain(itemId: number, now: number) {
  const item = Datas.allData.items.find(({ tplId }) => tplId === itemId)!;
  const pre = item.count!;
  // Stored before the event goes out, so that a counter which reads the player's data agrees with
  // one that takes the number from the event.
  item.count = long(now);
  GameEvents.emitItemChange(itemId, { pre, now: long(now) });
}

function show<V extends { node: object }>(view: V, setUp?: (view: V) => void) {
  // Comes before the view joins the stage, so that an item id written into a text is there when
  // the view is shown.
  setUp?.(view);
  root.addChild(view as never);
  time.advance(40);
  return view;
}

test('a number runs to each new count, from wherever the last run has come', () => {
  const counter = show(UI_ComItemNum.createInstance());
  counter.component.updateItemId(iron);
  expect(counter.tfNum.text).toBe('100');
  gain(iron, 250);
  // Half of the 0.3 seconds that a run takes.
  time.advance(150);
  const halfway = Number(counter.tfNum.text);
  expect(halfway).toBeGreaterThan(100);
  expect(halfway).toBeLessThan(250);
  gain(iron, 300);
  time.advance(17);
  // The second run starts from 250, the count before this gain, although the first had not yet got
  // that far.
  expect(Number(counter.tfNum.text)).toBeGreaterThanOrEqual(250);
  time.advance(300);
  expect(counter.tfNum.text).toBe('300');
  gain(iron, 5);
  time.advance(320);
  expect(counter.tfNum.text).toBe('5');
});

test('large sums of money have units, other counts do not, and waiting changes are shown at once when the coins have landed', () => {
  const { tfNum, component } = show(UI_ComItemNum.createInstance());
  component.updateItemId(silver);
  gain(silver, 1_234_567);
  time.advance(320);
  // 1,234,567 is 123.4567 times 10,000; the places after the second are cut, not rounded.
  expect(tfNum.text).toBe('123.45万');
  component.lockUpdate();
  gain(silver, 2_000_000);
  time.advance(320);
  expect(tfNum.text).toBe('123.45万');
  // Reads the stored count and writes it without a run, so the clock need not move before the next
  // check.
  component.unlockUpdate();
  expect(tfNum.text).toBe('200万');
  component.updateItemId(iron);
  gain(iron, 98_765_432);
  time.advance(320);
  expect(tfNum.text).toBe('98765432');
});

test('a counter follows only its own item, and only while it can be seen', () => {
  const counter = show(UI_ComItemNum.createInstance());
  const listens = (id: number) => GameEvents.eventTarget.hasEventListener(`itemChange_${id}`);
  counter.component.updateItemId(iron);
  counter.component.updateItemId(stone);
  // Changing the item has dropped the listener for the iron.
  expect([listens(iron), listens(stone)]).toEqual([false, true]);
  counter.visible = false;
  expect(listens(stone)).toBe(false);
  // The hidden counter misses this event; it finds the 7 in the player's data when it is shown
  // again.
  gain(stone, 7);
  counter.visible = true;
  expect([listens(stone), counter.tfNum.text]).toEqual([true, '7']);
  counter.dispose();
  expect(listens(stone)).toBe(false);
});

test('a layout names the item in a text of the view', () => {
  const asText = (text: string) => show(UI_ComItemNum.createInstance(), ({ tfNum }) => (tfNum.text = text)).tfNum.text;
  // A text is taken as an id if it is a number above 0 with a row in the tables. The iron's id
  // gives way to its count, while the other three texts stay as they are.
  expect([asText(`${iron}`), asText('0'), asText('abc'), asText('999')]).toEqual(['100', '0', 'abc', '999']);
  expect(show(UI_ComDiamondNum.createInstance()).tfNum.text).toBe('100');
});

test('the cap of an item rises with the cards of the player', () => {
  const capOf = (id: number) =>
    show(UI_ComItemNumMax.createInstance(), ({ tfId }) => (tfId.text = ` ${id} `)).tfNum.text;
  // Without cards the tier is 1, so the stone gets 20, and a count of 100 is still shown in full.
  // The iron's row names no limit, which gives 999.
  expect([stone, iron, YanWuLing].map(capOf)).toEqual(['100/20', '100/999', '0/10']);
  // A month card makes the tier 1 + 1 = 2. The stone's row has no such tier and falls back to 999,
  // while YanWuLing goes from 10 to 20.
  Datas.timeRecord.monthCardTime = long(2_000_000_000);
  expect([stone, YanWuLing].map(capOf)).toEqual(['100/999', '0/20']);
});

test('what is missing becomes enough as soon as it is there', () => {
  const need = show(UI_ComItemIconNumNeedRed.createInstance());
  need.component.setData(iron, 120);
  const state = () => [need.tfNeedNum.text, need.c_upgrade_is_yes, need.component.isEnough];
  expect(state()).toEqual(['100/120', false, false]);
  gain(iron, 120);
  expect(state()).toEqual(['120/120', true, true]);
  need.component.setData(stone, 50);
  // The counter has moved on to the stone, so this loss of iron must leave 100/50 untouched.
  gain(iron, 1);
  expect(state()).toEqual(['100/50', true, true]);
});

test('a gain of power flies up and goes', () => {
  const power = show(UI_ComPowNum.createInstance());
  expect(power.tfNum.text).toBe('150万');
  power.component.showAddNum(1_500_000);
  expect([power.tfUp.text, power.c_show_is_change]).toEqual(['+150万', true]);
  // Longer than the animation, whose end switches the view back to the value.
  time.advance(2000);
  expect(power.c_show_is_change).toBe(false);
});
