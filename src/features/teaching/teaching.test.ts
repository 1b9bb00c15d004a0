/*
 * Plays the teaching event against a simulated server and clock. The setup logs in a player with
 * two arts, seats one of them in school 1 and opens the lesson tab; the tests then tap, feed in
 * server messages or move the clock, and compare texts, toasts and requests.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import { madePanel, openPanel, shownPanel } from '../../ui';
import { play, say } from '../../widgets/testing';
import { artsFor, isTeaching, lessonScore, scoreOf } from './rules';

const long = LongTools.numberToLong;
const midnight = new Date(2026, 5, 3).getTime() / 1000;
/**
 * The clock starts 125 seconds into the day, and the countdown tests rest on this offset.
 */
const now = midnight + 125;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];
/** Of the first school. */
let own: number;
let strange: number;

beforeEach(async () => {
  ({ time, requests, toasts } = await play('teaching'));
  const arts = Config.Data.KungFu.filter(({ type }) => type === 1 || type === 2);
  own = arts.find(({ schoolId }) => schoolId === 1)!.id;
  strange = arts.find(({ schoolId }) => schoolId !== 1)!.id;
  setLoginData({
    time: { timestamp: long(now) },
    points: [{ id: 72001, lastrefresh: long(midnight), nextrefresh: long(midnight + 86_400) }],
    role: { base: { id: 7, level: 20, realmId: 1070 } },
    allinfo: {
      skill: { skills: [own, strange].map((tplId) => ({ tplId })) },
      activityIsOpen: [{ activityType: 'ZHAOSHI', isOpen: true, endTime: long(now + 9000) }],
    },
  });
  // Mat 12 is unlocked but empty, so the tests have a free mat to tap.
  const skills = [{ key: 11, val: own }, { key: 12 }];
  await say({ zhaoShiInfo: { schoolInfo: [{ school: 1, skills }] } });
  openPanel('PanelActShouYe');
  time.advance(500);
  madePanel('PanelActShouYe')!.panel.body.c_tab_to_shouYe();
  time.advance(1000);
  // Whatever opening the panel has asked or told is dropped, so the tests see just their own
  // requests and toasts.
  requests.length = toasts.length = 0;
});

const lessons = () => madePanel('PanelActShouYe')!.panel.body.comShouYe;

test('an art teaches in one place, and best in its own school', async () => {
  const rate = Config.Data.ZhaoShiSchoolKungfuAddScore[0].scoreRate;
  // The empty mat adds 0, so the lesson score is that of `own` alone: its score in a foreign
  // school times the rate.
  expect([lessonScore(), scoreOf(own, 1)]).toEqual([scoreOf(own, 2) * rate, scoreOf(own, 2) * rate]);
  await say({ zhaoShiUnlockSchoolPosition: { school: 2, index: 21 } });
  await say({ zhaoShiAddSkill: { skillId: own, index: 21 } });
  // Had the art stayed on mat 11 as well, the sum would be higher by its score in school 1.
  expect([isTeaching(own), lessonScore()]).toEqual([true, scoreOf(own, 2)]);
  // Learned arts of the school rank 0, learned strangers 1 and unlearned arts 2 or 3, so these two
  // lead whatever their quality.
  expect(
    artsFor(1)
      .map(({ id }) => id)
      .slice(0, 2),
  ).toEqual([own, strange]);
});

test('who finds no art for a mat leaves it empty', async () => {
  finger.tapOn(lessons().listSchool.rows()[0].comBook2);
  time.advance(500);
  finger.tapOn(madePanel('PanelActShouYeSelectKungfu')!.panel.body.btnSure);
  time.advance(500);
  expect([shownPanel('PanelActShouYeSelectKungfu'), requests]).toEqual([undefined, []]);
});

test('what a lesson brings is told with its minutes', () => {
  expect(lessons().tfResult.text).toBe(`每 ${Config.Data.ZhaoShiConst.preAddScoreSec / 60} 分钟 +${scoreOf(own, 1)}`);
});

test('whichever shut mat is touched, the next one is offered; the time to the next lesson runs', () => {
  // The setup has used 1.5 seconds, so about 126 of a 600-second lesson are gone and some 473
  // remain, which is 07:53.
  expect(lessons().tfNextShouYeTm.text).toMatch(/07:5[0-5]/);
  finger.tapOn(lessons().listSchool.rows()[0].comBook4);
  const [, text] = [0, madePanel('PanelAlert')!.panel.body.tfContent.text];
  // Mats 11 and 12 are the player's, so the price must be that of 13 although the fourth mat was
  // touched.
  expect(text).toContain(`${Config.Data.ZhaoShiSchoolPosition.find(({ id }) => id === 13)!.cost[0][1]}`);
});

test('before the first lesson nobody teaches', async () => {
  // 3661 seconds are 01:01:01. The clock has moved a little since `now`, so the toast may already
  // say 01:00.
  await say({ zhaoShiInfo: { startTime: long(now + 3661) } });
  time.advance(100);
  finger.tapOn(lessons().btnGetShouYe);
  expect([requests, toasts[0]]).toEqual([[], expect.stringMatching(/01:0[01]:\d\d/)]);
});

test('an hour of lessons is sold only when somebody teaches', async () => {
  finger.tapOn(lessons().btnBuyShouYeTime);
  expect([!!shownPanel('PanelAlert'), toasts]).toEqual([true, []]);
  time.advance(1000);
  finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnNo);
  // The mat stays unlocked but loses its art, so the same button now gives a toast instead of the
  // question.
  await say({ zhaoShiInfo: { schoolInfo: [{ school: 1, skills: [{ key: 11 }] }] } });
  time.advance(1000);
  finger.tapOn(lessons().btnBuyShouYeTime);
  expect([!!shownPanel('PanelAlert'), toasts.length, requests]).toEqual([false, 1, []]);
});

test('the ranking opens on what its places are worth, and a lesson that is over is asked for', () => {
  const { body } = madePanel('PanelActShouYe')!.panel;
  body.c_tab_to_rank();
  body.c_rankTab_to_rank();
  body.c_tab_to_task();
  body.c_tab_to_rank();
  expect(body.c_rankTab.page).toBe('award');
  body.c_tab_to_shouYe();
  // About 471.5 seconds after the start the lesson still has some 3 to go, so nothing is asked.
  // The next 10 seconds carry the clock past its end.
  time.advance(470_000);
  expect(requests).toEqual([]);
  time.advance(10_000);
  expect(requests).toEqual(['ZhaoShiInfo']);
});

test('what is left in the pool tells the answer to a prayer only when the chest is open', async () => {
  const { body } = madePanel('PanelActShouYe')!.panel;
  body.c_tab_to_qiYuan();
  const before = body.tfMastbeGetCount.text;
  // The setup sent no `prayBaseLimit`, so the text was drawn with 0. The new 30 must stay hidden
  // until the animation ends.
  await say({ zhaoShiPray: { rewards: [{ items: [] }], prayBaseLimit: 30 } });
  expect(body.tfMastbeGetCount.text).toBe(before);
  time.advance(10_000);
  expect(body.tfMastbeGetCount.text).not.toBe(before);
});
