/*
 * Plays the oracle's screens against scripted server answers and checks what the player would see.
 * Each test starts from the same role with nine coins and an open PanelActZhanBu. Answers come in
 * through say, and time moves only by time.advance, so anything animated must be waited for
 * explicitly.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import { madePanel, openPanel } from '../../ui';
import { play, say } from '../../widgets/testing';

const long = LongTools.numberToLong;
const coin = 4020350;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];

beforeEach(async () => {
  ({ time, requests } = await play('divination', 'main', 'item'));
  setLoginData({
    role: { base: { id: 7, level: 20, realmId: 1070 } },
    allinfo: { items: [{ tplId: coin, count: long(9) }], divine: { eventType: 'DivineTypeNeiGong' } },
  });
  openPanel('PanelMain');
  time.advance(500);
  openPanel('PanelActZhanBu');
  time.advance(500);
  // Opening the screens may have sent requests of its own; the tests compare the exact list, so it
  // starts empty.
  requests.length = 0;
});

const body = () => madePanel('PanelActZhanBu')!.panel.body;

test('what is left of the chances tells the answer only when the shell has cracked', async () => {
  const left = () => body().listItemsPool.rows()[0].c_award.page;
  const [{ id, drawLimit }] = Config.Data.DivinePool.filter(({ type }) => type === 3);
  // A count equal to the row's drawLimit means used up. The page must still read 'no' right after
  // the answer, or it would give the result away before the animation ends.
  await say({ divineDraw: { rewards: [{ items: [] }], drawLimit: [{ key: id, val: drawLimit }] } });
  expect(left()).toBe('no');
  time.advance(10_000);
  expect(left()).toBe('yes');
});

test('nine coins are no ten; a question is asked once, and its answer comes though nothing moves', async () => {
  // The dearer button needs more than the nine coins at hand, so no request may go out.
  finger.tapOn(body().btnBuy2);
  expect(requests).toEqual([]);
  finger.tapOn(body().btnBuy1);
  // The second tap falls while the first question is unanswered and must not send another request.
  finger.tapOn(body().btnBuy1);
  expect(requests).toEqual(['DivineDraw']);
  const items = [{ tplId: coin, count: long(1) }];
  await say({ divineDraw: { rewards: [{ items }, { items }], drawLimit: [{ key: 301, val: 1 }] } });
  time.advance(10_000);
  expect(madePanel('PanelItemGet')?.onStage).toBe(true);
});

test('an answer that comes after the oracle has gone does not bring it back', async () => {
  Datas.updateAllData({ divine: undefined });
  await say({ divineEventScoreNotify: { drawCount: 10 } });
  expect(Datas.allData.divine).toBeUndefined();
});

test('gifts are those of what is asked about; what is used up is marked', async () => {
  // With awardIds [31] the last gift taken is 31, so the first is 'geted'; 500 questions are
  // enough for the four others. The bar is expected to stop at its maximum of 120.
  Datas.updateAllData({
    divine: { ...Datas.allData.divine, drawCount: 500, drawLimit: [{ key: 301, val: 1 }], awardIds: [31] },
  });
  madePanel('PanelActZhanBu')!.update();
  expect([body().c_state.page, body().barScore.value, body().barScore.max]).toEqual(['zhanBuNei', 120, 120]);
  expect(
    body()
      .listScoreReward.rows()
      .map(({ c_state }) => c_state.page),
  ).toEqual(['geted', 'yes', 'yes', 'yes', 'yes']);
  const [first, second] = body().listItemsPool.rows();
  expect([first.c_award.page, first.c_minimum.page, second.c_award.page]).toEqual(['yes', 'no', 'no']);
  // It does not come any more, as the list of chances says.
  openPanel('PanelZhanBuProBablilty', (panel) => panel.showZhanBu(3));
  time.advance(500);
  const chances = madePanel('PanelZhanBuProBablilty')!.panel.body.list.rows();
  // The first row has reached its limit and shows 0.00. The second is measured against what
  // remains, so its share grows, as a 3 among 99 would give 3.03.
  expect(chances[0].tfProBablilty.text).toContain('0.00');
  expect(chances[1].tfProBablilty.text).toContain('3.03');
});

test('gifts stand first until they are taken, then behind the packs; of those what is sold out comes last', () => {
  const { FreeZhanBu: free, ZhanBuYuanBao: ingots } = Config.Data.ConstShopId;
  const packs = Config.Data.payment.filter(({ type }) => type === 23).toSorted((a, b) => b.showIndex - a.showIndex);
  const [first, second, third] = packs.map(({ id }) => id);
  body().c_tab_to_giftBag();
  // Gives the gifts in `taken` their full limitNum and the packs in `soldOut` nine purchases,
  // redraws, and reads the order back from the list. Both records are set anew on each call, so
  // one expectation does not leak into the next.
  const order = (taken: number[], soldOut: number[] = []) => {
    Datas.setShopInfo(taken.map((key) => ({ key, val: Config.getShopItems(key)!.limitNum })));
    Datas.paymentInfo.DayReset = soldOut.map((ProductId) => ({ ProductId, BuyCount: 9 }));
    madePanel('PanelActZhanBu')!.update();
    return body().listGiftBag.children.map(({ data }) => data.gift ?? data.product.id);
  };
  expect(order([])).toEqual([free, ingots, first, second, third]);
  expect(order([free])).toEqual([ingots, first, second, third, free]);
  expect(order([ingots])).toEqual([free, first, second, third, ingots]);
  // The sold-out pack falls behind the other packs but stays before the taken gifts.
  expect(order([ingots, free], [first])).toEqual([second, third, first, free, ingots]);
});
