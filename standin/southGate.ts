/** The tournament of crickets at the South Gate: six groups of keepers, who fight for points. */
import type {
  CricketSouthGateFightRecordDTO,
  CricketSouthGateMatchInfoToClient,
  CricketUserSouthGateInfoToClient,
} from '../src/proto/server';
import { challengers } from './challengers';
import { contender, residents, some } from './contenders';
import { cricketBattle, lineup } from './cricketBattle';
import { bestOf, lineupOf, strengthOf } from './cricketLineup';
import { Config, type Items, long, number, type Player, push, store, type World } from './game';
import { leftBehind, reward, sendOn } from './handlers/mail';
import { doneBetween, neighbours } from './neighbours';

export const season = 3;
const groups = 6;
/** So many points lie between two neighbours. */
const step = 8;
const kept = 20;

const rules = { fights: 1, refreshes: 2, defeat: 3, defence: 4, moving: 5, offers: 7, peace: 8, grades: 8 } as const;
export const rule = (name: keyof typeof rules, more = 0) => Config.getSouthGateConst(rules[name] + more)!.value;

/** `before`: the points of yesterday. */
interface Keeper {
  id: number;
  group: number;
  /** What a neighbour wins in a season by fights that nobody sees. */
  quiet: number;
  score: number;
  before: number;
}

/** Everybody in this world who keeps crickets. */
const keepers = store((world: World) => {
  const all = residents(world).filter(({ id }) => neighbours(world).get(id)?.allinfo.userCricketInfo.length);
  const size = Math.ceil(all.length / groups);
  return new Map(
    all.map(({ id }, i): [number, Keeper] => {
      const quiet = step * (size - 1 - (i % size));
      return [id, { id, group: groups - Math.floor(i / size), quiet, score: 0, before: 0 }];
    }),
  );
});

interface Career {
  stage: number;
  /** Whom the player may challenge, the weakest first. */
  offers: number[];
  log: CricketSouthGateFightRecordDTO[];
  /** Fights that he has paid for and not fought yet: they wait for the next day, and for the next season. */
  bought: number;
  /** The group of the next season: until then everybody sees how this one has ended. */
  next?: number;
}
export const careers = store((): Career => ({ stage: 0, offers: [], log: [], bought: 0 }));

const cricketsOf = (world: World, id: number) => {
  const player = world.players.get(id);
  const chosen = player ? lineupOf(player, player.allinfo.cricketArrayingList) : [];
  return chosen.length ? chosen : bestOf(player ?? neighbours(world).get(id)!);
};

/** Newcomers begin in the highest group whose crickets are no stronger than theirs, taken together. */
function keeperOf({ world, id }: Player) {
  const known = keepers(world).get(id);
  if (known) return known;
  const strength = (keeper: number) => strengthOf(cricketsOf(world, keeper));
  const isEqual = (group: number) => {
    const others = standings(world, group);
    return strength(id) * others.length >= others.reduce((sum, each) => sum + strength(each.id), 0);
  };
  const group = [6, 5, 4, 3, 2].find(isEqual) ?? 1;
  const keeper = { id, group, quiet: 0, score: 0, before: 0 };
  keepers(world).set(id, keeper);
  return keeper;
}

/** Somebody comes for the others, too, all through the season; some hold out more often. */
function pointsOf(world: World, { id, score, quiet }: Keeper) {
  const { from, to, done } = seasons(world);
  if (world.players.has(id)) return score;
  const passed = done ?? doneBetween(world, from, to);
  const visits = (passed * (to - from)) / rule('peace');
  return score + Math.floor(quiet * passed) + Math.floor((visits * (1 + (id % 3))) / 3) * rule('defence');
}

/** A group, the best first. */
const standings = (world: World, group: number) =>
  [...keepers(world).values()]
    .filter((each) => each.group === group)
    .map((each) => ({ id: each.id, score: pointsOf(world, each), before: each.before }))
    .map(({ id, score, before }) => ({ id, score, status: Math.sign(score - before) }))
    .sort((one, other) => other.score - one.score);

export function ranking(player: Player, group = keeperOf(player).group) {
  const order = standings(player.world, group);
  const own = order.findIndex(({ id }) => id === player.id);
  const groupMembers = order.map(({ id, score, status }, i) => {
    const { info, serverName } = contender(player.world, id);
    return { id, rank: i + 1, score: long(score), status, info, serverName };
  });
  return { groupMembers, myRank: own + 1, myScore: own < 0 ? undefined : long(order[own].score) };
}

const infoOf = (world: World, id: number) => {
  const { info, serverName } = contender(world, id);
  return { ...info, serverName };
};

/** One opponent of each grade. */
export function offer(player: Player) {
  const { world, id } = player;
  const others = standings(world, keeperOf(player).group)
    .filter((each) => each.id !== id)
    .map((each) => each.id)
    .sort((one, other) => strengthOf(cricketsOf(world, one)) - strengthOf(cricketsOf(world, other)));
  const count = rule('offers');
  const bound = (i: number) => Math.floor((i * others.length) / count);
  careers(player).offers = Array.from({ length: count }, (_, i) =>
    some(world, others.slice(bound(i), bound(i + 1)), 1),
  ).flat();
}

/** How the player stands, and whom he may challenge. */
function matchInfo(player: Player): CricketSouthGateMatchInfoToClient {
  const { world } = player;
  const { group, score } = keeperOf(player);
  const order = standings(world, group);
  if (!careers(player).offers.length) offer(player);
  return {
    myRank: order.findIndex(({ id }) => id === player.id) + 1,
    myScore: score,
    matchRankInfo: order.slice(0, 3).map(({ id, score }, i) => ({ info: infoOf(world, id), score, rank: i + 1 })),
    matchUserInfo: careers(player).offers.map((id, i) => ({
      info: infoOf(world, id),
      cricketInfo: cricketsOf(world, id),
      grade: i + 1,
      currentGroup: group,
    })),
  };
}

/** What the client shows of it. */
export function recordsOf(player: Player) {
  const { allinfo } = player;
  const { isJoin } = allinfo.cricketServerSouthGateInfo ?? {};
  Object.assign(ownOf(player), { isJoin, currentGroup: keeperOf(player).group });
  allinfo.cricketSouthGateMatchInfo = isJoin ? matchInfo(player) : {};
  const { cricketUserSouthGateInfo, cricketSouthGateMatchInfo } = allinfo;
  return { cricketUserSouthGateInfo, cricketSouthGateMatchInfo };
}

export function ownOf(player: Player): CricketUserSouthGateInfoToClient {
  const { allinfo } = player;
  allinfo.cricketUserSouthGateInfo ??= {
    ...dayOf(player),
    weeklyTask: tasksOf(1),
  };
  return allinfo.cricketUserSouthGateInfo;
}

const tasksOf = (dateType: number) =>
  Config.Data.SouthGateTask.filter((task) => (task.dateType ?? 0) === dateType).map(({ id }) => ({ taskId: id }));

function fightsNow(player: Player) {
  const { stage, bought } = careers(player);
  return stage === season ? rule('fights') + bought : 0;
}

/** What each day brings; fights only in season, else they would call everybody to a gate where nobody fights. */
export const dayOf = (player: Player) => ({
  dailyTask: tasksOf(0),
  fightTime: fightsNow(player),
  refreshTime: rule('refreshes'),
});

type Tasks = CricketUserSouthGateInfoToClient['dailyTask'];

/** For `sendOn`, before tasks begin anew: what the finished ones bring that he has not taken. */
export function leftOf(tasks: Tasks = []): Items {
  const rowOf = ({ taskId }: { taskId?: number }) => Config.getSouthGateTask(taskId!)!;
  const due = tasks.filter((task) => !task.drawed && (task.progress ?? 0) >= rowOf(task).needNum);
  for (const task of due) task.drawed = true;
  return due.flatMap((task) => rowOf(task).award as Items);
}

/** The player has done what tasks of this type ask for. */
export function advance(player: Player, type: number) {
  const { dailyTask = [], weeklyTask = [] } = ownOf(player);
  for (const task of [...dailyTask, ...weeklyTask])
    if (Config.getSouthGateTask(task.taskId!)!.type === type) task.progress = (task.progress ?? 0) + 1;
}

/** Lets the crickets of two keepers fight, writes down how it went, and gives both their points. */
export function fight(world: World, attacker: number, defender: number, prize: number, time = world.now()) {
  const [left, right] = [attacker, defender].map((id) => lineup(cricketsOf(world, id)));
  const report = cricketBattle(world, left, right);
  const atkIsWin = !!report.atkIsWin;
  const [atkScore, defScore] = atkIsWin ? [prize, 0] : [rule('defeat'), rule('defence')];
  keepers(world).get(attacker)!.score += atkScore;
  keepers(world).get(defender)!.score += defScore;
  const record = {
    atkInfo: infoOf(world, attacker),
    defInfo: infoOf(world, defender),
    ...{ atkIsWin, defIsWin: !atkIsWin, atkScore, defScore, fightTime: long(time) },
  };
  for (const id of [attacker, defender]) {
    const either = world.players.get(id);
    if (either) careers(either).log = [record, ...careers(either).log].slice(0, kept);
  }
  const challenged = world.players.get(defender);
  if (challenged) {
    const { cricketServerSouthGateInfo } = challenged.allinfo;
    const { cricketSouthGateMatchInfo } = recordsOf(challenged);
    push(challenged, { cricketSouthGateNotifyServerInfo: { cricketServerSouthGateInfo, cricketSouthGateMatchInfo } });
  }
  return { report, atkIsWin, score: atkScore };
}

/** Until the season ends they come for whoever has fought in it. */
export const meet = challengers(
  () => rule('peace'),
  (player, time) => {
    const { world, id, allinfo } = player;
    const { stage, stageEndTime } = allinfo.cricketServerSouthGateInfo ?? {};
    const { score = 0, group } = keepers(world).get(id) ?? {};
    if (stage !== season || time > number(stageEndTime) || !score) return;
    const rivals = standings(world, group!).filter((each) => !world.players.has(each.id));
    for (const rival of some(world, rivals, 1)) fight(world, rival.id, id, rule('grades', 1), time);
  },
);

const placeOf = (player: Player) => {
  const { group } = keeperOf(player);
  return standings(player.world, group).findIndex(({ id }) => id === player.id) + 1;
};

/** At the end of a day by place, at the end of the season by group; nothing for those who never fought. */
function pay(player: Player, dateType: 0 | 1, place = placeOf(player)) {
  const { group, score } = keeperOf(player);
  if (!score) return;
  const rows = Config.Data.SouthGate.filter((row) => (row.dateType ?? 0) === dateType && row.type === group);
  const type = dateType ? 'MT_CRICKET_SOUTH_GATE_WEEKLY_AWARD' : 'MT_CRICKET_SOUTH_GATE_DAILY_AWARD';
  reward(
    player,
    type,
    place,
    rows.map(({ Rank: rank, rewards }) => ({ rank, rewards })),
  );
}

/** The night pays, and the next day's rises and falls are counted from here. */
export function endDay(player: Player) {
  const keeper = keeperOf(player);
  pay(player, 0);
  keeper.before = keeper.score;
}

/** Whoever keeps crickets when a season begins takes part in it. */
export function isAdmitted({ allinfo }: Player, stage: number) {
  const { stage: before = 0, isJoin } = allinfo.cricketServerSouthGateInfo ?? {};
  return before && stage >= before ? isJoin : allinfo.userCricketInfo.length > 0;
}

interface Season {
  stage: number;
  /** In seconds since 1970. */
  from: number;
  to: number;
  /** How much of it has passed, once it is over; nothing before it begins. */
  done?: number;
  /** How it has ended, by keeper: reckoned for all before anybody begins anew. */
  ends: Map<number, { place: number; last: number }>;
}
const seasons = store((_: World): Season => ({ stage: 0, from: 0, to: 0, done: 0, ends: new Map() }));

/** The tournament has come to another stage, the same for all. */
export function followSeason(world: World, stage: number, ends: readonly number[]) {
  const now = seasons(world);
  if (stage === season) Object.assign(now, { from: ends[season - 1], to: ends[season], done: undefined });
  else if (now.stage === season) {
    now.done = doneBetween(world, now.from, now.to);
    for (let group = 1; group <= groups; group++) {
      const order = standings(world, group);
      for (const [i, { id }] of order.entries()) now.ends.set(id, { place: i + 1, last: order.length });
    }
  }
  if (stage < season) now.done = 0;
  // Players begin anew when they hear of it.
  if (stage < now.stage)
    for (const keeper of keepers(world).values()) if (neighbours(world).has(keeper.id)) keeper.score = 0;
  now.stage = stage;
}

/** What that means for a player: he is paid, and begins anew in the group that he has earned. */
export function enterStage(player: Player, stage: number) {
  const career = careers(player);
  const keeper = keeperOf(player);
  if (career.stage === season && (stage > season || !stage)) {
    const { place, last } = seasons(player.world).ends.get(player.id)!;
    pay(player, 1, place);
    const change = Number(place <= rule('moving')) - Number(place > last - rule('moving'));
    career.next = Math.min(Math.max(keeper.group + change, 1), groups);
  }
  const { stage: before } = career;
  if (stage !== before) {
    Object.assign(career, { stage, offers: [] });
    ownOf(player).fightTime = fightsNow(player);
  }
  if (stage < before) {
    Object.assign(keeper, { score: 0, before: 0, group: career.next ?? keeper.group });
    career.next = undefined;
    const { dailyTask, weeklyTask } = ownOf(player);
    sendOn(player, leftBehind, () => leftOf([...(dailyTask ?? []), ...(weeklyTask ?? [])]));
    // What was done in the last season calls nobody to a gate that is closed.
    Object.assign(ownOf(player), dayOf(player), { weeklyTask: tasksOf(1) });
  }
  const { cricketUserSouthGateInfo, cricketSouthGateMatchInfo } = recordsOf(player);
  push(player, { cricketSouthGateNotifyUserInfo: { cricketUserSouthGateInfo } });
  return cricketSouthGateMatchInfo;
}

/** The points of a player, for developers. */
export function setScore(player: Player, score: number) {
  keeperOf(player).score = score;
}

export function setGroup(player: Player, group: number) {
  keeperOf(player).group = group;
  Object.assign(careers(player), { offers: [], next: undefined });
}
