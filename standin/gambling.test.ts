/*
 * Takes a player through the cricket matches between guilds by calling the handlers, and moves the
 * event from fighting to prizes by hand. enter() brings him to the point where a match can start:
 * in a guild, with the fights on and three crickets lined up. A match then needs grass before the
 * first fight, and it ends with a defeat, with the last foe beaten or with the end of the stage.
 * The tests follow what each ending does to points, rankings, reports and prizes.
 */
import { expect, test } from 'vitest';
import { events } from './events';
import { changedGuild } from './gambling';
import { Config, count, give, number } from './game';
import { guildOf } from './guilds';
import { handlers, sold } from './handlers/gambling';
import { handlers as guildHandlers, start as joinGuild } from './handlers/gang';
import { lionOf } from './lions';
import { neighbours } from './neighbours';
import { outfit } from './outfit';
import { refusal, someone } from './testing';

const [fight, prizes] = [3, 4];
const [free, dear] = [4020490, 4020510];

/** Somebody with a guild and three crickets, while matches are fought. */
function enter() {
  const player = someone(true);
  const { world } = player;
  outfit(player);
  joinGuild(player);
  // He has looked in before it began.
  handlers.cricketGamblingInfo(player);
  events(world).cricketGambling.enter(fight);
  // Positions count from 1. Without a line-up a match would be refused as having too few crickets.
  for (const [i, { cricketId }] of player.allinfo.userCricketInfo.slice(0, 3).entries())
    handlers.cricketGamblingArraying(player, { cricketId, position: i + 1 });
  return player;
}

test('a match needs grass first, goes from one to the next, and brings points, tasks and gifts', () => {
  const player = enter();
  // playerInfo is the player's own record, which ownOf() updates in place, so the lines below read
  // later states from it without asking again.
  const { playerInfo } = handlers.cricketGamblingMatch(player);
  expect([playerInfo.matchInfo!.length, playerInfo.matchTokenCount]).toEqual([5, 2]);
  expect(refusal(() => handlers.cricketGamblingMatch(player))).toBeTruthy();
  const next = () => playerInfo.matchInfo?.[0]?.info?.id;
  expect(refusal(() => handlers.cricketGamblingFight(player, { userId: next() }))).toBeTruthy();

  give(player, [[4010020, 500]]);
  // Read before the grass is used, because raise() changes the same crickets. A factor of 1.2
  // turns an endurance of 505 into 606.
  const before = playerInfo.cricketInfo![0].endurance!;
  handlers.cricketGamblingMatchRaise(player, { configId: dear });
  expect(playerInfo.cricketInfo![0].endurance).toBe(Math.round(before * 1.2));
  expect(refusal(() => handlers.cricketGamblingMatchRaise(player, { configId: free }))).toBeTruthy();

  const rival = () => handlers.cricketGamblingRank(player).gangs.find(({ gangName }) => gangName === name)!;
  // The name must be taken now: when the match is over, ownOf() clears it from the record. rival()
  // uses it only when called, so it may stand above this line.
  const { gangName: name } = playerInfo;
  const held = number(rival().score);
  const told = [];
  // A victory removes the foe and brings the next to the front; a defeat or the last victory ends
  // the match, and next() finds nobody. The result of the whole match is therefore in the last
  // answer.
  for (let id = next(); id; id = next()) told.push(handlers.cricketGamblingFight(player, { userId: id }));
  const { isEnd, killNum = 0, winScore = 0 } = told.at(-1)!;
  expect([isEnd, told.filter(({ fightInfo }) => fightInfo.atkIsWin).length]).toEqual([true, killNum]);
  // The task counts fights, lost ones too, while the score must equal what the end of the match
  // reports.
  expect([number(playerInfo.score), playerInfo.task![0].progress]).toEqual([winScore, told.length]);
  // With 100 as the least, 400 as the most and five foes, a victory is worth 80: one brings 80 and
  // is raised to 100, three bring 240, five bring 400.
  expect([winScore >= 100, winScore <= 400]).toEqual([true, true]);
  // As the end of the match says, the other guild pays for it.
  expect(number(rival().score)).toBe(held - winScore);
  expect(handlers.cricketGamblingTaskReceive(player).rewards[0].items.length).toBeGreaterThan(0);

  // The first launch needs no pass, the second is refused until the pass is sold. After that both
  // kinds of award stand at 1.
  handlers.cricketGamblingBPLaunch(player);
  expect(refusal(() => handlers.cricketGamblingBPLaunch(player))).toBeTruthy();
  sold(player, 12430);
  handlers.cricketGamblingBPLaunch(player);
  expect([playerInfo.baseMaxAwardId, playerInfo.superMaxAwardId]).toEqual([1, 1]);
});

test('who leaves his guild in the middle of a match, or is sent away from the other one, stops nothing', () => {
  const player = enter();
  // Strong enough to win, and set before the match, since its line-up is made from these crickets
  // at the start.
  for (const cricket of player.allinfo.userCricketInfo)
    Object.assign(cricket, { endurance: 1e6, momentum: 1e6, atk: 1e6, horn: 1e6 });
  const { playerInfo } = handlers.cricketGamblingMatch(player);
  handlers.cricketGamblingMatchRaise(player, { configId: free });
  // The foes are looked up now, while the match still lists them all; the first leaves the list
  // when he is beaten.
  const foes = playerInfo.matchInfo!.map(({ info }) => neighbours(player.world).get(info!.id!)!);
  guildOf(foes[1]).leave(foes[1]);
  handlers.cricketGamblingFight(player, { userId: foes[0].id });
  // Only the beaten one is gone. Who has left his guild still stands in the match.
  expect(playerInfo.matchInfo).toHaveLength(4);
  // His match is now settled without a guild: he keeps his own points, but nothing is added for a
  // guild and no report is written.
  guildOf(player).leave(player);
  events(player.world).cricketGambling.enter(prizes);
  const { playerInfo: after } = handlers.cricketGamblingInfo(player);
  expect([after.winPoint, after.matchInfo]).toEqual([expect.any(Number), undefined]);
});

test('a match that the end of the event breaks off counts as it stands', () => {
  const player = enter();
  // Reads the record anew each time, because a new stage may put another object in its place.
  const points = () => player.allinfo.cricketGamblingPlayerInfo?.winPoint ?? 0;
  for (const cricket of player.allinfo.userCricketInfo)
    Object.assign(cricket, { endurance: 1e6, momentum: 1e6, atk: 1e6, horn: 1e6 });
  const { playerInfo } = handlers.cricketGamblingMatch(player);
  handlers.cricketGamblingMatchRaise(player, { configId: free });
  expect(handlers.cricketGamblingFight(player, { userId: playerInfo.matchInfo![0].info!.id }).isEnd).toBe(false);
  // Points for the pass come only when a match is finished, not with each victory. The change of
  // stage finishes it, with one foe beaten and four left.
  expect(points()).toBe(0);
  events(player.world).cricketGambling.enter(prizes);
  expect([points(), player.allinfo.cricketGamblingPlayerInfo?.matchInfo]).toEqual([100, undefined]);
});

test('a reported guild is challenged once; places are paid once, at the end', () => {
  const player = enter();
  const { world } = player;
  // Neighbours win a fight each 300 seconds, so this gives reports() about ten victories to tell
  // of.
  world.setClock(world.now() + 3000);
  const { recordList } = handlers.cricketGamblingFightReport(player, { reportType: 2 }).record;
  const own = number(player.allinfo.gangdata.gang!.id);
  // A report of his own guild's victory cannot be challenged, so another's is chosen.
  const { battleIndexId, atkGangId } = recordList!.find((each) => number(each.atkGangId) !== own)!;
  const challenge = () => handlers.cricketGamblingChallenge(player, { battleIndexId, gangId: atkGangId });
  // Without a token the challenge fails before the report is marked as used, so the same report
  // still serves below.
  expect(refusal(challenge)).toBeTruthy();
  give(player, [[4010220, 2]]);
  expect(challenge().playerInfo.gangNum).toBe(5);
  expect([refusal(challenge) !== undefined, count(player, 4010220)]).toEqual([true, 1]);

  events(world).cricketGambling.enter(prizes);
  const ranks = handlers.cricketGamblingRank(player);
  // He has begun a match but won nothing, so he has no place himself; his guild has one through
  // its other members.
  expect([ranks.myRank, ranks.myGangRank?.gangName]).toEqual([undefined, player.allinfo.gangdata.gang!.name]);
  expect(refusal(() => handlers.cricketGamblingRankReceive(player, { awardType: 1 }))).toBeTruthy();
  const { rewards } = handlers.cricketGamblingRankReceive(player, { awardType: 2 });
  // The table may have no row for this rank; then only the refusal of a second payment is checked.
  const row = Config.Data.CricketFightReward.find((each) => each.type === 3 && each.Rank === ranks.myGangRank!.rank);
  if (row) expect(rewards[0].items.map(({ tplId }) => tplId)).toEqual(row.rewards.map(([id]) => id));
  expect(refusal(() => handlers.cricketGamblingRankReceive(player, { awardType: 2 }))).toBeTruthy();
});

test('a small guild does not take part; a large one has the same server here as among the lions', () => {
  const founder = someone(true);
  give(founder, [Config.Data.ConstServer.gangCreateCost]);
  guildHandlers.gangCreate(founder, { name: '三人行', flag: 1 });
  events(founder.world).cricketGambling.enter(fight);
  const { gangList } = handlers.cricketGamblingJoinGang(founder);
  // A founder alone is far below the size a guild needs, so he is refused with 860 as not taking
  // part.
  expect(refusal(() => handlers.cricketGamblingMatch(founder))).toBe(860);
  expect(gangList.map(({ gangName }) => gangName)).not.toContain('三人行');

  const player = enter();
  const own = number(player.allinfo.gangdata.gang!.id);
  // Who is in it stays in it, however many go.
  const guild = guildOf(player);
  // Must be set before the members go: changedGuild() notes the guild at the very moment it
  // becomes too small, and that keeps it in the list.
  player.world.changedGuild = changedGuild;
  while (guild.members.length > 5) guild.leave(guild.members.find((member) => member !== player)!);
  events(player.world).lionKing.enter(3);
  const entry = handlers.cricketGamblingJoinGang(player).gangList.find(({ gangId }) => number(gangId) === own);
  expect(entry?.serverName).toBe(lionOf(player)?.serverName);
});
