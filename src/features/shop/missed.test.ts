/*
 * Breaks the connection in the middle of a purchase, a paid order or a video gift, and checks what
 * is shown or sent once login data arrive again. The stock before the break is set in beforeEach;
 * questions.lose() cuts the line, and say() then brings a login snapshot with changed stock. The
 * clock and the list of requests are shared by the tests and renewed before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { ask, NewLoginRunnerData, questions } from '../../net';
import type { GamerLoginGetDataS2C } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { play, say } from '../../widgets/testing';
import { Purchase } from './Purchase';

const long = LongTools.numberToLong;
const ingots = 4010020;
const goods = 100010070;
const product = 10510;

let time: HandClock;
let requests: string[];

const items = (held: Record<number, number>) =>
  Object.entries(held).map(([id, count]) => ({ tplId: Number(id), count: long(count) }));
const dataWith = (held: Record<number, number>, bought = 0): GamerLoginGetDataS2C => ({
  role: { base: { id: 7, level: 20, realmId: 1010 } },
  ShopInfo: [{ key: goods, val: bought }],
  allinfo: { items: items(held) },
});

beforeEach(async () => {
  ({ time, requests } = await play('shop', 'item'));
  // The instance outlives a test, so an order left open by one would otherwise reach the next.
  Reflect.set(Purchase, '_instance', undefined);
  setLoginData(dataWith({ [ingots]: 100 }));
});

const wanted = () => Config.getShopItems(goods)!.items[0][0];
function tapBuy() {
  openPanel('PanelBuyItem', (panel) => panel.setShowItemId(goods));
  time.advance(400);
  finger.tapOn(shownPanel('PanelBuyItem')!.panel.body.btnBuy);
}
const shown = () => shownPanel('PanelItemGet')?.itemList.map(({ id, num }) => [id, num]);

test.each<[what: string, taps: () => unknown, brings: number]>([
  ['bought', tapBuy, 1],
  [
    'bought, and the goods came ahead of the answer',
    () => {
      tapBuy();
      // The goods are in stock before the line breaks, so comparing the stock around the login
      // would find nothing new; the popup is expected all the same.
      say({ notifyItem: { items: items({ [ingots]: 40, [wanted()]: 1 }) } });
    },
    1,
  ],
  [
    'ordered and paid',
    () => {
      Purchase.instance.buyProduct(product);
      return say({ requestPayment: { productId: product, gameOrderId: 'lost' } });
    },
    1,
  ],
  ['looked at', () => openPanel('PanelBuyItem', (panel) => panel.setShowItemId(goods)), 0],
])('what was %s when the line broke is shown when it is back, once', async (_, taps, brings) => {
  await taps();
  questions.lose();
  // Each row gets the same new stock and differs just in the shop's counter, so the row that
  // merely looked must get no popup out of the changed stock.
  const back = () =>
    say({ login: { main: { id: 7 } }, loginGetData: dataWith({ [ingots]: 40, [wanted()]: 1 }, brings) });
  await back();
  time.advance(400);
  expect([shown(), !!shownPanel('PanelBuyItem')]).toEqual(brings ? [[[wanted(), 1]], false] : [undefined, true]);
  PanelManager.disposePanelByKey('PanelItemGet');
  questions.lose();
  await back();
  time.advance(400);
  expect(shown()).toBeUndefined();
});

test('what was tapped while the line was down leaves on the same day, unless its first try was under way', () => {
  const leave = vi.fn();
  NewLoginRunnerData.instance.loginServer = { id: 1 };
  openPanel('PanelBuyItem');
  const tap = () => {
    const wish = questions.beganBy(() => questions.begin('shopBuy', leave, true))!;
    Object.assign(wish, { screen: shownPanel('PanelBuyItem'), end: () => {} });
  };
  // The counts add up over the calls, as leave is not reset: 1 and then 2 means that the second
  // call, with one tap lost and one new, added a single departure.
  const left = (taps: number, days: number) => {
    for (let i = 0; i < taps; i++) {
      tap();
      questions.lose();
    }
    tap();
    time.advance(days * 86_400_000);
    questions.enter();
    return leave.mock.calls.length;
  };
  questions.forget();
  expect([left(0, 0), left(1, 0)]).toEqual([1, 2]);
  questions.forget();
  // A day passes between tap and return, so the count stays at 2.
  expect(left(0, 1)).toBe(2);
});

test.each([
  ['has not arrived is asked for once more', 100, 2],
  ['has arrived is not', 130, 1],
])('the gift of a video that %s', async (_, ingotsNow, times) => {
  openPanel('PanelBuyItem', (panel) => panel.setShowItemId(goods));
  time.advance(400);
  questions.earnedBy(() => ask(shownPanel('PanelBuyItem')!.panel.body.btnBuy, 'advAward'));
  for (let i = 0; i < 3; i++) {
    questions.lose();
    await say({ login: { main: { id: 7 } }, loginGetData: dataWith({ [ingots]: ingotsNow }) });
  }
  // Three breaks follow the first request. With the 100 ingots of before it is sent once more, not
  // three times; with 130 the gift shows in the stock and the count stays at 1.
  expect(requests.filter((name) => name === 'AdvAward').length).toBe(times);
});

test('a paid pack that came behind a broken line is shown with its piece of equipment', async () => {
  Purchase.instance.buyProduct(product);
  await say({ requestPayment: { productId: product, gameOrderId: 'lost' } });
  questions.lose();
  const { allinfo, ...rest } = dataWith({ [ingots]: 160 });
  const equips = [{ id: long(9), tplId: Config.Data.Equip[0].id }];
  await say({ loginGetData: { ...rest, allinfo: { ...allinfo, equips } } });
  time.advance(400);
  const { itemList, panel } = shownPanel('PanelItemAndEquipGet')!;
  // 160 ingots less the 100 of beforeEach give the 60 shown; the equipment has a list of its own.
  expect([itemList, panel.body.listEquip.numItems]).toEqual([[[ingots, 60]], 1]);
});
