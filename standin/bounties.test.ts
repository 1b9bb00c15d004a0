import { expect, test } from 'vitest';
import { Config, long, number } from './game';
import { handlers, start } from './handlers/bounties';
import { outfit } from './outfit';
import { countPower } from './power';
import { someone, stillWorld } from './testing';

test('calls for help end with their day, and new ones come', () => {
  const world = stillWorld();
  const player = someone(true, world);
  const heard = () => handlers.bountyPublishList(player).infoList.map(({ BountyId }) => number(BountyId));
  const before = heard();
  world.setClock(world.today + 86_400 + 1);
  const after = heard();
  expect([before.length, after.length, after.some((id) => before.includes(id))]).toEqual([6, 6, false]);
});

test('whoever brings down a wounded man gets what the notice has left for him', () => {
  const player = someone(true);
  outfit(player);
  countPower(player);
  start(player);
  const [task] = player.Bounty.bountyList;
  const { monsterId, lifeAwardsMax, lifeScoreMax } = Config.getTongJiLingTask(task.TaskId!)!;
  Object.assign(task, { Status: 'Accepted', BossHp: long(Math.ceil(0.438 * Config.getMonster(monsterId)!.hp)) });
  const { rewards, Score } = handlers.bountyAttack(player, { taskId: task.TaskId });
  expect([number(rewards[0].items![0].count), Score]).toEqual(
    [lifeAwardsMax[0][1], lifeScoreMax].map((most) => Math.floor(0.438 * most)),
  );
});
