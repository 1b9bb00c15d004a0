/*
 * Takes a player through the alley by moving the event from stage to stage and reading the codes
 * with which the handlers refuse him. The first case goes from a closed alley to a paid entry; the
 * second claims a prize for a rank and then starts the next run.
 */
import { expect, test } from 'vitest';
import { infoOf, recordOf, Team, teamOf, teams } from './alley';
import { events } from './events';
import { count, give } from './game';
import { handlers } from './handlers/alley';
import { refusal, someone } from './testing';

const unlocking = 4020590;

function enter(stage: number) {
  const player = someone(true);
  const { world } = player;
  events(world).tongRenXiang.enter(stage);
  return { world, player };
}

test('the alley lets in who has a team, and deeper who has beaten its master or pays', () => {
  const { world, player } = enter(1);
  const visit = (configId: number, isCostItem = false) =>
    refusal(() => handlers.tongRenXiangEnter(player, { configId, isCostItem }));
  expect(visit(100_001)).toBe(875);
  events(world).tongRenXiang.enter(3);
  expect(visit(100_001)).toBe(867);
  new Team(player, '试炉队');
  // In turn: the first level is open, the second is closed without payment, paying does not help
  // to skip to the third, and paying for the second fails while he lacks the item.
  expect([visit(100_001), visit(100_002), visit(100_003, true), visit(100_002, true)]).toEqual([
    undefined,
    877,
    877,
    501,
  ]);
  give(player, [[unlocking, 2]]);
  expect([visit(100_002, true), count(player, unlocking)]).toEqual([undefined, 1]);
  expect(recordOf(player)).toMatchObject({ configId: 100_002, maxConfigId: 100_002 });
});

test('a place in the ranks is paid out once, and the next run begins with new teams', () => {
  const { world, player } = enter(8);
  // `gather` seats `teamSize - (i % 3)` people, so its teams have 4, 3 or 2 members.
  const room = [...teams(world).values()].find(({ members }) => members.length < 4)!;
  room.join(player);
  recordOf(player).personScore = 5000;
  const { members, myRank, myTeamRank } = handlers.tongRenXiangRank(player);
  expect(members[myRank!.rank - 1].id).toBe(player.id);
  expect(infoOf(player)).toMatchObject({ personRank: myRank!.rank, teamRank: myTeamRank!.rank, teamName: room.name });
  // What is opened now moves nobody's place.
  player.isInGame = true;
  give(player, [[4010180, 9000]]);
  expect(recordOf(player).personScore).toBe(5000);
  expect(handlers.tongRenXiangRankAwardReceive(player, { awardType: 1 }).rewards[0].items).not.toHaveLength(0);
  expect(refusal(() => handlers.tongRenXiangRankAwardReceive(player, { awardType: 1 }))).toBe(717);
  // A new run gets empty maps, so `recordOf` makes a fresh record with score 0 and no team.
  events(world).tongRenXiang.enter(0);
  events(world).tongRenXiang.enter(1);
  expect([teamOf(player), infoOf(player).personScore]).toEqual([undefined, 0]);
});
