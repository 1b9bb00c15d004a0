import { expect, test } from 'vitest';
import { events } from './events';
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
