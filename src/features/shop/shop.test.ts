/*
 * Runs the shop from tap to delivery against a played server: panels are opened and tapped, say()
 * brings the server's messages, and requests, sent and toasts record what went out or was told to
 * the player. beforeEach renews the clock, these lists and the login, so a test begins with no
 * items and no purchases. Waits are written out with time.advance, as pauses and expiries depend
 * on this clock. An order is answered in two steps, first by requestPayment or payToken, then by
 * notifyPayment with the goods.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataLocal, Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { ASkinDTO, GamerLoginGetDataS2C } from '../../proto';
import { madePanel, openPanel, type PanelKey, PanelManager } from '../../ui';
import { forgetOffers } from '../../widgets/event/offerAtRest';
import { play, say } from '../../widgets/testing';
import { PanelMain } from '../main/home/PanelMain';
import { liveOffers, TriggerActivityHandler } from './offers';
import { PanelActPayChaoZhi } from './PanelActPayChaoZhi';
import { PanelActPayQianZhuang } from './PanelActPayQianZhuang';
import { PanelBuyItem } from './PanelBuyItem';
import { Purchase } from './Purchase';

const long = LongTools.numberToLong;
const vouchers = 4020790;
const ingots = 4010020;
/** Costs 600 and can be had three times a day. */
const breakfast = 10510;
const ownChoice = 10610;
const midday = new Date(2026, 5, 3, 12).getTime() / 1000;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

/**
 * Sets the login state anew, with a day that runs from 12 hours before midday to 12 hours after.
 * The fields of rest come last and replace whole fields, so a test that passes its own allinfo has
 * to repeat the items in it.
 */
function login(items: [number, number][] = [], rest: GamerLoginGetDataS2C = {}) {
  setLoginData({
    time: { timestamp: long(midday) },
    points: [{ id: 72001, lastrefresh: long(midday - 43_200), nextrefresh: long(midday + 43_200) }],
    startServer: long(midday - 3600),
    role: { base: { id: 7, level: 20, realmId: 1010 } },
    allinfo: { items: items.map(([tplId, count]) => ({ tplId, count: long(count) })) },
    ...rest,
  });
}

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('shop', 'main', 'item'));
  // Each test has a clock of its own, and nothing bought yet.
  Reflect.set(Purchase, '_instance', undefined);
  forgetOffers();
  login();
});

const isShown = (key: PanelKey) => !!madePanel(key)?.onStage;
const buy = (id: number) => Purchase.instance.buyProduct(id);
const deliver = (productId: number, orderId = '', rest = {}) =>
  say({ notifyPayment: { productId, orderId, chargeCost: 600, chargeDay: 1, rewards: [], ...rest } });

test('one purchase after the other: a double tap orders once, and the mask goes with the goods', async () => {
  buy(breakfast);
  buy(breakfast);
  expect([requests, isShown('PanelLoading')]).toEqual([['RequestPayment'], true]);
  await say({ requestPayment: { productId: breakfast, gameOrderId: 'a' } });
  // An accepted order is not yet a delivery: the mask stays, and needRechargeQuery is set until
  // the goods arrive.
  expect([isShown('PanelLoading'), DataLocal.data.needRechargeQuery]).toEqual([true, true]);
  const items = [{ tplId: ingots, count: long(60) }];
  await deliver(breakfast, 'a', { rewards: [{ items }] });
  expect([isShown('PanelLoading'), DataLocal.data.needRechargeQuery, isShown('PanelItemGet')]).toEqual([
    false,
    false,
    true,
  ]);
  // The tap after the one that closes the popup buys nothing that lies below.
  time.advance(1900);
  PanelManager.disposePanelByKey('PanelItemGet');
  // A tap 150 ms after the popup closed is ignored; 200 ms later, at 350 ms, it goes through.
  time.advance(150);
  buy(breakfast);
  expect(requests).toEqual(['RequestPayment']);
  // The next purchase waits for its own answer, not for that of the last one.
  time.advance(200);
  buy(breakfast);
  time.advance(1000);
  expect([requests.length, isShown('PanelLoading')]).toEqual([2, true]);
  await say({ error: 300 });
  // The server tells again what has arrived.
  await deliver(breakfast, 'a');
  // Order a was delivered twice but counts once: one purchase, and 600 instead of 1200.
  expect([Datas.getPaymentBuyedNum(breakfast), Datas.paymentInfo.AllCost]).toEqual([1, 600]);
});

test('a late answer sets the player free, asks nothing twice and still counts', async () => {
  buy(breakfast);
  // After 15 seconds without an answer the mask gives way to a toast, yet the order stays open, so
  // the next tap sends no second request.
  time.advance(15_000);
  expect([isShown('PanelLoading'), toasts.length]).toEqual([false, 1]);
  buy(breakfast);
  expect(requests).toEqual(['RequestPayment']);
  await say({ requestPayment: { productId: breakfast, gameOrderId: 'b' } });
  time.advance(2000);
  expect(isShown('PanelLoading')).toBe(false);
  await deliver(breakfast, 'b');
  expect(Datas.getPaymentBuyedNum(breakfast)).toBe(1);
});

test('a refused order leaves no mask, whatever the reason', async () => {
  buy(breakfast);
  await say({ error: 300 });
  expect(isShown('PanelLoading')).toBe(false);
});

test('who has enough vouchers is asked first; vouchers themselves cost money', async () => {
  // 600 vouchers match the price exactly, which is enough to bring up the question; with 599,
  // further down, the tap goes straight to a money order.
  login([[vouchers, 600]]);
  buy(breakfast);
  time.advance(400);
  const question = madePanel('PanelTipJiaoZI')!.panel.body;
  expect([requests, question.tfContent.text]).toEqual([[], expect.stringContaining('600')]);
  finger.tapOn(question.btnYes);
  expect(requests).toEqual(['PayToken']);
  await say({ payToken: {} });
  await deliver(breakfast, '', { isJiaoZi: true });
  time.advance(2000);
  buy(10710);
  expect(requests).toEqual(['PayToken', 'RequestPayment']);
  await say({ error: 300 });
  login([[vouchers, 599]]);
  time.advance(2000);
  buy(breakfast);
  expect(requests.at(-1)).toBe('RequestPayment');
  await say({ error: 300 });
});

test('what is sold out is a shut drawer at the end, and cannot be ordered', () => {
  login([], {
    paymentInfo: { DayReset: [{ ProductId: breakfast, BuyCount: 3 }], WeekReset: [{ ProductId: 10530, BuyCount: 2 }] },
  });
  const { body } = PanelActPayChaoZhi.show().panel;
  time.advance(400);
  const rows = () => body.listChaoZhi.rows().map(({ tfName, c_get }) => [tfName.text, c_get.page]);
  expect(rows()).toEqual([
    ['每日一礼', 'no'],
    ['剑客的行囊', 'no'],
    ['老铁匠的工具箱', 'no'],
    ['镖师的谢礼', 'no'],
    ['炉边早点', 'yes'],
  ]);
  // With 3 of 3 bought the order is stopped before a request leaves, and the player gets a toast.
  buy(breakfast);
  expect([requests.includes('RequestPayment'), toasts]).toEqual([false, [Config.Data.Lang.buyItemLimit]]);
  // The gift goes to the end when it is taken, and with it the dot.
  finger.tapOn(body.listChaoZhi.rows()[0].btnBuy);
  expect(sent.at(-1)).toMatchObject({ tplId: 100070010, count: 1 });
  // The call is not awaited, so the list and the dot have to change while the message is being
  // handled.
  say({ shopBuy: { logs: [{ key: 100070010, val: 1 }], tplId: 100070010, count: 1 } });
  expect([rows()[0][0], body.tabCaoZhi.c_hint.page]).toEqual(['剑客的行囊', 'no']);
});

test('a pack of his own choice is bought when the player has chosen', async () => {
  const { body } = PanelActPayChaoZhi.show().panel;
  time.advance(400);
  finger.tapOn(body.tabZiXuan);
  const row = () => body.listZiXuan.rows()[1];
  finger.tapOn(row().btnBuy);
  expect(toasts).toEqual([Config.Data.Lang.actPayNeedChoose]);
  finger.tapOn(row().listChooseAwards);
  time.advance(400);
  const chooser = madePanel('PanelActDiyItemChoose')!.panel.body;
  const pool = chooser.listItems.rows();
  // The third one takes the first place, and a second tap gives it back.
  for (const i of [0, 1, 2, 2, 3]) finger.tapOn(pool[i]);
  finger.tapOn(chooser.btnYes);
  const wanted = sent.at(-1) as { productId: number; selectId: number[] };
  // Two places, five taps: 0 and 1 fill them, 2 replaces 0, the second tap on 2 frees its place,
  // and 3 takes it. That leaves 1 and 3, so two ids are sent.
  expect([wanted.productId, wanted.selectId.length]).toEqual([ownChoice, 2]);
  await say({ optionalSelect: wanted });
  time.advance(400);
  expect(isShown('PanelActDiyItemChoose')).toBe(false);
  finger.tapOn(row().btnBuy);
  expect(sent.at(-1)).toMatchObject({ productId: ownChoice, platform: 'mine' });
  await say({ error: 300 });
});

test('the buy dialog offers what the shop gives and the player can pay', () => {
  // Logs in afresh with the given purse and daily count, and returns the slider's limit, its value
  // after three taps on btnAdd, the page of c_state and the title of the button.
  const most = (held: number, bought = 0) => {
    login([[ingots, held]], { ShopInfo: [{ key: 100010070, val: bought }] });
    openPanel('PanelBuyItem', (panel) => panel.setShowItemId(100010070));
    time.advance(400);
    const { sliderNum, c_state, btnAdd, btnBuy } = PanelBuyItem.instance()!.panel.body;
    const { max } = sliderNum;
    for (let i = 0; i < 3; i++) finger.tapOn(btnAdd);
    return [max, sliderNum.value, c_state.page, btnBuy.title];
  };
  // A price of 60, ten a day.
  expect(most(1000, 3)).toEqual([7, 4, 'yes', '购买']);
  PanelBuyItem.dispose();
  // The limit is the smaller of what can be paid and what is left today. Above, 1000 / 60 allows
  // 16 but 10 - 3 leaves 7, and three taps go from 1 to 4. Here 150 / 60 gives 2, and the taps
  // stop there.
  expect(most(150)).toEqual([2, 2, 'yes', '购买']);
  PanelBuyItem.dispose();
  // 5 ingots pay for none, but the limit does not fall below 1; c_state tells that the money is
  // short.
  expect(most(5)).toEqual([1, 1, 'no', '购买']);
  PanelBuyItem.dispose();
  // The money is there, so c_state stays 'yes'; it is the title that tells that the day's ten are
  // gone.
  expect(most(1000, 10)).toEqual([1, 1, 'yes', '已售罄']);
});

test('the buy dialog follows the purse, and closes with its own purchase or with the shop', async () => {
  login([[ingots, 130]]);
  const open = () => {
    openPanel('PanelExchangeShop', (shop) => shop.setShopItemType(1));
    openPanel('PanelBuyItem', (panel) => panel.setShowItemId(100010070));
    time.advance(400);
    return PanelBuyItem.instance()!.panel.body;
  };
  const bought = { shopBuy: { logs: [], tplId: 100010070, count: 1 } };
  finger.tapOn(open().btnBuy);
  // The dialog that sent the order is gone; the one opened next must not close on an answer that
  // isn't its own.
  PanelBuyItem.dispose();
  const { tfHaveNum, c_state, btnBuy } = open();
  await say({ notifyItem: { items: [{ tplId: ingots, count: long(70) }] }, ...bought });
  expect([isShown('PanelBuyItem'), tfHaveNum.text, c_state.page]).toEqual([true, '70', 'yes']);
  say({ notifyItem: { items: [{ tplId: ingots, count: long(10) }] } });
  expect(c_state.page).toBe('no');
  say({ notifyItem: { items: [{ tplId: ingots, count: long(70) }] } });
  PanelManager.disposePanelByKey('PanelItemGet');
  finger.tapOn(btnBuy);
  await say(bought);
  expect([requests, isShown('PanelBuyItem')]).toEqual([['ShopBuy', 'ShopBuy'], false]);
  open();
  PanelManager.disposePanelByKey('PanelExchangeShop');
  expect(isShown('PanelBuyItem')).toBe(false);
});

test('equipment that is delivered while the player reads joins it; he decides about the first piece', async () => {
  const piece = (id: number) => ({ rewards: [{ equips: [{ id: long(id), tplId: Config.Data.Equip[0].id }] }] });
  await deliver(breakfast, 'sword', piece(1));
  time.advance(400);
  await deliver(breakfast, 'cloak', piece(2));
  const popup = madePanel('PanelItemAndEquipGet')!;
  expect(popup.panel.body.listEquip.numItems).toBe(2);
  // Opening is replaced by a stub, so the equipment screen isn't built; its set-up callback, the
  // second argument, is run by hand on a fake screen to see which piece it is given.
  const decided = vi.spyOn(PanelManager, 'open').mockImplementation(() => {});
  popup.hide();
  const screen = { setData: vi.fn() };
  decided.mock.calls[0][1]?.(screen as never);
  // showGoods sets onClose with ??=, so the callback of the first delivery stays although the
  // second adds its piece to the popup: one screen opens, for piece 1.
  expect([decided.mock.calls.length, screen.setData.mock.calls[0][0].id]).toEqual([1, long(1)]);
});

test('a shelf for special money stays until the player turns away from it', () => {
  const slips = Config.Data.ConstClient.kungfuFragmentStoreShow;
  login([[slips, 2]]);
  openPanel('PanelExchangeShop', (shop) => shop.setShopItemType(1));
  time.advance(400);
  const { listTab, list } = madePanel('PanelExchangeShop')!.panel.body;
  const tabs = () => listTab.rows().map(({ title }) => title);
  expect(tabs()).toEqual(['店铺', '残章']);
  finger.tapOn(listTab.rows()[1]);
  // Kept to compare: when the last slip is spent, the selected shelf must keep its tab and its
  // goods. Turning to the first tab then drops the shelf, and with a single one left the tab bar
  // hides.
  const goods = list.numItems;
  say({ notifyItem: { items: [{ tplId: slips, count: long(0) }] }, shopBuy: { logs: [], tplId: 100320140, count: 1 } });
  expect([tabs(), listTab.selectedIndex, list.numItems]).toEqual([['店铺', '残章'], 1, goods]);
  PanelManager.disposePanelByKey('PanelItemGet');
  finger.tapOn(listTab.rows()[0]);
  expect([listTab.visible, list.numItems > 0]).toEqual([false, true]);
});

test('a fund pays step by step; with the last award of the last fund the bank closes', async () => {
  const { body } = PanelActPayQianZhuang.show().panel;
  time.advance(400);
  const bank = Config.getBankList(30110)!;
  finger.tapOn(body.tabList.rows().find(({ c_tab }) => c_tab.page === '30110')!);
  const step = () => body.list.rows()[0];
  // Free award to take, paid award to take, and the lock on the paid one. Paying turns the last
  // two from no and yes into yes and no, and leaves the free one as it was.
  const cells = () => [step().c_freeCanGet.page, step().c_payCanGet.page, step().listRewardPay.rows()[0].c_lock.page];
  expect(cells()).toEqual(['yes', 'no', 'yes']);
  await deliver(bank.paymentId);
  expect([body.c_buyed.page, ...cells()]).toEqual(['yes', 'yes', 'yes', 'no']);
  finger.tapOn(step());
  expect(sent.at(-1)).toMatchObject({ bankId: 30110 });
  // The same row of another fund is free meanwhile.
  expect(step().isAtWork).toBe(true);
  finger.tapOn(body.tabList.rows().find(({ c_tab }) => c_tab.page !== '30110')!);
  expect(step().isAtWork).toBe(false);
  finger.tapOn(body.tabList.rows().find(({ c_tab }) => c_tab.page === '30110')!);
  // Naming the last reward for both the free and the paid awards leaves nothing to take in this
  // fund, so its tab goes and three remain.
  const last = Config.Data.BankReward.findLast(({ bankId }) => bankId === 30110)!.id;
  await say({ bankAward: { bankId: 30110, lastId: last, lastSuperId: last } });
  expect(body.tabList.rows().map(({ c_tab }) => c_tab.page)).toEqual(['30060', '30070', '30080']);
  // It opens on the first fund, whatever was looked at last.
  finger.tapOn(body.tabList.rows()[2]);
  finger.tapOn(body.btnClose);
  openPanel('PanelActPayQianZhuang');
  time.advance(400);
  expect(madePanel('PanelActPayQianZhuang')!.panel.body.tabList.rows()[0].c_states.page).toBe('down');

  // Now each fund is bought and has 1e9 as its last award, so none has anything left to give. The
  // answer below sets fund 30110 back to its real last id and refreshes the panel, which finds no
  // fund to show and closes.
  const AllBuy = Config.Data.BankList.map(({ paymentId }) => ({ ProductId: paymentId, BuyCount: 1 }));
  Datas.paymentInfo.AllBuy = AllBuy;
  Datas.bankInfo.GetAwardInfo = Config.Data.BankList.map(({ id }) => ({
    bankId: id,
    lastBaseAwardId: 1e9,
    lastSuperAwardId: 1e9,
  }));
  await say({ bankAward: { bankId: 30110, lastId: last, lastSuperId: last } });
  expect(isShown('PanelActPayQianZhuang')).toBe(false);
});

test('an offer waits until the player is at home again, and comes only if it still holds', async () => {
  PanelMain.show();
  openPanel('PanelExchangeShop');
  time.advance(400);
  const start = (sortId: number) => say({ triggerPaymentEvent: { sortId, triggerTime: long(midday), count: 1 } });
  await start(4);
  time.advance(5000);
  expect(isShown('PanelGaoEFanLi')).toBe(false);
  // Whoever closes something is often on his way to the next thing.
  finger.tapOn(madePanel('PanelExchangeShop')!.panel.body.btnClose);
  // 1.2 seconds after the shop closes is too early; at 2.7 seconds the offer has come up.
  time.advance(1200);
  expect([isShown('PanelExchangeShop'), isShown('PanelGaoEFanLi')]).toEqual([false, false]);
  time.advance(1500);
  expect(isShown('PanelGaoEFanLi')).toBe(true);
  PanelManager.disposePanelByKey('PanelGaoEFanLi');

  openPanel('PanelExchangeShop');
  await start(4);
  // 7300 seconds pass with the shop open, longer than the offer runs. Its condition is asked at
  // the moment of showing, not when the message came, so nothing appears.
  time.advance(7_300_000);
  PanelManager.disposePanelByKey('PanelExchangeShop');
  time.advance(1500);
  expect(isShown('PanelGaoEFanLi')).toBe(false);
});

test('a shortage brings an offer once, which ends with its time or with its last pack', async () => {
  PanelMain.show();
  time.advance(400);
  const pill = 4020030;
  // An item named in a shortage row has the server asked for an offer. 77 is in none, so false
  // comes back and nothing is sent; with the pill below that makes two requests.
  expect([TriggerActivityHandler.useItemsLess(4020010), TriggerActivityHandler.useItemsLess(77)]).toEqual([
    true,
    false,
  ]);
  TriggerActivityHandler.useItemsLess(pill);
  expect(requests.filter((name) => name === 'TriggerPaymentEvent')).toHaveLength(2);
  const start = (sortId: number) => say({ triggerPaymentEvent: { sortId, triggerTime: long(midday + 61), count: 1 } });
  await start(1);
  time.advance(400);
  // It is the record from the server's answer, not the request, that blocks a repeat: while offer
  // 1 runs, mayComeAgain refuses it.
  expect([TriggerActivityHandler.useItemsLess(pill), isShown('PanelGaoEFanLi')]).toEqual([false, true]);
  // With these two packs bought no tier is left, so liveOffers drops the offer before its time is
  // up and the panel closes.
  for (const id of [10810, 10811]) await deliver(id);
  expect([liveOffers(), isShown('PanelGaoEFanLi')]).toEqual([[], false]);
  await start(2);
  time.advance(400);
  // One after the other, with some peace between.
  expect(isShown('PanelGaoEFanLi')).toBe(false);
  // Offer 2 is held back after offer 1: not there after 0.4 seconds, but there after another 31.
  time.advance(31_000);
  expect(isShown('PanelGaoEFanLi')).toBe(true);
  time.advance(7_300_000);
  expect(isShown('PanelGaoEFanLi')).toBe(false);
});

// The columns are the case, the goods, the looks owned, the portraits owned and how many may be
// bought. With 10 as the last level, a look owned at level 8 leaves 2, and one not yet owned takes
// 10, the look itself included. 0 means that the sale is barred, though the slider still shows 1.
test.each<[string, number, ASkinDTO[], ASkinDTO[], number]>([
  ['one look and its levels', 100010110, [], [], 10],
  ['the levels that a look still has', 100010110, [{ tplId: 601, level: 8 }], [], 2],
  ['no more of a look at its last level', 100010110, [{ tplId: 601, level: 10 }], [], 0],
  ['one portrait', 100010130, [], [], 1],
  ['no portrait that is his', 100010130, [], [{ tplId: 511 }], 0],
  ['what is lent for a week, again and again', 100010150, [{ tplId: 603, level: 1 }], [], 999],
])('the shop sells what a player has a use for: %s', (_, goods, list, headList, most) => {
  login([[ingots, 1_000_000]], {
    allinfo: { items: [{ tplId: ingots, count: long(1_000_000) }], skin: { list, headList } },
  });
  openPanel('PanelExchangeShop', (shop) => shop.setShopItemType(1));
  time.advance(400);
  openPanel('PanelBuyItem', (panel) => panel.setShowItemId(goods));
  time.advance(400);
  const { btnBuy, sliderNum } = PanelBuyItem.instance()!.panel.body;
  expect([btnBuy.title, sliderNum.max]).toEqual(most ? ['购买', most] : ['已拥有', 1]);
  finger.tapOn(btnBuy);
  expect(requests.includes('ShopBuy')).toBe(!!most);
});
