/**
 * The guilds of this world. Most members are neighbours, whom nobody plays; players join them, or found their own:
 * `guildOf(player).tell({ notifyGangRename: { name } })` reaches all members.
 */

import type { GangFlagRow } from '../src/config';
import type {
  GangBargainRecord,
  GangBossDTO,
  GangDayDTO,
  GangDTO,
  GangDutyType,
  GangNewsDTO,
  GangRoleInfo,
  S2C,
} from '../src/proto/server';
import { Config, fail, forget, type Items, long, merge, number, type Player, push, store, type World } from './game';
import { beginDay } from './guildDay';
import { huntOf } from './hunts';
import { neighbours } from './neighbours';

const notInGuild = 6018;
const noSuchGuild = 6013;
const noRight = 6019;
export const isFull = 6020;

/** Items that count for the guild, too. */
const earnings = { devotion: 4010280, work: 4010290, experience: 4010300 };

export const leaders: readonly GangDutyType[] = ['GT_Master', 'GT_Assistant'];

const claims = [
  '百炼成钢，生死同炉',
  '有酒同饮，有敌同挡',
  '刀不离手，人不离心',
  '炉火不熄，来者皆客',
  '闻鸡起舞，日落方休',
];

/** What is written in the guild's news, by the row of `GangDynamics`. */
const news = { founded: 1, joined: 2, left: 3, expelled: 4, appointed: 5, handedOver: 6, level: 7, flag: 8, name: 9 };

/** So many places are left for those who play. */
const room = 3;

export class Guild {
  readonly members: Player[] = [];
  readonly applicants: Player[] = [];
  readonly news: GangNewsDTO[] = [];
  /** Of today: the secret shop, the hunt, who has haggled. */
  readonly day: GangDayDTO;
  readonly boss: GangBossDTO = {};
  readonly records: GangBargainRecord[] = [];

  constructor(
    private readonly world: World,
    readonly gang: GangDTO,
    /** Where it was founded. */
    readonly serverName: string,
  ) {
    this.day = beginDay(world);
  }

  get id() {
    return number(this.gang.id);
  }

  /** Rows of `GangLevel` say how many fit in, and how many there are of each duty. */
  get level() {
    return Config.getGangLevel(this.gang.level!)!;
  }

  /** In the form in which the members' list is sent. */
  get roles(): GangRoleInfo[] {
    return this.members.map((player) => ({ ganginfo: player.allinfo.gangdata.role, data: personOf(player) }));
  }

  /** For how many whom nobody plays there is room; the last places are for friends, unless their leader chooses himself. */
  get spare() {
    return this.level.maxMember - this.members.length - (this.gang.autoJoin ? room : 0);
  }

  get isFull() {
    return this.members.length >= this.level.maxMember;
  }

  /** Nobody who plays leads it: it goes its own way. */
  get isMinded() {
    return neighbours(this.world).has(this.gang.masterid!);
  }

  /** Somebody wants to be taken in; those who decide hear of it. */
  knock(player: Player) {
    this.applicants.push(player);
    this.showApplicants();
  }

  /** For all who may decide, so that none of them answers somebody who has gone. */
  showApplicants() {
    for (const member of this.members)
      if (leaders.includes(member.allinfo.gangdata.role!.type!))
        push(member, { gangAskList: { list: this.applicants.map(personOf) } });
  }

  /** Takes somebody in who has asked, or who founds it. */
  join(player: Player, type: GangDutyType = 'GT_None') {
    if (this.isFull) fail(isFull);
    for (const guild of guilds(this.world).values()) if (forget(guild.applicants, player)) guild.showApplicants();
    this.seat(player, type);
    this.count();
    this.world.changedGuild(player);
  }

  /** All members share the records of the guild, so that each change is everybody's. */
  seat(player: Player, type: GangDutyType) {
    const { gang, day, boss, records, world } = this;
    const { gangdata } = player.allinfo;
    huntOf(this, world);
    this.members.push(player);
    gangdata.role = { id: player.id, gangid: gang.id, type, devote: 0, devoteSum: 0, joinTime: long(world.now()) };
    Object.assign(gangdata, { gang, day, boss, records, info: { ...gangdata.info, bossInfo: {} } });
  }

  /** Gives a duty. There is one master: who was it before is a member like others. */
  appoint(player: Player, type: GangDutyType) {
    const { gang, members } = this;
    if (type === 'GT_Master') {
      const before = members.find(({ id }) => id === gang.masterid)?.allinfo.gangdata.role;
      if (before) before.type = 'GT_None';
      // How to reach him is his own matter.
      Object.assign(gang, { masterid: player.id, masterName: player.role.base.name, masterWx: '' });
      this.tell({ notifyGangWeixin: { weixin: '' } });
    }
    player.allinfo.gangdata.role!.type = type;
  }

  /** When the master goes, the next one leads. */
  leave(player: Player) {
    forget(this.members, player);
    if (player.id === this.gang.masterid && this.members.length) this.appoint(this.members[0], 'GT_Master');
    this.release(player);
    this.count();
    if (!this.members.length) guilds(this.world).delete(this.id);
  }

  /** There is no guild any more. */
  disband() {
    for (const player of this.members.splice(0)) this.release(player);
    guilds(this.world).delete(this.id);
  }

  private release(player: Player) {
    const { info, records = [] } = player.allinfo.gangdata;
    player.allinfo.gangdata = { info, records: [...records] };
    player.allinfo.lastQuitGangTime = long(this.world.now());
    this.world.changedGuild(player, this);
  }

  /** Now: members grow, each for himself. What they know of it themselves is as old as their last look. */
  get power() {
    return long(this.members.reduce((sum, { role }) => sum + number(role.base.power), 0));
  }

  count() {
    const { gang, members } = this;
    gang.members = members.length;
    gang.power = this.power;
    this.tell({ notifyGang: { type: 'GN_News', rolenum: members.length }, notifyGangPower: { power: gang.power } });
  }

  /** What a member earns for his guild is everybody's. */
  earn(player: Player, items: Items) {
    const { day } = this;
    const role = player.allinfo.gangdata.role!;
    const earned = new Map(merge(items).map(([id, count]) => [id, count]));
    const devotion = earned.get(earnings.devotion) ?? 0;
    role.devote = (role.devote ?? 0) + devotion;
    role.devoteSum = (role.devoteSum ?? 0) + devotion;
    const work = earned.get(earnings.work) ?? 0;
    day.activeCoin = (day.activeCoin ?? 0) + work;
    if (work) this.tell({ notifyGangActiveCoin: { activeCoin: day.activeCoin } });
    const experience = earned.get(earnings.experience) ?? 0;
    if (experience) this.grow(experience);
  }

  private grow(experience: number) {
    const { gang } = this;
    let exp = number(gang.exp) + experience;
    for (let { levelUpNeedExp: need } = this.level; need && exp >= need; { levelUpNeedExp: need } = this.level) {
      exp -= need;
      gang.level!++;
      this.write('level', `${gang.level}`);
    }
    gang.exp = long(exp);
    this.tell({ notifyGangLevel: { level: gang.level, exp: gang.exp } });
  }

  /** A flag that the guild has won stays for the time that its row says. */
  win({ id, duration }: GangFlagRow) {
    const flag = { tplId: id, expireTime: long(this.world.now() + duration) };
    this.gang.flags = [...this.gang.flags!.filter(({ tplId }) => tplId !== id), flag];
    this.tell({ notifyGangChangeFlags: { flags: [flag] } });
  }

  /** A flag among the prizes for its place in a contest is the guild's, wherever those who stood for it are by now. */
  winFlags(prizes: Items) {
    for (const flag of Config.Data.GangFlag) {
      const [kind, prize] = flag.unlockRule;
      if (kind === 2 && prizes.some(([id]) => id === prize)) this.win(flag);
    }
  }

  /** Those whose time is over are taken down. */
  checkFlags() {
    const { gang, world } = this;
    const lapsed = gang.flags!.filter(({ expireTime }) => number(expireTime) <= world.now());
    if (!lapsed.length) return;
    gang.flags = gang.flags!.filter((flag) => !lapsed.includes(flag));
    this.tell({ notifyGangChangeFlags: { flags: lapsed.map(({ tplId }) => ({ tplId, expireTime: long(-1) })) } });
    if (!lapsed.some(({ tplId }) => tplId === gang.flag)) return;
    gang.flag = Config.Data.GangFlag[0].id;
    this.tell({ notifyGangFlag: { flag: gang.flag } });
  }

  /** Everybody in it who plays. */
  tell(message: S2C) {
    for (const player of this.members) push(player, message);
  }

  write(what: keyof typeof news, ...params: (string | undefined)[]) {
    this.news.unshift({
      id: news[what],
      upTime: long(this.world.now() * 1000),
      params: params.map((each) => each ?? ''),
    });
    this.news.splice(50);
  }
}

export interface Seat {
  guild: Guild;
  duty: GangDutyType;
}
export type Seats = ReadonlyMap<Player, Seat>;

/** In which guild a player is, and as what. */
export const seatOf = ({ world, allinfo: { gangdata } }: Player): Seat | undefined =>
  gangdata.gang && { guild: guildById(world, gangdata.gang.id), duty: gangdata.role!.type! };

/**
 * Where all players sit now. A contest keeps that when its last round is over: the prizes of a guild belong to those who
 * were in it then, whoever comes or goes while they are handed out.
 */
export const seatsNow = (world: World): Seats =>
  new Map(
    [...world.players.values()].flatMap((player) => {
      const seat = seatOf(player);
      return seat ? [[player, seat] as const] : [];
    }),
  );

/** How others see a player. A neighbour comes and goes with the hours. */
export function personOf(player: Player) {
  const { role, allinfo, world, isInGame, id } = player;
  const now = world.now();
  const isNeighbour = neighbours(world).has(id);
  const away = isNeighbour ? ((id * 7919 + Math.floor(now / 3600) * 104_729) % 48) * 1800 : now - player.lastSeen;
  const online = isNeighbour ? away < 10_800 : isInGame;
  return { ...role.base, skin: allinfo.skin, online, lastQuitTime: long(online ? now : now - away) };
}

/** What is remembered of a guild goes by its number, so no later one ever gets it. */
const numbers = store((_: World) => ({ last: 0 }));
export const newNumber = (world: World) => ++numbers(world).last;

/** Of those who founded a guild; all others have none. */
const firstDuties = ['GT_Master', 'GT_Assistant', 'GT_Elite', 'GT_Elite'] as const;

export const guilds = store((world: World) => {
  const all = new Map<number, Guild>();
  for (const player of neighbours(world).values()) {
    const { gang } = player.allinfo.gangdata;
    if (!gang) continue;
    const id = number(gang.id);
    numbers(world).last = Math.max(numbers(world).last, id);
    const guild = all.get(id) ?? new Guild(world, gang, player.serverName);
    all.set(id, guild);
    const place = guild.members.length;
    if (place >= guild.level.maxMember - room) {
      player.allinfo.gangdata = {};
      continue;
    }
    guild.seat(player, firstDuties[place] ?? 'GT_None');
    const joined = world.now() - (3 + ((player.id * 13) % 60)) * 86400 - ((player.id * 977) % 40_000);
    const devoteSum = (player.id * 37) % 3000;
    Object.assign(player.allinfo.gangdata.role!, { joinTime: long(joined), devoteSum, devote: devoteSum % 90 });
  }
  for (const guild of all.values()) {
    const { gang, members } = guild;
    const [{ id: masterid, role }] = members;
    guild.count();
    const claim = claims[number(gang.id) % claims.length];
    const flag = 1 + (number(gang.id) % 3);
    const notice = '今夜酉时同讨首领，鼓声一响，各自提锤。';
    Object.assign(gang, { masterid, masterName: role.base.name, claim, notice, flag, flags: [], exp: long(1200) });
    Object.assign(gang, { realmId: gang.level! > 3 ? 1070 : 0, autoJoin: gang.level! < 3, masterWx: '' });
    guild.news.push(...historyOf(guild));
  }
  return all;
});

/** Who came, the last one first, down to the day on which it was founded. */
function historyOf({ members }: Guild): GangNewsDTO[] {
  const joined = ({ allinfo }: Player) => number(allinfo.gangdata.role!.joinTime) * 1000;
  const [master] = members;
  const comers = members.slice(1).sort((a, b) => joined(b) - joined(a));
  const entry = (id: number, time: number, ...names: string[]) => ({ id, upTime: long(time), params: names });
  return [
    ...comers.map((player) => entry(news.joined, joined(player), master.role.base.name, player.role.base.name)),
    entry(news.founded, joined(comers.at(-1)!) - 3_600_000, master.role.base.name),
  ];
}

export const guildById = (world: World, id: Parameters<typeof number>[0]) =>
  guilds(world).get(number(id)) ?? fail(noSuchGuild);

/** The player's own one. With `duties` only those may go on. */
export function guildOf(player: Player, ...duties: GangDutyType[]) {
  const { gang, role } = player.allinfo.gangdata;
  if (!gang) return fail(notInGuild);
  if (duties.length && !duties.includes(role!.type!)) fail(noRight);
  return guildById(player.world, gang.id);
}
