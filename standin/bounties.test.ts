/*
 * Runs the bounty handlers directly on made-up players and checks their answers against the tables
 * in `Config`. State lives in the player and his world, so a test sets both up first, then asks.
 * Where time matters, the clock is moved by hand between the set-up and the question.
 */
import { expect, test } from 'vitest';
import { events, usualStage } from './events';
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
  // One second more than a full day after `today`. Six calls must be there again, and a single id
  // kept from `before` fails the test.
  world.setClock(world.today + 86_400 + 1);
  const after = heard();
  expect([before.length, after.length, after.some((id) => before.includes(id))]).toEqual([6, 6, false]);
});

test('who is far behind finds calls that he can follow, whoever has looked before him', () => {
  const world = stillWorld();
  const [strong, weak] = [10001, 10002].map((id) => someone(true, world, id));
  [strong, weak].forEach(({ role }, i) => {
    role.base.realmId = Config.Data.RealmTable.find(({ level }) => level === 9 - 6 * i)!.id;
  });
  // The strong one, at level 9, has to look first: only then would a list shaped by him spoil what
  // the weak one, at level 3, gets.
  handlers.bountyPublishList(strong);
  const realms = handlers
    .bountyPublishList(weak)
    .infoList.map(({ base }) => Config.getTongJiLingTask(base!.TaskId!)!.realm);
  expect(realms.filter((realm) => realm <= 3)).toHaveLength(Config.Data.ConstServer.bountyTaskHelpLimit + 1);
});

test('whoever brings down a wounded man gets what the notice has left for him', () => {
  const player = someone(true);
  outfit(player);
  countPower(player);
  start(player);
  const [task] = player.Bounty.bountyList;
  const { monsterId, lifeAwardsMax, lifeScoreMax } = Config.getTongJiLingTask(task.TaskId!)!;
  // Rounded up so that the share left is not below 0.438. With 1001 health, 439 are left, and of
  // 1000 points 438 are due; 438 health would give only 437.
  Object.assign(task, { Status: 'Accepted', BossHp: long(Math.ceil(0.438 * Config.getMonster(monsterId)!.hp)) });
  const { rewards, Score } = handlers.bountyAttack(player, { taskId: task.TaskId });
  expect([number(rewards[0].items![0].count), Score]).toEqual(
    [lifeAwardsMax[0][1], lifeScoreMax].map((most) => Math.floor(0.438 * most)),
  );
});

test('roles that nobody plays any more take nothing from the share of those who fight for the server', () => {
  const scoreWith = (idle: number) => {
    const world = stillWorld();
    const player = someone(true, world);
    for (let i = 1; i <= idle; i++) someone(true, world, 10001 + i);
    events(world).bounty.enter(1);
    // Stops 10 seconds before the stage is over, so that the score is read while the fight still
    // runs.
    world.ahead += usualStage - 10;
    const { rankList } = handlers.bountyAreaFightRank(player);
    return number(rankList.find(({ id }) => id === player.main.lsid)!.score);
  };
  expect(scoreWith(5)).toBe(scoreWith(0));
});
