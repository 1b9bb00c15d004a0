import { beforeEach, expect, test } from 'vitest';
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import type { QiYaoEventDTO } from '../../proto';
import { madePanel, openPanel } from '../../ui';
import type { UI_ComGiftBag } from '../../ui/views/Activity';
import type { UI_BtnActivityTab } from '../../ui/views/Common';
import { play, say } from '../../widgets/testing';
import { roundOf } from './rules';

const long = LongTools.numberToLong;
const now = 1_780_000_000;
const endTime = long(now + 9000);

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('luminaries'));
  setLoginData({ time: { timestamp: long(now) }, role: { base: { id: 7, level: 40, realmId: 1070 } } });
});

const turns = (...events: QiYaoEventDTO[]) =>
  say({ newQiYaoEventInfo: { qiYaoEvents: events.map((event) => ({ endTime, ...event })) } });

test('the next round comes when all of one is taken, and counts from its end', () => {
  const own = Config.Data.QiYaoReward.filter(({ TargetType }) => TargetType === 2);
  const first = own.filter(({ Rount }) => Rount === 1);
  const event = { eventType: 'QiYaoTypeSword', taskScore: 50 } as const;
  expect(roundOf({ ...event, awardIds: [first[0].id] })).toMatchObject({ now: 1, last: 2, before: 0 });
  const next = roundOf({ ...event, awardIds: first.map(({ id }) => id) });
  expect(next).toMatchObject({ now: 2, last: 2, before: first.at(-1)!.TargetCount });
  expect(roundOf({ ...event, awardIds: own.map(({ id }) => id) })).toMatchObject({ now: 2 });
  expect(roundOf({ eventType: 'QiYaoTypeNone' })).toMatchObject({ now: 0, last: 0, targets: [] });
});

test('turns stand in their order; each has packs of its own, and closes the screen when it ends', async () => {
  await turns({ eventType: 'QiYaoTypeJueJi', endTime: long(now + 5) }, { eventType: 'QiYaoTypeGold' });
  openPanel('PanelActQIYaoNew');
  time.advance(1000);
  const { body } = madePanel('PanelActQIYaoNew')!.panel;
  expect((body.listType.children as UI_BtnActivityTab[]).map(({ tfTitle }) => tfTitle.text)).toEqual(['宝阁', '绝技']);
  body.c_tab_to_giftBag();
  const [gift, treasure] = body.listGiftBag.children as UI_ComGiftBag[];
  expect([gift, treasure].map(({ c_free, c_limitType }) => [c_free.page, c_limitType.page])).toEqual([
    ['yes', 'day'],
    ['diamond', 'activity'],
  ]);
  finger.tapOn(body.listType.children[1]);
  expect([body.c_tab.page, body.c_title.page]).toEqual(['task', 'Jue']);
  body.c_tab_to_giftBag();
  expect(body.listGiftBag.children[1].data.product.type).toBe(29);
  requests.length = 0;
  time.advance(6000);
  expect(requests).toEqual(['NewQiYaoEventInfo']);
  expect([madePanel('PanelActQIYaoNew'), toasts]).toEqual([null, ['七曜绝技已散，下回再会']]);
});

test('the turn of the crickets leads to where they are searched for', async () => {
  ({ time } = await play('luminaries', 'crickets', 'cricketDraws'));
  setLoginData({ time: { timestamp: long(now) }, role: { base: { id: 7, level: 120, realmId: 1070 } } });
  await turns({ eventType: 'QiYaoTypeCricket' });
  openPanel('PanelActQIYaoNew');
  time.advance(1000);
  finger.tapOn(madePanel('PanelActQIYaoNew')!.panel.body.btnGetCuZhi);
  time.advance(1000);
  expect(madePanel('PanelCuZhiMain')!.panel.c_tab.page).toBe('get');
});

test('a draw announces the last target that it has reached, one after another', async () => {
  const event = { eventType: 'QiYaoTypeSword', taskScore: 5 } as const;
  await turns(event);
  const announce = calls.luminaries!.watchDraw(2, 30);
  await turns({ ...event, taskScore: 12 });
  announce();
  time.advance(500);
  const tip = madePanel('PanelQiYaoTaskTip')!;
  expect(tip.panel.comTip.tfName.text).toContain(Config.getQiYaoReward(202)!.Name);
  tip.setTaskId(203);
  tip.setTaskId(203);
  time.advance(2000);
  expect(tip.panel.comTip.tfName.text).toContain(Config.getQiYaoReward(203)!.Name);
  time.advance(2000);
  expect(madePanel('PanelQiYaoTaskTip')).toBeNull();
  calls.luminaries!.watchDraw(2, 30)();
  expect(madePanel('PanelQiYaoTaskTip')).toBeNull();
});
