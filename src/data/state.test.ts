/*
 * Checks how the player state is filled by a login, changed by later messages and read through
 * `Datas`, `DataItem` and `DatasTask`. Most tests lay their own tables or login data and then
 * compare derived values at the edge of a rule: one second, one point of experience or one piece
 * more or less. The state is shared between the tests, so a test logs in anew for a known start.
 * Times are given relative to `ServerTime`, which follows the hand clock.
 */
import { beforeEach, expect, test } from 'vitest';
import { useTables } from '../config/testing';
import { type HandClock, headless } from '../engine/testing';
import { ProtoData } from '../proto';
import { DataItem, DataLocal, Datas, DatasTask, ServerTime, setLoginData } from '.';

const day = 86400;
/**
 * The shape in which messages carry long integers. As `high` stays 0, it holds for values from 0
 * up to 2 ** 31 - 1, enough for the times in seconds used here.
 */
const seconds = (value: number) => ({ low: value, high: 0, unsigned: false });
let time: HandClock;

beforeEach(() => {
  time = headless();
  // One test puts an event into `ProtoData.instance`; without this its gift counts would reach the
  // tests after it.
  ProtoData.clear();
  useTables({
    RealmTable: [
      { id: 101, levelLimit: 10 },
      { id: 102, levelLimit: 20, practiceLimit: 1 },
    ],
    RoleExp: [{ id: 20, toNextNeed: 500 }],
    Item: [{ id: 1 }, { id: 2 }],
    ConstItemId: { FuYuanJiFen: 900 },
    ConstPaymentId: { FuYuan: 50 },
  });
});

test('a login reply that leaves nearly everything out fills a complete state', () => {
  setLoginData({});
  // The realm is not sent but derived: level 0 reaches no `levelLimit`, so the lowest realm, 101,
  // holds. Forging begins at level 1, not 0.
  expect(Datas.role).toMatchObject({ base: { level: 0, exp: 0, realmId: 101 }, forging: { level: 1 }, realmTasks: [] });
  expect(Datas.allData).toMatchObject({ items: [], skin: { list: [] }, stage: { stageId: 0 }, gangdata: {} });
  // Unlike its neighbours, this part stays undefined until a message brings it; even an empty one
  // then fills it with defaults.
  expect(Datas.allData.divine).toBeUndefined();
  expect(Datas.getUseKungfuGroup()).toEqual({});
  expect(Datas.numRecord).toMatchObject({ fuYuanScore: 0, kungFuAdCount: [] });
  expect(Datas.paymentInfo).toMatchObject({ LastChargeTime: seconds(0), WeekReset: [] });
  expect([Datas.shopInfo, Datas.bankInfo.GetAwardInfo, Datas.TriggerInfo.trigger]).toEqual([[], [], []]);
  expect([Datas.vipLevel, Datas.getShopBuyedNum(1), DataItem.getItemCountStr(1)]).toEqual([0, 0, '0']);

  // The next role must not find what the last one has collected.
  Datas.allData.items.push({ tplId: 1 });
  // Changes the default inside the nested object, not the object itself. Defaults shared between
  // logins would show the 5 again.
  Datas.paymentInfo.LastChargeTime.low = 5;
  setLoginData({});
  expect(Datas.allData.items).toEqual([]);
  expect(Datas.paymentInfo.LastChargeTime.low).toBe(0);
});

test('items are counted exactly; unknown ones are dropped', () => {
  // 2 ** 22 * 2 ** 32 + 1 is 2 ** 54 + 1, which a number cannot hold: it would be rounded to an
  // end of 984 instead of 985. So the count has to become text without passing through a number.
  const huge = { low: 1, high: 2 ** 22, unsigned: false };
  const items = [
    { tplId: 1, count: huge },
    { tplId: 77, count: seconds(3) },
    { tplId: 2, count: seconds(3) },
  ];
  setLoginData({ allinfo: { items }, numberRecord: { fuYuanScore: 12 } });
  // Item 77 has no row in `Item`, so the login drops it; the others keep their order.
  expect(Datas.allData.items.map(({ tplId }) => tplId)).toEqual([1, 2]);
  expect(DataItem.getItemCountStr(1)).toBe('18014398509481985');
  // Of item 2 there are 3: a need of exactly 3 is met, a need of 4 is not.
  expect([DataItem.isItemEnough(2, 3), DataItem.isItemEnough_need([2, 4])]).toEqual([true, false]);
  // Item 900 is in no list of items. Its count comes from `fuYuanScore` in the number record, for
  // the number and the text alike.
  expect([DataItem.getItemCountNum(900), DataItem.getItemCountStr(900)]).toEqual([12, '12']);
});

test('later messages change only what they tell', () => {
  setLoginData({
    role: { base: { id: 7 }, forging: { level: 3, cdTime: seconds(9) } },
    allinfo: { books: [{ id: 1, level: 1 }], skill: { skills: [{ tplId: 5, level: 1, lv: 4 }] } },
  });
  // A level of 0 is read as 1, here too, while `cdTime`, which the message leaves out, keeps its
  // 9.
  Datas.setRoleForgingData({ level: 0, buyEquipBlank: 2 });
  expect(Datas.role.forging).toMatchObject({ level: 1, cdTime: seconds(9), buyEquipBlank: 2 });

  Datas.updateFriend({ id: 1, level: 2, bGet: true });
  // Id 1 is known and is merged into its entry. Id 8 is not, so it is appended, and it alone is
  // noted as new.
  Datas.updateFriend({ id: 8 });
  expect(Datas.allData.books).toMatchObject([{ id: 1, level: 2, bGet: true }, { id: 8 }]);
  expect(DataLocal.data.newFriendIds).toEqual([8]);

  // `level` and `rank` are taken over, but a `lv` of 0 counts as not told and leaves the 4 in
  // place.
  Datas.updateSkillData({ tplId: 5, level: 2, rank: 1, lv: 0 });
  expect(Datas.allData.skill.skills).toEqual([{ tplId: 5, level: 2, rank: 1, lv: 4 }]);

  Datas.updateAllData({ skin: { useId: 3 }, divine: {} });
  expect(Datas.allData.skin).toMatchObject({ useId: 3, list: [] });
  expect(Datas.allData.divine).toMatchObject({ drawCount: 0, drawLimit: [] });
});

test('days are counted from the second of the opening', () => {
  const now = ServerTime.getServerTime();
  // Begun days count: 0 seconds give 0, 1 to 86400 give 1, and 86401 gives 2.
  const days = [0, 1, day, day + 1].map((passed) => {
    setLoginData({ startServer: seconds(now - passed) });
    return Datas.serverOpenDay;
  });
  expect(days).toEqual([0, 1, 1, 2]);
});

test('cards run out, and pay once a day of the server', () => {
  const now = ServerTime.getServerTime();
  // The server's day began 100 seconds ago; whether a reward was fetched today is measured against
  // that moment.
  const points = [{ id: 72001, lastrefresh: seconds(now - 100), nextrefresh: seconds(now - 100 + day) }];
  const login = (timeRecord: object, AllBuy = [{ ProductId: 10310, BuyCount: 1 }]) =>
    setLoginData({ points, time: { timestamp: seconds(now) }, timeRecord, paymentInfo: { AllBuy } });
  useTables({ payment: [{ id: 10310 }], ConstPaymentId: { FuYuan: 50 } });

  // Fetched 99 seconds ago is after the reset, so it counts for today. The card has one second
  // left.
  login({ monthCardTime: seconds(now + 1), lastMonthCardTime: seconds(now - 99) }, []);
  expect([Datas.vipLevel, Datas.isMonthCardRewardGeted]).toEqual([1, true]);
  time.advance(1000);
  // At the very second of its end the card no longer counts.
  expect(Datas.vipLevel).toBe(0);
  // Fetched exactly at the reset belongs to the day before, so the reward is open again. With
  // product 10310 bought as well, the level is 2.
  login({ monthCardTime: seconds(now + 9), lastMonthCardTime: seconds(now - 100) });
  expect([Datas.vipLevel, Datas.isMonthCardRewardGeted, Datas.isLifeCardRewardGeted]).toEqual([2, false, false]);
});

test('a product counts within the time that its row sets', () => {
  const now = ServerTime.getServerTime();
  const bought = (BuyCount: number) => [1, 2, 3, 4, 5].map((ProductId) => ({ ProductId, BuyCount }));
  useTables({
    ConstPaymentId: { FuYuan: 50 },
    payment: [
      { id: 1, limit: 0, reset: 1 },
      { id: 2, limit: 1, reset: 1 },
      { id: 3, limit: 1, reset: 7 },
      { id: 4, limit: 1, reset: 8 },
      { id: 5, type: 20 },
    ],
  });
  setLoginData({ paymentInfo: { AllBuy: bought(10), DayReset: bought(1), WeekReset: bought(7) } });
  ProtoData.instance.qiYaoEventInfo = { eventData: { gift: [{ giftId: 5, count: 2 }] } };
  // Without a limit the total counts, 10, whatever `reset` says. With one, reset 1 takes the daily
  // count and reset 7 the weekly one, while reset 8 finds nothing. Type 20 takes the gift count of
  // the event, and 6 has no row. The method is passed to `map` bare, so it has to work without its
  // receiver and ignore the index.
  expect([1, 2, 3, 4, 5, 6].map(Datas.getPaymentBuyedNum)).toEqual([10, 1, 7, 0, 2, 0]);

  const fund = (paidAgo: number, startedAgo: number) => {
    Datas.setTimeRecorder({
      lastFuYuanPayTime: seconds(now - paidAgo),
      fuYuanStartTime: seconds(now - startedAgo),
    });
    return Datas.getPaymentBuyedNum(50);
  };
  // A payment counts for less than seven days, so at exactly seven it is over. One made before the
  // start, 100 seconds ago against 99, does not count either.
  expect([fund(7 * day - 1, 8 * day), fund(7 * day, 8 * day), fund(100, 99)]).toEqual([1, 0, 0]);
});

test('a full role exercises on unless its realm forbids it', () => {
  const canExercise = (level: number, exp: number, realmId: number) => {
    setLoginData({ role: { base: { level, exp, realmId } } });
    return Datas.canExerciseByLevelExpRealm;
  };
  // Three things have to meet: the level limit of the realm is reached, the experience for the
  // next level is full, and the realm has a `practiceLimit`. The next line takes away one at a
  // time.
  expect(canExercise(20, 500, 102)).toBe(false);
  expect([canExercise(20, 499, 102), canExercise(19, 500, 102), canExercise(20, 500, 101)]).toEqual([true, true, true]);
});

test('tasks find their place by type, and lists show first what can be claimed', () => {
  useTables({
    Task: [
      ...[1001, 1002, 1005, 1006].map((id) => ({ id, group: 1, needNum: [1] })),
      { id: 31, group: 3, type: 52, needNum: [5] },
      { id: 32, group: 3, needNum: [3] },
    ],
  });
  // A task without an id only has to pass without an error; the login after it lays the state
  // anew.
  DatasTask.updateTaskProgress([{ type: 'T_Main', task: {} }]);
  setLoginData({ role: { realmTasks: [{ taskId: 21 }] } });
  DatasTask.updateTaskProgress([
    { type: 'T_Main', task: { taskId: 1005 } },
    { type: 'T_Realm', task: { taskId: 21, drawed: true } },
    { type: 'T_Gang', task: { taskId: 31, progress: seconds(4) } },
  ]);
  expect(Datas.role).toMatchObject({ mainTask: { taskId: 1005 }, realmTasks: [{ taskId: 21, drawed: true }] });
  // The message names no group; 3 comes from the table row of task 31, and the list is made when
  // its first task arrives.
  expect(Datas.allData.taskLists).toMatchObject([{ group: 3, tasks: [{ taskId: 31 }] }]);
  // Without an argument the tasks before the current one count, 1001 and 1002. With an id that
  // task counts too.
  expect([DatasTask.getFinishedMainTaskNum(), DatasTask.getFinishedMainTaskNum(1005)]).toEqual([2, 3]);

  // Task 31 stands at 4 of 5. Task 32 then arrives with 3 of 3 and can be claimed.
  expect(DatasTask.gangHasCanGetedTask).toBe(false);
  const done = { taskId: 32, progress: seconds(3) };
  DatasTask.updateTaskGroup(3, [{ taskId: 31, progress: seconds(4) }, done]);
  expect(DatasTask.gangHasCanGetedTask).toBe(true);
  const sorted = DatasTask.sortTaskList([{ taskId: 1, drawed: true }, { taskId: 31 }, done]);
  // What can be claimed comes first, then what is unfinished, and last what has been drawn.
  expect(sorted.map(({ taskId }) => taskId)).toEqual([32, 31, 1]);
});
