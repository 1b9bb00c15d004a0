/*
 * Leads a keeper of crickets through the stages of the South Gate and checks what the handlers,
 * the mail and the shop make of it. Stage 3 is the season, the only one with fights; leaving it
 * pays by mail, and a fall to a lower stage begins anew with no points. Points are mostly set by
 * the developers' command, since the places, and with them the pay, follow from the points alone.
 */
import { expect, test } from 'vitest';
import type { GamerCricketArrayingInfo } from '../src/proto/server';
import { arrange } from './cricketLineup';
import { hatch } from './crickets';
import { events, followEvents } from './events';
import { Config, count, give } from './game';
import { handlers as mail } from './handlers/mail';
import { handlers as shop } from './handlers/shop';
import { commands, gained, handlers as gate, newDay } from './handlers/southGate';
import { refusal, someone, stillWorld } from './testing';

/** Somebody with his four first crickets, well fed. */
function enter() {
  const player = someone(false, stillWorld(5));
  player.allinfo.userCricketInfo = Config.Data.Cricket.slice(0, 4).map(({ id }) => hatch(id, () => 0.5, 40, 4));
  return player;
}

test('crickets change places, and the last one stays', () => {
  const player = enter();
  const [a, b, c, d] = player.allinfo.userCricketInfo.map(({ cricketId }) => cricketId!);
  // Begins with an empty lineup and hands each result on to the next move.
  const after = (...moves: [cricket: number, place: number][]) =>
    moves
      .reduce((lineup, [cricket, place]) => arrange(player, lineup, cricket, place), {} as GamerCricketArrayingInfo)
      .arrayingList?.map(({ cricketId, position }) => [cricketId, position]);
  // `a` goes to place 3, where `c` stands, and the two swap.
  expect(after([a, 1], [b, 2], [c, 3], [a, 3])).toEqual([
    [c, 1],
    [b, 2],
    [a, 3],
  ]);
  // `d` drives `a` out of place 1, and place 0 takes `b` out of the lineup.
  expect(after([a, 1], [b, 2], [d, 1], [b, 0])).toEqual([[d, 1]]);
  expect(() => after([a, 1], [a, 0])).toThrow('861');
  expect(() => after([4080020, 1])).toThrow('854');
});

test('a season at the South Gate: fights, points, tasks, and what the night and the end bring', () => {
  const player = enter();
  const { allinfo, world } = player;
  const stage = (number: number) => events(world).southGate.enter(number);
  expect(() => gate.cricketSouthGateInfo(player)).toThrow('849');
  stage(2);
  const [{ cricketId }] = allinfo.userCricketInfo;
  gate.cricketSouthGateArraying(player, { cricketId, position: 1 });
  expect(() => gate.cricketSouthGateRefreshMatch(player)).toThrow('849');

  stage(3);
  const offers = () => allinfo.cricketSouthGateMatchInfo!.matchUserInfo!.map(({ info }) => info!.id!);
  // Nobody is offered to himself, as `offer` leaves out the player's own id.
  expect(() => gate.cricketSouthGateFight(player, { userId: player.id })).toThrow();
  const { score } = gate.cricketSouthGateFight(player, { userId: offers()[0] });
  // Five fights a day less this one; the points began at 0, so they equal the prize of the fight.
  expect([allinfo.cricketUserSouthGateInfo!.fightTime, allinfo.cricketSouthGateMatchInfo!.myScore]).toEqual([4, score]);
  expect(gate.cricketSouthGateFightRecord(player).recordList).toMatchObject([{ atkInfo: { id: player.id } }]);
  const [first] = Config.Data.SouthGateTask;
  expect(gate.cricketSouthGateTask(player, { taskId: first.id }).rewards).toHaveLength(first.award.length);
  expect(() => gate.cricketSouthGateTask(player, { taskId: first.id })).toThrow();

  commands.GmSouthGate.run(player, '999');
  const letters = () => mail.mailList(player).mails.filter(({ type }) => `${type}`.includes('SOUTH_GATE')).length;
  const { currentGroup = 0 } = allinfo.cricketUserSouthGateInfo!;
  newDay(player);
  expect([letters(), allinfo.cricketUserSouthGateInfo!.fightTime]).toEqual([1, 5]);
  // Until the next season the ranks tell how this one has ended.
  const ranks = gate.cricketSouthGateRankInfo(player);
  // The second letter pays for the season, but the new group waits in `next` until the stage
  // falls, so group and ranks stay as they were.
  stage(4);
  expect([letters(), allinfo.cricketUserSouthGateInfo!.currentGroup]).toEqual([2, currentGroup]);
  expect(gate.cricketSouthGateRankInfo(player)).toEqual(ranks);
  // Admission is decided again when the stage falls: without crickets he is no longer in, and his
  // match info becomes empty.
  allinfo.userCricketInfo = [];
  const [week] = allinfo.cricketUserSouthGateInfo!.weeklyTask!;
  // Done but not drawn, so the reward must come by mail before the tasks are replaced.
  week.progress = 999;
  stage(1);
  expect(mail.mailList(player).mails.at(-1)).toMatchObject({
    subject: '未领的赏物',
    items: Config.getSouthGateTask(week.taskId!)!.award.map(([tplId]) => ({ tplId })),
  });
  // Enough points to rise by one group, from 2 to 3 for example; whoever is in 6 stays there.
  expect(allinfo.cricketUserSouthGateInfo!.currentGroup).toBe(Math.min(currentGroup + 1, 6));
  expect([allinfo.cricketServerSouthGateInfo!.isJoin, allinfo.cricketSouthGateMatchInfo]).toEqual([false, {}]);
});

test('a fight that is bought waits until it is fought; the shop has as many of them here as there', () => {
  const player = enter();
  const { allinfo, world } = player;
  world.gained = gained;
  const goods = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === 4010260)!;
  give(player, [[goods.price[0], 1000]]);
  const season = () => events(world).southGate.enter(3);
  season();
  gate.cricketSouthGateArraying(player, { cricketId: allinfo.userCricketInfo[0].cricketId, position: 1 });
  const left = () => allinfo.cricketUserSouthGateInfo!.fightTime;
  const fight = (times: number) => {
    for (let i = 0; i < times; i++)
      gate.cricketSouthGateFight(player, { userId: allinfo.cricketSouthGateMatchInfo!.matchUserInfo![0].info!.id });
  };
  shop.shopBuy(player, { tplId: goods.id, count: 3 });
  fight(6);
  newDay(player);
  // Of 5 + 3 fights six are fought, which leaves 2 bought ones; the new day adds its 5.
  expect(left()).toBe(7);
  events(world).southGate.enter(4);
  expect(left()).toBe(0);
  events(world).southGate.enter(0);
  season();
  expect(left()).toBe(7);
  // Two more than the 7 that are left: these are bought on the way at the shop's price, and with
  // the 3 from before they reach `limitNum`, so the next one is refused.
  fight(9);
  expect([left(), count(player, goods.price[0])]).toEqual([0, 1000 - goods.limitNum * goods.price[1]]);
  expect(refusal(() => fight(1))).toBe(544);
});

test('when the clock runs past the end of a season in one step, each is paid for his own place', () => {
  const player = enter();
  const { world } = player;
  const other = someone(false, world, 10002);
  // Equal crickets bring both newcomers into the same group, where they compete for places.
  other.allinfo.userCricketInfo = player.allinfo.userCricketInfo;
  events(world).southGate.enter(3, 60);
  commands.GmSouthGate.run(other, '999');
  commands.GmSouthGate.run(player, '998');
  world.setClock(world.now() + 3600);
  followEvents(world);
  const paid = [other, player].map((each) => mail.mailList(each).mails.map(({ params }) => params));
  // Places are reckoned for all before anybody's points return to 0; otherwise the second could be
  // paid as first once the other had begun anew.
  expect(paid).toEqual([[['1']], [['2']]]);
});
