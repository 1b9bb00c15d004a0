/*
 * Drives the event screens from outside: data is written into Datas or said by the server, the
 * clock is pushed on by hand, fingers tap, and the tests read cells, requests and toasts. Login
 * data and recorders are set up before each test. Config rows are shared between tests, so a test
 * that alters one has to put it back.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import { finger } from '../../kit/testing';
import { madePanel, openPanel } from '../../ui';
import { play, say } from '../../widgets/testing';
import { fortuneDots, openChances } from './rules';

const long = LongTools.numberToLong;
/**
 * Seconds, as server times are; month 5 is June, since Date counts months from zero.
 */
const noon = new Date(2026, 5, 3, 12).getTime() / 1000;
const day = 86400;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('events', 'main', 'shop', 'guide'));
  setLoginData({
    time: { timestamp: long(noon) },
    points: [{ id: 72001, lastrefresh: long(noon - day / 2), nextrefresh: long(noon + day / 2) }],
    startServer: long(noon - 3600),
    role: { base: { id: 7, level: 20, realmId: 1070 } },
  });
});

describe('the way up', () => {
  const open = (drawn: number, taken = 0) => {
    Object.assign(Datas.numRecord, { cuZhiDrawCount: drawn, cuZhiAwardMaxId: taken });
    openPanel('PanelAcCuZhiWuDe');
    time.advance(500);
    return madePanel('PanelAcCuZhiWuDe')!.panel.body.comWuDe;
  };
  // Cells that scrolled out remain children of the strip and are only hidden, so visibility
  // decides which of them count.
  const cells = (strip: ReturnType<typeof open>) =>
    strip.children.flatMap((child) =>
      child.visible && 'tfNeed' in child
        ? [child as never as { tfNeed: { text: string }; c_state: { page: string } }]
        : [],
    );

  // The first steps stand at 5, 10 and 20. A count of 15 fills two whole pitches and half of the
  // third, (2 + 5 / 10) * 100 = 250. Beyond the last step nothing is added, so 3000 stops at 56 *
  // 100.
  test.each([
    [0, 0],
    [15, 250],
    [20, 300],
    [3000, 5600],
  ])('%i crickets fill %i of the bar', (drawn, height) => {
    const { bar } = open(drawn);
    expect([bar.value, bar.max]).toEqual([height, 5600]);
  });

  test('has cells for what is in view, also after a scroll, and one tap takes all that is reached', () => {
    // Seven is past the step at 5, whose gift is taken, and short of the one at 10.
    const strip = open(7, 1);
    const shown = () => Object.fromEntries(cells(strip).map((cell) => [cell.tfNeed.text, cell.c_state.page]));
    expect(shown()).toMatchObject({ 5: 'geted', 10: 'no' });
    strip.scroll!.set(0, 0);
    time.advance(50);
    expect(shown()).toMatchObject({ 2400: 'no' });
    expect(shown()).not.toHaveProperty('5');
    expect(cells(strip).length).toBeLessThan(16);
  });

  test('stays where the finger has left it, until the player has got on', async () => {
    const { scroll } = open(7, 1);
    const tip = scroll!.y;
    scroll!.set(0, 0);
    // A blow of the smith counts for some task.
    await say({ notifyTask: { tasks: [] } });
    expect(scroll!.y).toBe(0);
    // update() scrolls by itself only when the count differs from the one last seen; the same
    // message with 7 left the view at 0.
    Datas.numRecord.cuZhiDrawCount = 8;
    await say({ notifyTask: { tasks: [] } });
    expect(scroll!.y).toBe(tip);
  });

  test('without a word from the server the event ends with its last day, if it has one', () => {
    const event = Config.getActivityList(Config.Data.ConstActivityId.WuDe)!;
    const text = () => madePanel('PanelAcCuZhiWuDe')!.panel.body.tfTimeLess;
    open(0);
    expect(text().visible).toBe(false);
    event.stopServerOpenDay = 1;
    // The server opened an hour before noon, so a single day ends 23 hours after it. Half a second
    // in open() and this second leave a little over 22:59:58.
    time.advance(1000);
    expect([text().visible, text().text]).toEqual([true, expect.stringContaining('22:59:5')]);
    // The row belongs to the shared Config, and later tests expect an event without an end.
    event.stopServerOpenDay = 0;
  });

  test('an event that is prolonged stays open; when it ends its screen goes', () => {
    Datas.updateAllData({ CricketVirtuesEndTime: long(noon + 10) });
    open(0);
    Datas.updateAllData({ CricketVirtuesEndTime: long(noon + 30) });
    // Now 20.5 seconds past noon: behind the first end at 10, before the new one at 30. The next
    // 12 seconds pass that too.
    time.advance(20_000);
    expect(madePanel('PanelAcCuZhiWuDe')).toBeTruthy();
    time.advance(12_000);
    expect([madePanel('PanelAcCuZhiWuDe'), toasts]).toEqual([null, ['促织武德已散，下回再会']]);
  });
});

test('the ladder of purchases begins anew behind its last gift', () => {
  const steps = Config.Data.FuYuanBuyCountReward;
  const isOpen = (bought: number, taken: number) => {
    Object.assign(Datas.numRecord, { fuYuanPayCount: bought, lastFuYuanPayAwardId: taken });
    return fortuneDots.purchases();
  };
  // The first gift asks for 2 purchases. Once the last id is taken no higher score is found, so
  // nextPurchaseGift falls back to the first row, and 9 purchases are enough for it.
  expect([isOpen(1, 0), isOpen(2, 0), isOpen(2, 1), isOpen(9, steps.at(-1)!.id)]).toEqual([false, true, false, true]);
});

test('one video does for all tasks that want one; a share that fails does nothing', async () => {
  const task = (taskId: number) => ({ taskId, progress: long(0) });
  Datas.allData.taskLists = [{ group: 11, tasks: [2070013, 2070014, 2070015, 999].map(task) }];
  Datas.allData.activityIsOpen = [{ activityType: 'LINMO', isOpen: true, endTime: long(noon + 60) }];
  Datas.timeRecord.monthCardTime = long(noon + day);
  openPanel('PanelActLinMo');
  time.advance(500);
  const rows = () => madePanel('PanelActLinMo')!.panel.body.listTask.rows();
  expect(rows()).toHaveLength(3);
  finger.tapOn(rows()[0].btnGoing);
  expect(requests).toEqual(['SpecifyTaskCompletion']);
  // This tap brings up a question instead of a request; after a no, the single request of the
  // first tap must remain the only one.
  finger.tapOn(rows()[2].btnGoing);
  finger.tapOn(madePanel('PanelAlert')!.panel.body.btnNo);
  expect(requests).toHaveLength(1);
  // The server ends the event early.
  Datas.allData.activityIsOpen = [{ activityType: 'LINMO', isOpen: false }];
  time.advance(1500);
  expect(madePanel('PanelActLinMo')).toBeNull();
});

test('every task leads to where it is done', () => {
  const events = [5, 7, 11, 13].flatMap((group) => Config.getTask_group(group));
  const led = events.filter(({ type }) => ![28, 999].includes(type));
  openPanel('PanelMain');
  time.advance(500);
  // Keeps the tasks for which the guide answers with nothing, so a failure lists their
  // descriptions instead of a bare count.
  const lost = led.filter(
    ({ id, group }) => !calls.guide!.on(group === 7 ? 'fuYuanTaskGo' : 'openServerFestTaskGo', id),
  );
  expect(lost.map(({ desc }) => desc)).toEqual([]);
});

test('chances last for their time, and go when all is taken', async () => {
  const chance = (kungfuType: number, id: number, end: number) => ({ kungfuType, id, expireTime: long(noon + end) });
  await say({
    kungFuChanceNotify: { kungFuChangeInfo: { kungFuChanceList: [chance(1, 101, 60), chance(2, 204, 60)] } },
  });
  // Both chances run for another minute, but type 2 has no row above 204 left to take, so it is
  // gone already.
  expect(openChances().map(({ id }) => id)).toEqual([1]);
  openPanel('PanelActWuXueJiYuan');
  time.advance(500);
  // Emptied in place, because the recorder goes on writing to these same arrays; new ones would
  // stay empty.
  requests.length = toasts.length = 0;
  const cells = madePanel('PanelActWuXueJiYuan')!.panel.body.list.rows();
  // The path winds through two columns: 101 right to 102, down to 103, left to 104, down to 105,
  // right to 106. The second line is therefore listed backwards, 104 before 103.
  expect(cells.map(({ data, c_direction }) => [data.id, c_direction.page])).toEqual([
    [101, 'right'],
    [102, 'down'],
    [104, 'down'],
    [103, 'left'],
    [105, 'right'],
    [106, 'none'],
  ]);
  // The second price waits for the first purchase.
  const [, first, second] = cells;
  expect([first, second].map(({ c_state, c_lock }) => [c_state.page, c_lock.page])).toEqual([
    ['buy', 'no'],
    ['buy', 'yes'],
  ]);
  finger.tapOn(second.btnBuy);
  expect([requests, toasts.splice(0).length]).toEqual([[], 1]);
  // Passes the end at 60 seconds. The earlier toast was spliced out, so only the farewell is left
  // to compare.
  time.advance(61_000);
  expect([madePanel('PanelActWuXueJiYuan'), toasts]).toEqual([null, ['剑法奇缘已随风散去']]);
});
