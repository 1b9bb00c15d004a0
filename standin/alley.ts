/**
 * The bronze-men alley: who is in which team, and how far everybody has come. `infoOf(player)` is his record as his client
 * knows it; who changes it without being asked for it calls `tell(player)`.
 */
import type { BaseRoleDTO, TongRenXiangBattleDTO, TongRenXiangPlayerInfo } from '../src/proto/server';
import { Config, fail, forget, long, number, type Player, push, store, sum, type World } from './game';
import { doneBetween, neighbours } from './neighbours';

const refusals = { inTeam: 866, noTeam: 867, noSuchTeam: 868, isFull: 869, notLeader: 870, isClosed: 875 };
export const teamSize = 4;
const firstLevel = 100_001;
const staminaCap = 1;
const helps = 5;

interface Run {
  /** Of the event; each begins with new teams. */
  run: number;
  stage: number;
  /** When each stage ends. */
  ends: readonly number[];
  teams: Map<number, Team>;
  records: Map<Player, TongRenXiangPlayerInfo>;
  /** Those of the last run: a locked box that somebody carries waits for its key. */
  past: ReadonlyMap<Player, TongRenXiangPlayerInfo>;
  /** Who had which place when the stage began, the best first. */
  before: readonly Player[];
  tokens: Map<Player, number>;
  /** How far the fights were when somebody joined a team that had begun without him. */
  since: Map<Player, number>;
}

const runs = store(
  (_: World): Run => ({
    run: -1,
    stage: 0,
    ends: [],
    teams: new Map(),
    records: new Map(),
    past: new Map(),
    before: [],
    tokens: new Map(),
    since: new Map(),
  }),
);

function alley(world: World) {
  const now = runs(world);
  if (now.run < 0) begin(now, world, 0);
  return now;
}

function begin(now: Run, world: World, run: number) {
  const { records: past } = now;
  Object.assign(now, { run, past, teams: new Map(), records: new Map(), before: [] });
  Object.assign(now, { tokens: new Map(), since: new Map() });
  gather(world);
}

/** The event goes on, or begins anew. */
export function followAlley(world: World, { run, stage, ends }: Pick<Run, 'run' | 'stage' | 'ends'>) {
  const now = alley(world);
  const isNew = now.stage !== stage;
  Object.assign(now, { stage, ends });
  if (now.run !== run) begin(now, world, run);
  if (isNew) now.before = ranking(world).map(({ each }) => each);
  // Who is not in a team when the prizes are out has no part in them.
  if (stage > fights.at(-1)!) for (const { applicants } of now.teams.values()) applicants.length = 0;
}

/** What belongs to him in this run; for how it is sent there is `infoOf`. */
export function recordOf(player: Player): TongRenXiangPlayerInfo {
  const { records, past } = alley(player.world);
  if (!records.has(player))
    records.set(player, {
      gid: player.id,
      teamId: 0,
      power: Config.getBronzeMenConst(staminaCap)!.value,
      maxConfigId: firstLevel,
      realmId: realmOf(player),
      helpNum: helps,
      bossInfo: [],
      boxInfo: past.get(player)?.boxInfo ?? [],
      attributeInfo: [],
      recordList: [],
      personScore: 0,
    });
  return records.get(player)!;
}

/** Whom he meets is as strong as his realm asks for. */
function realmOf({ role }: Player) {
  const realms = [...new Set(Config.Data.BronzeMenEvent.map(({ realmId }) => realmId))];
  return realms.findLast((id) => id <= role.base.realmId!) ?? realms[0];
}

/** Strength for steps: spent, or won back by resting and by items. A point comes back every so many seconds. */
const rest = 300;
export function restore(player: Player, change: number) {
  const record = recordOf(player);
  record.power = record.power! + change;
  const isWhole = record.power >= Config.getBronzeMenConst(staminaCap)!.value;
  const next = number(record.powerRecoverTime);
  const now = player.world.now();
  record.powerRecoverTime = long(isWhole ? 0 : next > now ? next : (next || now) + rest);
}

/** The record with his places of this moment. */
export function infoOf(player: Player) {
  const record = recordOf(player);
  const team = teamOf(player);
  record.personRank = record.personScore ? placeOf(ranking(player.world), player) : 0;
  record.teamRank = team?.score ? placeOf(teamRanking(player.world), team) : 0;
  record.teamScore = team?.score;
  record.teamName = team?.name;
  player.allinfo.tongRenXiangPlayerInfo = record;
  player.allinfo.tongRenXiangTeamInfo = { helpList: team?.marks ?? [] };
  return record;
}

export const tell = (player: Player) => push(player, { tongRenXiangPlayerInfoNotify: { playerInfo: infoOf(player) } });

/** Refuses what the stage at hand does not allow; the fights are in 3, 5 and 7. */
export function mustBeStage({ world }: Player, ...stages: readonly number[]) {
  if (!stages.includes(stageOf(world))) fail(refusals.isClosed);
}
export const stageOf = (world: World) => alley(world).stage;
export const fights: readonly number[] = [3, 5, 7];

/** A member as the others see him, with his own tokens. */
export function memberOf(player: Player): BaseRoleDTO {
  const { role, allinfo, main, serverName } = player;
  return { ...role.base, skin: allinfo.skin, serverId: main.lsid, serverName, num: tokensOf(player) };
}

/** Won in this run from the bronze men and from other teams, or lost to them. */
export const tokensOf = (player: Player) =>
  neighbours(player.world).has(player.id)
    ? Math.floor(scoreOf(player) / 200)
    : (alley(player.world).tokens.get(player) ?? 0);

export function countTokens(player: Player, more: number) {
  alley(player.world).tokens.set(player, Math.max(0, tokensOf(player) + more));
}

export class Team {
  readonly members: Player[] = [];
  readonly applicants: Player[] = [];
  /** Somebody has applied since the leader has looked at the list. */
  isAsked = false;
  /** Opponents for whom somebody wants help, or whose reward waits. */
  marks: TongRenXiangBattleDTO[] = [];

  constructor(
    readonly leader: Player,
    readonly name: string,
  ) {
    this.seat(leader);
    teams(leader.world).set(this.id, this);
  }

  /** A team goes by the number of its leader. */
  get id() {
    return this.leader.id;
  }
  get score() {
    return this.members.reduce((sum, member) => sum + scoreOf(member), 0);
  }
  get tokens() {
    return this.members.reduce((sum, member) => sum + tokensOf(member), 0);
  }
  /** Nobody who plays leads it: it goes its own way. */
  get isMinded() {
    return neighbours(this.leader.world).has(this.id);
  }

  seat(player: Player) {
    if (teamOf(player)) fail(refusals.inTeam);
    if (this.members.length >= teamSize) fail(refusals.isFull);
    this.members.push(player);
    recordOf(player).teamId = this.id;
  }

  /** He and all others hear of it. */
  join(player: Player) {
    this.seat(player);
    alley(player.world).since.set(player, wayOf(player.world));
    for (const { applicants } of teams(player.world).values()) forget(applicants, player);
    this.tell();
    // His record shows the points of the team.
    tell(player);
  }

  leave(player: Player) {
    this.release(player);
    this.tell();
  }

  disband() {
    for (const member of [...this.members]) this.release(member);
    teams(this.leader.world).delete(this.id);
  }

  private release(player: Player) {
    forget(this.members, player);
    this.marks = this.marks.filter(({ baseRole }) => baseRole!.id !== player.id);
    recordOf(player).teamId = 0;
    infoOf(player);
    push(player, { tongRenXiangNotifyTeam: {} });
  }

  tell() {
    for (const member of this.members)
      push(member, { tongRenXiangNotifyTeam: { teamId: this.id, teamInfo: this.infoFor(member) } });
  }

  /** One opponent at a time for everybody: a new mark takes the place of the old one. */
  mark(player: Player, foe: TongRenXiangBattleDTO) {
    this.marks = this.marks.filter(({ baseRole }) => baseRole!.id !== player.id);
    this.marks.push({ ...foe, baseRole: memberOf(player), teamId: this.id, helpInfo: [] });
    this.tellMarks();
  }

  /** For all members, whenever `marks` has changed. */
  tellMarks() {
    for (const member of this.members) {
      member.allinfo.tongRenXiangTeamInfo = { helpList: this.marks };
      push(member, { tongRenXiangNotifyMark: { marks: this.marks } });
    }
  }

  infoFor(player: Player) {
    const { id: teamId, name: teamName, leader, members, applicants } = this;
    const power = long(members.reduce((sum, { role }) => sum + number(role.base.power), 0));
    const isApply = applicants.includes(player);
    return { teamId, teamName, role: memberOf(leader), roles: members.map(memberOf), power, isApply };
  }
}

export const teams = (world: World) => alley(world).teams;
export const teamById = (world: World, id?: number) => teams(world).get(id!) ?? fail(refusals.noSuchTeam);
export const teamOf = (player: Player) => teams(player.world).get(recordOf(player).teamId!);
export const mustHaveTeam = (player: Player) => teamOf(player) ?? fail(refusals.noTeam);
export function mustLead(player: Player) {
  const team = mustHaveTeam(player);
  return team.leader === player ? team : fail(refusals.notLeader);
}

const names = [
  ...['叩铜会', '三更锤', '破门人', '不响钟', '听铜斋', '铁骨社', '半炉火', '夜行灯', '金刚怒'],
  ...['一巷风', '拆铜匠', '空拳社', '无名队', '醉打金身', '踏月来'],
];

/** Neighbours find each other: some teams are full, others have room. */
function gather(world: World) {
  const people = [...neighbours(world).values()];
  for (const [i, name] of names.entries()) {
    const team = new Team(people[i], name);
    for (let place = 1; place < teamSize - (i % 3); place++) team.seat(people[i + place * names.length]);
  }
}

/** How much of all fights is over, from 0 to 1. */
function wayOf(world: World) {
  const { ends } = alley(world);
  return sum(fights.map((stage) => doneBetween(world, ends[stage - 1], ends[stage]))) / fights.length;
}

/** Those whom nobody plays get on while there are fights, from when they are in a team. */
function scoreOf(player: Player) {
  const { world, id } = player;
  if (!neighbours(world).has(id)) return recordOf(player).personScore!;
  if (!teamOf(player)) return 0;
  const way = wayOf(world) - (alley(world).since.get(player) ?? 0);
  const strength = 1 - (id % 1000) / 200;
  return 10 * Math.round(way * strength * (700 + ((id * 37) % 300)));
}

const byScore = <T>(all: readonly T[], score: (each: T) => number) =>
  all
    .map((each) => ({ each, score: score(each) }))
    .filter((row) => row.score)
    .sort((a, b) => b.score - a.score);

export const teamRanking = (world: World) => byScore([...teams(world).values()], ({ score }) => score);
export const ranking = (world: World) =>
  byScore(
    [...teams(world).values()].flatMap(({ members }) => members),
    scoreOf,
  );

/** Above 0 for who has risen since the stage began, below for who has fallen. */
export function changeOf(player: Player, place: number) {
  const before = alley(player.world).before.indexOf(player) + 1;
  return before && Math.sign(before - place);
}

export const placeOf = <T>(rows: readonly { each: T }[], one: T) => rows.findIndex(({ each }) => each === one) + 1;
