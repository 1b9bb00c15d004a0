import { expect, test } from 'vitest';
import { events, followEvents } from './events';
import { Config, give, long, number } from './game';
import { handlers, newDay, start } from './handlers/events';
import { handlers as lessons } from './handlers/teaching';
import { someone } from './testing';

const { FuYuanBuyCountReward: ladder } = Config.Data;
const day = 86400;

function guest() {
  const player = someone();
  start(player);
  return player;
}

test('each purchase counts for one gift of the ladder, however often that begins anew', () => {
  const player = guest();
  player.numberRecord.fuYuanPayCount = ladder.at(-1)!.score + ladder[0].score;
  const taken = [...ladder, ladder[0]].map(() => handlers.getFuYuanPaymentAward(player).lastId);
  expect(taken).toEqual([...ladder, ladder[0]].map(({ id }) => id));
  expect(() => handlers.getFuYuanPaymentAward(player)).toThrow();
});

test('on Monday luck begins anew, and the pass of last week opens nothing', () => {
  const player = guest();
  const { world, timeRecord, numberRecord } = player;
  world.ahead += world.points[1].next - day / 2 - world.now();
  timeRecord.lastFuYuanPayTime = long(world.now());
  numberRecord.fuYuanScore = 100;
  newDay(player);
  expect(numberRecord.fuYuanScore).toBe(100);
  world.ahead += day;
  newDay(player);
  expect(numberRecord.fuYuanScore).toBe(0);
  numberRecord.fuYuanScore = 100;
  expect(handlers.getFuYuanAward(player)).toMatchObject({ lastId: 3, lastSuperId: 0 });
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
  const { index } = lessons.zhaoShiUnlockSchoolPosition(player, { school: 1 });
  lessons.zhaoShiAddSkill(player, { skillId: art, index });
  world.ahead += preAddScoreSec;
  const lesson = waiting();
  world.ahead += day;
  expect(waiting()).toBe(lesson * (1 + day / preAddScoreSec));
  events(world).zhaoShi.enter(1);
  expect(lessons.zhaoShiInfo(player)).toMatchObject({ schoolInfo: [] });
  expect(waiting()).toBe(0);
});

test('from the second week on events come and go by themselves, once a week', () => {
  const { world } = guest();
  const [, { last: monday, next }] = world.points;
  const lions = () => {
    followEvents(world);
    return events(world).lionKing.stage;
  };
  const saturday = 5 * day + 11 * 3600;
  world.ahead += monday + saturday - world.now();
  expect(lions()).toBe(0);
  world.ahead += next + 7 * day + saturday - world.now();
  expect(lions()).toBe(1);
  world.ahead += 4 * 3600;
  expect(lions()).toBe(2);
  events(world).lionKing.enter(0);
  expect(lions()).toBe(0);
  world.ahead += 7 * day;
  expect(lions()).toBe(2);
});
