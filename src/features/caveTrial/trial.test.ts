/*
 * Drives the screen of the trial with a clock moved by hand and messages spoken for the server,
 * then reads its rows, requests and toasts. Before each test a player with five arts logs in, the
 * tab of attempts is opened and both records are emptied, so that a test counts just what it
 * causes itself.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import { madePanel, openPanel } from '../../ui';
import { play, say } from '../../widgets/testing';
import { artsForTrial, rangeOf } from './rules';

const long = LongTools.numberToLong;
const now = new Date(2026, 5, 3, 12).getTime() / 1000;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];
let arts: number[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('caveTrial', 'main'));
  arts = Config.Data.KungFu.filter(({ type }) => Config.Data.MoLiConst.kungfuType.includes(type))
    .slice(0, 5)
    .map(({ id }) => id);
  const skills = arts.map((tplId) => ({ tplId, rank: 0 }));
  const activityIsOpen = [{ activityType: 'MOLI' as const, isOpen: true, endTime: long(now + 60) }];
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: 7, level: 20, realmId: 1070 } },
    allinfo: { skill: { skills }, activityIsOpen },
  });
  // The first guard has fallen, so the second is in turn. The art marked as used today sorts
  // behind the four free ones, to index 4.
  const info = [{ id: 1, status: 1 }, { id: 1 }, { id: 2 }];
  await say({ moLiInfo: { info, todayKungFuList: [arts[4]] } });
  openPanel('PanelActMoLi');
  time.advance(500);
  madePanel('PanelActMoLi')!.panel.body.c_tab_to_kaoYan();
  // Emptied in place, since these are the very arrays that play goes on filling.
  requests.length = toasts.length = 0;
});

const body = () => madePanel('PanelActMoLi')!.panel.body;
const picked = () =>
  body()
    .listKungfu.rows()
    .flatMap(({ c_selected }, i) => (c_selected.page === 'yes' ? [i] : []));
const tap = (...places: number[]) => {
  for (const place of places) finger.tapOn(body().listKungfu.rows()[place]);
};

test('as many arts as the guard takes; one more takes the last place, a second tap gives it back', () => {
  expect(
    body()
      .listMoLiItem.rows()
      .map(({ c_select }) => c_select.page),
  ).toEqual(['no', 'yes', 'no']);
  // This guard takes three, so the fourth tap puts row 3 in place of row 2.
  tap(0, 1, 2, 3);
  expect(picked()).toEqual([0, 1, 3]);
  tap(1);
  expect(picked()).toEqual([0, 3]);
  // A fallen guard cannot be chosen and the picks stay; the third can, which clears them and
  // offers four places.
  finger.tapOn(body().listMoLiItem.rows()[0]);
  expect(picked()).toEqual([0, 3]);
  finger.tapOn(body().listMoLiItem.rows()[2]);
  expect([picked(), body().listSelectedKungfu.numItems]).toEqual([[], 4]);
});

test('without an art nothing is tried; one that was used today rests', () => {
  // Both the fight without an art and the tap on the used one end in a toast, not in a request.
  finger.tapOn(body().btnFight);
  tap(4);
  expect([requests, toasts.length, picked()]).toEqual([[], 2, []]);
  const { quality } = Config.getKungFu(arts[0])!;
  const { scoreMin, scoreMax } = Config.getMoLiAtkAward(1)!;
  // An art of rank 0 adds two to four times its quality: quality 3 brings 6 to 12 points.
  expect(rangeOf(1, [arts[0]])).toEqual([scoreMin + 2 * quality, scoreMax + 4 * quality]);
});

test('other guards begin the choice anew, the same ones leave it; a token that is due is asked for, without haste', async () => {
  finger.tapOn(body().listMoLiItem.rows()[2]);
  tap(0, 1);
  // Meanwhile the one before has fallen.
  const info = [{ id: 1, status: 1 }, { id: 1, status: 1 }, { id: 2 }];
  // One of the two picked arts comes back as used and is dropped; the chosen guard stays, as its
  // four places show.
  await say({ moLiInfo: { info, todayKungFuList: [artsForTrial()[1].id, arts[4]] } });
  expect([picked().length, body().listSelectedKungfu.numItems]).toEqual([1, 4]);
  await say({ moLiInfo: { info: [{ id: 1 }], resumeDeadline: Math.floor(now) + 5 } });
  expect(picked()).toEqual([]);
  // After 6 s the deadline of 5 s has passed without a request; after 21 s two have gone out.
  time.advance(6000);
  expect(requests).toEqual([]);
  time.advance(15_000);
  expect(requests).toEqual(['MoLiInfo', 'MoLiInfo']);
});

test('a task shows how far it is', async () => {
  const [{ id: taskId }] = Config.Data.Task.filter(({ group, needNum }) => group === 10 && needNum[0] > 1);
  Datas.allData.taskLists = [{ group: 10, tasks: [{ taskId, progress: long(1) }] }];
  body().c_tab_to_task();
  const { bar, tfProgress } = body().listTask.rows()[0];
  expect([bar.value, `${bar.value}/${bar.max}`]).toEqual([1, tfProgress.text]);
});

test('the screen goes with its event', () => {
  time.advance(62_000);
  expect(madePanel('PanelActMoLi')).toBeNull();
});

test('the blow is seen, then what it was worth, and a tap puts that away', async () => {
  // PanelActMoLiAni opens the result only while PanelMain exists.
  openPanel('PanelMain');
  time.advance(500);
  const items = [
    { tplId: Config.Data.ConstItemId.MoLiJiF, count: long(40) },
    { tplId: 4020030, count: long(2) },
  ];
  await say({ moLiAttack: { attackId: 1, rewards: [{ items }, { items: items.slice(0, 1) }] } });
  time.advance(8000);
  const { panel } = madePanel('PanelActMoLiWin')!;
  // The points come twice at 40, make 80 and are left out of the list, where one item remains.
  expect([panel.tfNumber.text, panel.list.numItems]).toEqual(['积分 +80', 1]);
  time.advance(1000);
  finger.tapOn(panel.tfNumber);
  expect(madePanel('PanelActMoLiWin')).toBeNull();
});
