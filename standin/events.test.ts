/*
 * Plays events and their rewards in a world whose clock the tests move themselves. A test shifts
 * `world.ahead`, or leads an event into a stage with `enter`, and then asks the handlers what a
 * player would get. A shift alone begins nothing from the calendar, so tests of the calendar call
 * `followEvents` before they read a stage. Times are reckoned from `world.points`, whose first
 * entry turns at midnight and whose second turns on Monday.
 */
import { expect, test } from 'vitest';
import { events, followEvents } from './events';
import { Config, give, long, number } from './game';
import { handlers as search } from './handlers/cricketDraws';
import { handlers, newDay, start } from './handlers/events';
import { handlers as mail } from './handlers/mail';
import { newDay as closeSchools, handlers as lessons } from './handlers/teaching';
import { someone } from './testing';

const { FuYuanBuyCountReward: ladder } = Config.Data;
const day = 86400;
const grass = 4020410;

function guest() {
  const player = someone();
  start(player);
  return player;
}

test('each purchase counts for one gift of the ladder, however often that begins anew', () => {
  const player = guest();
  // Enough for the whole ladder and the first gift of a second round: with n gifts, n + 1 can be
  // taken and the next is refused.
  player.numberRecord.fuYuanPayCount = ladder.at(-1)!.score + ladder[0].score;
  const taken = [...ladder, ladder[0]].map(() => handlers.getFuYuanPaymentAward(player).lastId);
  expect(taken).toEqual([...ladder, ladder[0]].map(({ id }) => id));
  expect(() => handlers.getFuYuanPaymentAward(player)).toThrow();
});

test('on Monday luck begins anew, and the pass of last week opens nothing; what was not taken comes by letter', () => {
  const player = guest();
  const { world, timeRecord, numberRecord } = player;
  // Sunday noon, half a day before the week turns: the first `newDay` must keep the score, and the
  // one a day later, on Monday noon, must clear it.
  world.ahead += world.points[1].next - day / 2 - world.now();
  timeRecord.lastFuYuanPayTime = long(world.now());
  numberRecord.fuYuanScore = 100;
  newDay(player);
  expect(numberRecord.fuYuanScore).toBe(100);
  world.ahead += day;
  newDay(player);
  expect(numberRecord.fuYuanScore).toBe(0);
  expect(mail.mailList(player).mails).toMatchObject([{ subject: '未领的赏物' }]);
  numberRecord.fuYuanScore = 100;
  // The score is back at 100, but the payment dates from last week, so the gifts of the pass stay
  // shut and `lastSuperId` is 0.
  expect(handlers.getFuYuanAward(player)).toMatchObject({ lastId: 3, lastSuperId: 0 });
});

test('each run of an event begins with open tasks and nothing counted', () => {
  const player = guest();
  const { world, allinfo, numberRecord } = player;
  const { linMo, cricketVirtues } = events(world);
  const tasks = (group: number) => allinfo.taskLists.find((list) => list.group === group)!.tasks!;
  linMo.enter(1);
  cricketVirtues.enter(1);
  give(player, [[grass, 6]]);
  search.cricketDraw(player, { times: 6, drawType: 3 });
  expect(handlers.cricketVirtuesReward(player).lastId).toBe(1);
  numberRecord.linMoCount = 10;
  expect(handlers.getLinMoAward(player).lastId).toBe(2);
  for (const group of [11, 13]) tasks(group)[0].drawed = true;
  // Entering a stage of an event that is open stays in the same run, so the count of 10 survives.
  // Below, the rest at stage 0 makes the next `enter` a new run, which clears the records.
  linMo.enter(1);
  expect(numberRecord.linMoCount).toBe(10);
  for (const event of [linMo, cricketVirtues]) for (const stage of [0, 1]) event.enter(stage);
  expect(numberRecord).toMatchObject({ linMoCount: 0, linMoAwardMaxId: 0, cuZhiDrawCount: 0, cuZhiAwardMaxId: 0 });
  expect([11, 13].flatMap(tasks).some(({ drawed }) => drawed)).toBe(false);
});

test('lessons are given while the player sleeps, and the next run of the event begins with empty schools', () => {
  const player = guest();
  const { world, allinfo } = player;
  const { preAddScoreSec } = Config.Data.ZhaoShiConst;
  const { id: art } = Config.Data.KungFu[0];
  const waiting = () => number(lessons.zhaoShiInfo(player).scores);
  allinfo.skill.skills = [{ tplId: art }];
  give(player, [[Config.Data.ZhaoShiSchoolPosition[0].cost[0][0], 10_000]]);
  events(world).zhaoShi.enter(1, 3 * day);
  const teach = () => {
    const { index } = lessons.zhaoShiUnlockSchoolPosition(player, { school: 1 });
    lessons.zhaoShiAddSkill(player, { skillId: art, index });
  };
  teach();
  const tasks = () =>
    allinfo.taskLists.find(({ group }) => group === 9)!.tasks!.map(({ progress }) => number(progress));
  expect(tasks()).toEqual([1, 1, 1]);
  world.ahead += preAddScoreSec;
  const lesson = waiting();
  world.ahead += day;
  // One interval had passed already, and the day adds `day / preAddScoreSec` more.
  expect(waiting()).toBe(lesson * (1 + day / preAddScoreSec));
  lessons.zhaoShiScore(player);
  expect(() => lessons.zhaoShiScore(player)).toThrow('19019');
  world.ahead += 3 * day;
  closeSchools(player);
  // Closing a second time must not send a second letter.
  closeSchools(player);
  expect(mail.mailList(player).mails).toMatchObject([{ type: 'MT_ZHAOSHI_AWARD', params: [expect.any(String)] }]);
  events(world).zhaoShi.enter(1, day);
  expect(lessons.zhaoShiInfo(player)).toMatchObject({ schoolInfo: [] });
  expect(waiting()).toBe(0);
  expect(tasks()).toEqual([0, 0, 0]);
  // What nobody has collected counts as well, up to the end.
  teach();
  const lessonsOfDay = (lesson * day) / preAddScoreSec;
  world.ahead += 2 * day;
  // Two days have passed, but this run lasted one, so one day of lessons counts.
  expect(waiting()).toBe(lessonsOfDay);
  closeSchools(player);
  expect(mail.mailList(player).mails.map(({ type }) => type)).toEqual(['MT_ZHAOSHI_AWARD', 'MT_ZHAOSHI_AWARD']);
});

test('the signs at home are true: crickets are looked for from the eighth day on, the oracle is asked until midnight', () => {
  const { world } = guest();
  const { cricketVirtues, divine } = events(world);
  // It opened on a Wednesday.
  const begin = world.openedAt + 7 * day;
  const isOpenAt = (time: number) => {
    world.ahead += time - world.now();
    followEvents(world);
    return cricketVirtues.isOpen;
  };
  // The calendar gives Tuesday and Wednesday, but the eighth day is this Wednesday: the start
  // moves to it while the end stays at midnight before Thursday, which leaves a single day.
  expect([begin - 1, begin, begin + day - 1, begin + day].map(isOpenAt)).toEqual([false, true, true, false]);
  isOpenAt(world.points[1].next + day / 2);
  expect([divine.stage, divine.stageEnd]).toEqual([1, world.points[0].next]);
});

test('from the second week on events come by themselves, once a week; who plays in the evening sees rounds and prizes', () => {
  const { world } = guest();
  const [, { last: monday, next }] = world.points;
  const stages = (week: number, days: number, hour: number) => {
    world.ahead += week + days * day + hour * 3600 - world.now();
    followEvents(world);
    const { chessWar, tongRenXiang, cricketGambling, lionKing } = events(world);
    return [chessWar, tongRenXiang, cricketGambling, lionKing].map(({ stage }) => stage);
  };
  const week = next + 7 * day;
  expect(stages(monday, 5, 20)).toEqual([0, 0, 0, 0]);
  const evenings = [0, 1, 2, 3, 4, 5, 6].map((days) => stages(week, days, 20.5));
  // Rows run from Monday to Sunday, columns in the order that `stages` returns. For example,
  // `chessWar` starts at hour 18 of the week, and its stages end at hours 34, 36, 38, 40, 42, 44,
  // 46 and 72; Tuesday 20:30 is hour 44.5, hence stage 7.
  expect(evenings).toEqual([
    [1, 0, 3, 0],
    [7, 0, 3, 0],
    [8, 1, 3, 0],
    [0, 7, 3, 0],
    [0, 8, 3, 1],
    [0, 0, 4, 7],
    [0, 0, 5, 8],
  ]);
  expect(stages(week + 7 * day, 5, 13)[3]).toBe(3);
  // The calendar remembers the start it last held, so an event ended by hand stays ended until the
  // next week brings a new start.
  events(world).lionKing.enter(0);
  expect(stages(week + 7 * day, 5, 14)[3]).toBe(0);
  expect(stages(week + 14 * day, 5, 13)[3]).toBe(3);
});

test('a week in which summer time begins or ends has its events like any other', () => {
  const zone = process.env.TZ;
  process.env.TZ = 'Europe/Berlin';
  try {
    const { world } = guest();
    const at = (...[month, date, hour]: number[]) => {
      world.setClock(new Date(2027, month, date, hour, 30).getTime() / 1000);
      followEvents(world);
      const { qiYao, bounty } = events(world);
      return [qiYao.stage, bounty.stage];
    };
    // Months count from 0: these are the last Sundays of March and October, when Berlin changes
    // its clocks. A week of 168 fixed hours would end at 1:00 on Monday in spring and at 23:00 on
    // Sunday in autumn, and the checks at 0:30 and 23:30 would fail.
    for (const [month, sunday] of [
      [2, 28],
      [9, 31],
    ])
      expect([at(month, sunday, 23), at(month, sunday + 1, 0), at(month, sunday + 1, 12)]).toEqual([
        [7, 1],
        [1, 0],
        [1, 0],
      ]);
  } finally {
    // Assigning undefined would store the text 'undefined', so a zone that was not set before is
    // deleted.
    if (zone) process.env.TZ = zone;
    else delete process.env.TZ;
  }
});
