/*
 * Plays the activity panels against a pretended server and a clock moved by hand. Before each test
 * play starts the modules and logIn fills the data for a player at noon on 3 June 2026. The tests
 * then change Datas or Config, or say what the server sends, and read page names, toasts and the
 * names gathered in requests. Those with a panel advance the time between opening it and reading
 * it.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, runAccountChange, ServerTime, setLoginData } from '../../data';
import { host } from '../../engine';
import { finger } from '../../kit/testing';
import { questions } from '../../net/questions';
import { madePanel, openPanel, shownPanel } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';
import { canTakeMedia, canTakeWeChatGift, isHeld, isMediaVisited, springFestival } from './rules';

const long = LongTools.numberToLong;
/**
 * Months count from zero here, so 5 is June, while the signTime and startYmd lists below count
 * from one. The result is in seconds.
 */
const noon = new Date(2026, 5, 3, 12).getTime() / 1000;
const day = 86400;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('activity', 'main'));
  logIn();
});

/**
 * The refresh point reaches from the last midnight to the next, and the server is one hour old;
 * several expected values below are reckoned from these two.
 */
function logIn() {
  setLoginData({
    time: { timestamp: long(noon) },
    points: [{ id: 72001, lastrefresh: long(noon - day / 2), nextrefresh: long(noon + day / 2) }],
    startServer: long(noon - 3600),
    role: { base: { id: 7, level: 20, realmId: 1070 } },
    numberRecord: { totalLogin: 3, sevenDayId: 1 },
  });
}

test('each day on which the player came lights a lantern, wherever he taps it', async () => {
  openPanel('PanelActWeekAward');
  time.advance(500);
  const { list, item_last } = madePanel('PanelActWeekAward')!.panel.body;
  const states = () => [...list.rows(), item_last].map(({ c_canGet }) => c_canGet.page);
  // With sevenDayId 1 and totalLogin 3, day one is taken, days two and three wait, and the other
  // four are still to come.
  expect(states()).toEqual(['geted', 'yes', 'yes', 'no', 'no', 'no', 'no']);
  finger.tapOn(list.rows()[4]);
  finger.tapOn(list.rows()[2].list);
  // Two taps, one request: the row at index 4 is the fifth day, which still says 'no'.
  expect(requests).toEqual(['SevenDaySign']);
  await say({ sevenDaySign: { signDay: 2 } });
  expect(states().slice(0, 3)).toEqual(['geted', 'geted', 'yes']);
});

test('realms that are reached come first, taken ones last', () => {
  Datas.updateAllData({ realmTargetRewardInfo: { id: [1040] } });
  openPanel('PanelActRoleAward');
  time.advance(500);
  const rows = madePanel('PanelActRoleAward')!.panel.body.list.rows();
  expect(rows.slice(0, 3).map(({ c_state }) => c_state.page)).toEqual(['yes', 'no', 'no']);
  const last = Config.Data.RealmTargetReward.find(({ reamId }) => reamId === 1040)!;
  expect(rows.at(-1)!.data).toBe(last);
});

test('a daily page of the community counts for its day only, others for good', () => {
  const [daily, once] = Config.Data.Media;
  const yesterday = ServerTime.getServerTime() - day;
  // Both pages were last rewarded exactly one day ago, so the daily one is open again and the
  // other stays closed.
  Datas.numRecord.socialMediaAwardIds = [daily, once].map(({ id }) => ({ key: id, val: yesterday }));
  expect([canTakeMedia(daily), canTakeMedia(once), isMediaVisited(daily)]).toEqual([true, false, false]);
});

test('festivals last from their first midnight to their last', () => {
  const dates = [2, 4].map((date) => [2026, 6, date]);
  // The rows are exchanged within the same array, so whoever already holds it sees the new dates.
  Config.Data.Activity2025ChunJie.splice(0, 99, ...dates.map((signTime, i) => ({ id: i + 1, award: [], signTime })));
  expect(isHeld(springFestival())).toBe(true);
  // Noon on 3 June and 36 hours make the midnight that ends 4 June, the first moment outside the
  // festival.
  setLoginData({ time: { timestamp: long(noon + 1.5 * day) } });
  expect(isHeld(springFestival())).toBe(false);
});

test('nobody watches for a gift that the server does not give yet', () => {
  Datas.timeRecord.lastAdvAwardTime = long(noon - 400);
  openPanel('PanelActDay');
  time.advance(500);
  finger.tapOn(madePanel('PanelActDay')!.panel.body.btnAd);
  expect([toasts.length, shownPanel('PanelAlert')]).toEqual([1, undefined]);
});

test('the race of the first days tells how long it goes on', () => {
  openPanel('PanelActStageRank');
  time.advance(500);
  // Seven days less the hour that has passed since startServer.
  expect(madePanel('PanelActStageRank')!.panel.body.tfTimeLess.text).toBe('还有 6天 23:00:00');
});

test('mid-autumn is asked for by each role, on each day and after a lost line', () => {
  Object.assign(Config.Data.ZhongQiu2024, { startYmd: [2026, 6, 1], endYmd: [2026, 6, 9] });
  const asked = () => requests.filter((name) => name === 'MidAutumnInfo').length;
  openPanel('PanelMain');
  time.advance(1000);
  expect(asked()).toBe(1);
  // Moving the refresh point on by a day is what tells the client that a new day has begun.
  const midnight = noon + day / 2;
  say({
    notifyPointUpdate: { points: [{ id: 72001, lastrefresh: long(midnight), nextrefresh: long(midnight + day) }] },
  });
  time.advance(1000);
  expect(asked()).toBe(2);
  comeBack();
  time.advance(60_000);
  expect(asked()).toBe(3);
  runAccountChange(true);
  time.advance(1000);
  questions.enter();
  logIn();
  openPanel('PanelMain');
  time.advance(1000);
  expect(asked()).toBe(4);
});

test('on WeChat the community calls who has a gift there', () => {
  const isWaiting = (wechatInfo: object, drawed: boolean) => {
    Datas.updateAllData({ wechatInfo, circleTaskInfo: { taskList: [{ taskId: 100008, drawed }] } });
    return canTakeWeChatGift();
  };
  const { kind } = host;
  expect(isWaiting({ status: true }, false)).toBe(false);
  host.pretend({ kind: 'wechat' });
  expect([isWaiting({ status: true }, false), isWaiting({ status: true, isAward: true }, false)]).toEqual([
    true,
    false,
  ]);
  // The host is shared, so its own kind is put back for whatever runs next.
  host.pretend({ kind });
});
