/** The gambling event: guilds of several servers bet on their crickets. What it remembers of players, guilds and matches. */
import type {
  CricketGamblingFightRecordDTO,
  CricketGamblingPlayerInfoToClient,
  CricketSouthGateFightRecordDTO,
  GamerCricketBattleReportDTO,
} from '../src/proto/server';
import { some } from './contenders';
import { type Cricket, cricketBattle, lineup } from './cricketBattle';
import { bestOf, lineupOf } from './cricketLineup';
import { Config, count, fail, long, number, type Player, push, store, sum, type World } from './game';
import { type Guild, guildById, guilds, type Seats, seatOf, seatsNow } from './guilds';
import { doneBetween, neighbours } from './neighbours';

export const stages = { fight: 3, prizes: 4 } as const;
export const challengeToken = 4010220;
export const refusals = { notIn: 860, tooFew: 861, closed: 862, begun: 863, over: 864, noTokens: 865 };

const rules = {
  tokens: 1,
  rest: 2,
  least: 3,
  most: 4,
  challenge: 5,
  members: 8,
  streak: 9,
  healing: 10,
  match: 11,
} as const;
const rule = (name: keyof typeof rules) => Config.getCricketFightConst(rules[name])!.value;

/** So many of a guild stand up for a match. */
const foes = 5;
/** One of the neighbours fights for his guild every so many seconds. */
const pace = 300;
const kept = 30;

interface Bets {
  run: number;
  /** When matches are fought, in seconds since 1970. */
  from: number;
  to: number;
  reports: CricketGamblingFightRecordDTO[];
  told: number;
  /** What players have won for each guild and from it, by its id: it keeps that when they go. */
  won: Map<number, number>;
  lost: Map<number, number>;
  /** For which guild neighbours fight, by their ids. */
  homes: ReadonlyMap<number, number>;
  /** Guilds that were large enough when the matches were on, and are not any more: who is in it stays in it. */
  staying: Set<number>;
  /** When the last stake has fallen: where the players sit, and the guilds that are in it. */
  end?: { seats: Seats; teams: readonly Guild[] };
}
const anew = (world: World, run = 0): Bets => ({
  ...{ run, from: 0, to: 0, reports: [], told: 0, won: new Map(), lost: new Map(), staying: new Set() },
  homes: homesNow(world),
});
const books = store((world: World) => ({ bets: anew(world) }));
const bets = (world: World) => books(world).bets;

const homesNow = (world: World) =>
  new Map(
    [...neighbours(world).values()].flatMap(({ id, allinfo: { gangdata } }) =>
      gangdata.gang ? [[id, number(gangdata.gang.id)] as const] : [],
    ),
  );

const add = (points: Map<number, number>, guild: number, more: number) =>
  points.set(guild, (points.get(guild) ?? 0) + more);

interface Match {
  guild: Guild;
  all: number;
  left: Player[];
  crickets: Cricket[];
  strength: number;
  isChallenge: boolean;
  won: number;
}
interface Career {
  run: number;
  match?: Match;
  log: CricketSouthGateFightRecordDTO[];
}
const careers = store((_: Player): Career => ({ run: 0, log: [] }));
export const logOf = (player: Player) => careers(player).log;

export const infoOf = ({ allinfo }: Player) => allinfo.cricketGamblingServerInfo ?? {};
const recordOf = ({ allinfo }: Player) => (allinfo.cricketGamblingPlayerInfo ??= {});

/** Larger guilds only. */
const isAdmitted = ({ members }: Guild) => members.length > rule('members');
export const teamsNow = (world: World) =>
  [...guilds(world).values()].filter((guild) => isAdmitted(guild) || bets(world).staying.has(guild.id));
const teamsOf = (world: World) => bets(world).end?.teams ?? teamsNow(world);

/** For which guild he stands in it: that of this moment, until the last stake has fallen. */
export function standsFor(player: Player) {
  const { end } = bets(player.world);
  return end ? end.seats.get(player) : seatOf(player);
}

export function isIn(player: Player) {
  const seat = standsFor(player);
  return !!seat && teamsOf(player.world).includes(seat.guild);
}

/** The pass brings him something: he can win points, or has won some. */
export function canUsePass(player: Player) {
  const { isJoin, stage = 0 } = infoOf(player);
  return (!!isJoin && stage <= stages.fight) || number(recordOf(player).score) > 0;
}

/** Refuses who comes at the wrong time. */
export function mustBeAt(player: Player, ...wanted: number[]) {
  const { isOpen, stage = 0 } = infoOf(player);
  if (!isOpen || (wanted.length && !wanted.includes(stage))) fail(refusals.closed);
}

/** The same, and who does not take part. */
export function mustBeIn(player: Player, ...wanted: number[]) {
  if (!infoOf(player).isJoin || !player.allinfo.gangdata.gang) fail(refusals.notIn);
  mustBeAt(player, ...wanted);
}

// Points

/** Neighbours fight when their matches come back, some of them less often, each with his own luck. */
function pointsOf(world: World, player: Player) {
  if (!neighbours(world).has(player.id)) return number(player.allinfo.cricketGamblingPlayerInfo?.score);
  const { from, to } = bets(world);
  if (!from || world.now() < from) return 0;
  const passed = doneBetween(world, from, to) * (to - from);
  const matches = 1 + Math.floor(passed / (rule('rest') * (1 + (player.id % 7) / 2)));
  return matches * (rule('least') + ((player.id * 37) % (rule('most') - rule('least'))));
}

function guildPoints(world: World, { id }: Guild) {
  const { won, lost, homes } = bets(world);
  const ofNeighbours = [...neighbours(world).values()].filter((each) => homes.get(each.id) === id);
  const points = sum(ofNeighbours.map((each) => pointsOf(world, each)));
  return Math.max(points + (won.get(id) ?? 0) - (lost.get(id) ?? 0), 0);
}

/** For him, and for his guild. */
export function score(player: Player, points: number) {
  const { allinfo, world } = player;
  const record = recordOf(player);
  record.score = long(number(record.score) + points);
  if (allinfo.gangdata.gang) add(bets(world).won, number(allinfo.gangdata.gang.id), points);
}

/** Both rankings, the best first, with the places of the player and of his guild. */
function standings(player: Player) {
  const { world, id } = player;
  const { homes } = bets(world);
  const members = [...world.players.values(), ...[...neighbours(world).values()].filter(({ id }) => homes.has(id))]
    .map((member) => ({ id: member.id, score: pointsOf(world, member) }))
    .filter(({ score }) => score)
    .sort((one, other) => other.score - one.score)
    .map(({ id, score }, i) => ({ id, rank: i + 1, score: long(score) }));
  const gangs = teamsOf(world)
    .map((guild) => ({ guild, score: guildPoints(world, guild) }))
    .filter(({ score }) => score)
    .sort((one, other) => other.score - one.score)
    .map(({ guild: { id, serverName, gang }, score }, i) => {
      const { name: gangName, flag } = gang;
      return { id, rank: i + 1, score: long(score), serverName, gangName, flag };
    });
  const guild = standsFor(player)?.guild.id;
  return {
    members,
    gangs,
    myRank: members.find((each) => each.id === id),
    myGangRank: gangs.find((each) => each.id === guild),
  };
}

/** People of other servers are known by their guild's. Somebody may have left his own since he has fought for it. */
function cardOf(player: Player) {
  const { world, role, allinfo } = player;
  const { gang } = allinfo.gangdata;
  const { serverName } = gang ? guildById(world, gang.id) : player;
  return { info: { ...role.base, skin: allinfo.skin, serverName }, serverName };
}

/** What clients show of the best. */
export function ranking(player: Player) {
  const { members, gangs, myRank, myGangRank } = standings(player);
  const { world } = player;
  const shown = (place: (typeof members)[number]) => {
    const one = world.players.get(place.id) ?? neighbours(world).get(place.id)!;
    return { ...place, ...cardOf(one) };
  };
  return { members: members.slice(0, 100).map(shown), gangs, myRank: myRank && shown(myRank), myGangRank };
}

// The player's record

/** Matches come back with time. */
function rest(player: Player) {
  const record = recordOf(player);
  const now = player.world.now();
  const most = rule('tokens');
  while ((record.matchTokenCount ?? 0) < most && number(record.matchTokenRestoreNextTimestamp) <= now) {
    record.matchTokenCount = (record.matchTokenCount ?? 0) + 1;
    const next = number(record.matchTokenRestoreNextTimestamp) + rule('rest');
    record.matchTokenRestoreNextTimestamp = record.matchTokenCount < most ? long(next) : undefined;
  }
}

/** Brings the record up to date and gives it. */
export function ownOf(player: Player): CricketGamblingPlayerInfoToClient {
  const record = recordOf(player);
  const { match } = careers(player);
  const { myRank, myGangRank } = standings(player);
  const seat = standsFor(player);
  return Object.assign(record, {
    gangId: seat && long(seat.guild.id),
    isLeader: seat?.duty === 'GT_Master',
    ...{
      personRank: myRank?.rank,
      personScore: myRank?.score,
      gangRank: myGangRank?.rank,
      gangScore: myGangRank?.score,
    },
    matchInfo: match?.left.map((foe) => ({
      info: cardOf(foe).info,
      cricketInfo: bestOf(foe),
      score: pointsOf(player.world, foe),
    })),
    cricketInfo: match?.crickets,
    ...{ gangNum: match?.all, surplusNum: match?.left.length },
    ...{ gangName: match?.guild.gang.name, flag: match?.guild.gang.flag, MatchServerName: match?.guild.serverName },
  });
}

export const tell = (player: Player) => push(player, { notifyCricketGamblingInfo: { playerInfo: ownOf(player) } });

/** The event has come to another stage, the same for all. */
export function followBets(world: World, run: number, from: number, to: number) {
  if (bets(world).run !== run) books(world).bets = anew(world, run);
  const now = bets(world);
  const isOver = to > 0 && world.now() >= to;
  const end = isOver ? (now.end ?? { seats: seatsNow(world), teams: teamsNow(world) }) : undefined;
  Object.assign(now, { from, to, homes: world.now() < from ? homesNow(world) : now.homes, end });
}

/** What that means for a player: a new run begins with the line-up, and with a pass that was paid for since the last one. */
export function enterStage(player: Player, stage: number) {
  const career = careers(player);
  const { run } = bets(player.world);
  // Whoever is in a match when the last stake falls keeps what he has won in it.
  if (stage > stages.fight && career.match?.won) finish(player, career.match);
  if (!stage || career.run !== run) {
    const { cricketArrayingList = {}, isPay } = recordOf(player);
    const task = Config.Data.CricketFightTask.map(({ id }) => ({ taskId: id }));
    player.allinfo.cricketGamblingPlayerInfo = {
      ...{ cricketArrayingList, task, matchTokenCount: rule('tokens') },
      isPay: stage ? isPay : undefined,
    };
  }
  if (stage !== stages.fight) career.match = undefined;
  career.run = run;
  return ownOf(player);
}

/**
 * Who joins a guild takes part at once, and so do all when it has grown large enough by him; until the matches begin it
 * is out again when it has become too small. A match was fought for the guild before.
 */
export function changedGuild(player: Player, left?: Guild) {
  const { world, allinfo } = player;
  const { from, staying } = bets(world);
  if (left && left.members.length === rule('members') && from && world.now() >= from) staying.add(left.id);
  const career = careers(player);
  if (career.match?.won) finish(player, career.match);
  career.match = undefined;
  const { gang } = allinfo.gangdata;
  for (const each of new Set([player, ...(gang ? guildById(world, gang.id).members : []), ...(left?.members ?? [])])) {
    const info = infoOf(each);
    const isJoin = isIn(each);
    if (!world.players.has(each.id) || !info.isOpen || !!info.isJoin === isJoin) continue;
    each.allinfo.cricketGamblingServerInfo = { ...info, isJoin };
    push(each, {
      notifyCricketGamblingInfo: { serverInfo: each.allinfo.cricketGamblingServerInfo, playerInfo: ownOf(each) },
    });
  }
}

/** Each second: matches come back, and clients hear of it. */
export function live(world: World) {
  for (const player of world.players.values()) {
    const next = number(player.allinfo.cricketGamblingPlayerInfo?.matchTokenRestoreNextTimestamp);
    if (!player.isInGame || !next || next > world.now() || infoOf(player).stage !== stages.fight) continue;
    rest(player);
    tell(player);
  }
}

// Matches

function begin(player: Player, guild: Guild, isChallenge: boolean) {
  const { cricketArrayingList } = recordOf(player);
  const crickets = lineup(lineupOf(player, cricketArrayingList));
  const left = some(
    player.world,
    guild.members.filter((foe) => foe.allinfo.userCricketInfo.length),
    foes,
  ).sort((one, other) => one.role.base.level - other.role.base.level);
  careers(player).match = { guild, all: left.length, left, crickets, strength: 0, isChallenge, won: 0 };
  Object.assign(recordOf(player), { matchRaiseLevel: 0 });
}

function mustBeReady(player: Player) {
  mustBeIn(player, stages.fight);
  if (careers(player).match) fail(refusals.begun);
  if (!lineupOf(player, recordOf(player).cricketArrayingList).length) fail(refusals.tooFew);
}

/** Against a guild that chance has chosen. */
export function match(player: Player) {
  mustBeReady(player);
  const record = recordOf(player);
  if (!record.matchTokenCount) fail(refusals.noTokens);
  const { serverName } = guildById(player.world, player.allinfo.gangdata.gang!.id);
  const others = teamsNow(player.world).filter((guild) => guild.serverName !== serverName);
  const [guild = fail('ErrParam')] = some(player.world, others, 1);
  record.matchTokenCount!--;
  record.matchTokenRestoreNextTimestamp ??= long(player.world.now() + rule('rest'));
  begin(player, guild, false);
}

/** Against the guild whose victory stands in a report. */
export function challenge(player: Player, battleIndexId = '') {
  mustBeReady(player);
  const report = bets(player.world).reports.find((each) => each.battleIndexId === battleIndexId) ?? fail('ErrParam');
  if (report.isBattle || number(report.atkGangId) === number(player.allinfo.gangdata.gang?.id)) fail('ErrParam');
  if (!count(player, challengeToken)) fail('ErrItemLack');
  report.isBattle = true;
  begin(player, guildById(player.world, report.atkGangId), true);
}

const matchOf = (player: Player) => careers(player).match ?? fail(refusals.over);

/** Grass makes the crickets stronger until the match is over. */
export function raise(player: Player, ability: number, grass: number) {
  const current = matchOf(player);
  if (recordOf(player).matchRaiseLevel) fail('ErrParam');
  current.strength = ability;
  for (const cricket of current.crickets)
    for (const name of ['endurance', 'momentum', 'atk', 'horn'] as const) {
      cricket[`${name}Init`] = Math.round(cricket[`${name}Init`] * (1 + ability / 10_000));
      cricket[name] = cricket[`${name}Init`];
    }
  recordOf(player).matchRaiseLevel = grass;
}

interface Bout {
  report: GamerCricketBattleReportDTO;
  score: number;
  /** The match is over; this is what it has brought. */
  end?: { killNum: number; winScore: number };
}

/** One of the others comes out; wounds stay until each third victory in a row heals some. */
export function fight(player: Player, foe: number): Bout {
  const current = matchOf(player);
  const record = recordOf(player);
  if (!record.matchRaiseLevel) fail('ErrParam');
  const rival = current.left.find(({ id }) => id === foe) ?? fail(refusals.over);
  const report = cricketBattle(player.world, current.crickets, lineup(bestOf(rival)));
  for (const task of record.task ?? []) task.progress = (task.progress ?? 0) + 1;
  const gain = report.atkIsWin ? Math.round(rule('most') / current.all) : 0;
  if (report.atkIsWin) {
    current.left = current.left.filter((each) => each !== rival);
    current.won++;
    record.winPersonalNum = (record.winPersonalNum ?? 0) + 1;
    record.maxWinPersonalNum = Math.max(record.maxWinPersonalNum ?? 0, record.winPersonalNum);
    if (record.winPersonalNum % rule('streak') === 0) heal(current.crickets);
  } else record.winPersonalNum = 0;
  score(player, gain);
  const [atkInfo, defInfo] = [player, rival].map((each) => cardOf(each).info);
  const { atkIsWin } = report;
  const { log } = careers(player);
  log.unshift({
    atkInfo,
    defInfo,
    atkIsWin,
    defIsWin: !atkIsWin,
    atkScore: gain,
    fightTime: long(player.world.now()),
  });
  log.length = Math.min(log.length, kept);
  return { report, score: gain, end: report.atkIsWin && current.left.length ? undefined : finish(player, current) };
}

function heal(crickets: readonly Cricket[]) {
  for (const cricket of crickets) {
    const more = (cricket.enduranceInit * rule('healing')) / 10_000;
    cricket.endurance = Math.min(cricket.enduranceInit, Math.round(cricket.endurance + more));
  }
}

/** Whoever has fought goes home with something. */
function finish(player: Player, { all, won, guild, isChallenge }: Match) {
  const record = recordOf(player);
  const earned = Math.round(rule('most') / all) * won;
  const winScore = Math.max(earned, rule('least'));
  score(player, winScore - earned);
  add(bets(player.world).lost, guild.id, winScore);
  if (won) record.winPoint = (record.winPoint ?? 0) + rule(isChallenge ? 'challenge' : 'match');
  if (won) report(player, guild, won);
  careers(player).match = undefined;
  record.matchRaiseLevel = 0;
  return { killNum: won, winScore };
}

// Reports

function report(player: Player, guild: Guild, winNum: number, time = player.world.now()) {
  const book = bets(player.world);
  const { gang } = player.allinfo.gangdata;
  // Nobody else's guild has won.
  if (!gang) return;
  book.reports.unshift({
    atkInfo: cardOf(player).info,
    createTime: long(time),
    winNum,
    ...{ atkGangName: gang.name, atkGangId: gang.id, defGangName: guild.gang.name, defGangId: long(guild.id) },
    battleIndexId: `${time}-${player.id}`,
    isBattle: false,
  });
  book.reports.length = Math.min(book.reports.length, kept);
}

/** Victories of all guilds, or those in which the player's own has fought. */
export function reports(player: Player, isOwn: boolean) {
  const { world, allinfo } = player;
  const book = bets(world);
  const now = Math.min(world.now(), book.to);
  const teams = teamsOf(world);
  const isOf = ({ id }: Guild, { allinfo }: Player) => id === number(allinfo.gangdata.gang?.id);
  const fighters = [...neighbours(world).values()].filter((each) => teams.some((guild) => isOf(guild, each)));
  let time = Math.max(book.told || book.from, now - kept * pace);
  for (time += pace; book.from && time <= now; time += pace) {
    const [attacker] = some(world, fighters, 1);
    const others = teams.filter((guild) => !isOf(guild, attacker));
    report(attacker, some(world, others, 1)[0], 1 + Math.floor(world.random() * foes), time);
    book.told = time;
  }
  const own = number(allinfo.gangdata.gang?.id);
  const shown = book.reports.filter(
    ({ atkGangId, defGangId }) => !isOwn || [atkGangId, defGangId].map(number).includes(own),
  );
  // When the fights are over nobody can be challenged any more.
  return book.end ? shown.map((each) => ({ ...each, isBattle: true })) : shown;
}
