/**
 * The lion-king contest: every guild has a lion, which its members defend one after the other. In each of three rounds
 * the upper half of a group rises to the next court. `contest(world)` is the one that is on, or the last one.
 */
import type {
  GangDTO,
  GangRankDataDTO,
  LionKingBattleRoleInfoDTO,
  LionKingGangBaseInfoToClient,
  LionKingGangBattleInfoToClient,
  RankDataDTO,
  RoleDTOBase,
  SkinDTO,
} from '../src/proto/server';
import { events } from './events';
import { Config, long, number, type Player, push, store, sum, type World } from './game';
import { type Guild, guilds, type Seats, seatOf, seatsNow } from './guilds';
import { neighbours } from './neighbours';
import { areas } from './world';

export interface Fighter {
  base: RoleDTOBase;
  skin: SkinDTO;
  /** A guest knows and wears what somebody here does. */
  like?: Player;
}

interface Defender extends Fighter {
  hp: number;
  left: number;
}

/** What a blow at a lion has brought about. */
export interface Blow {
  by: Fighter;
  /** Nothing for the officials' lion. */
  to?: Lion;
  from: Lion;
  harm: number;
}

/** From other servers. */
const guests = [
  ...['落梅山庄', '青锋会', '白鹿书院', '顺风镖局', '天工坊', '碧波帮', '红叶谷', '三江会'],
  ...['飞云寨', '石佛庵', '鸣沙堡', '玉壶山房', '雁回剑庐', '漕河帮', '望岳亭'],
];
const defendersEach = 12;
/** Numbers of the groups in the low, the middle and the high court. */
const courts = [[1, 2, 3, 4], [5, 6], [7]];
const groupSize = 5;
/** So many blows others land in each group of a round: when it ends some lions still stand. */
const blowsOfOthers = 60;
/** Each level of a lion makes all who fight for it stronger by so much. */
const perLevel = 0.02;
/** What neighbours give their lion between two rounds, in its experience. */
const mostFed = 1500;

const powerOf = ({ base }: Fighter) => number(base.power);
const serverOf = (id: number) => areas.find((area) => area.id === id)?.name ?? areas[0].name;

/** All are brought closer to one power, so that every blow counts, whoever else fights. */
const inLeague = (power: number, league: number) => Math.sqrt(power * league);

export class Lion {
  level = 0;
  exp = 0;
  /** Who has bought something for the guild, the last one first. */
  readonly patrons: RoleDTOBase[] = [];
  /** Won in the rounds before; `Contest.pointsOf` counts the round that goes on, too. */
  points = 0;
  court = 1;
  group = 1;
  /** Done to others in this round. */
  harm = 0;
  defenders: Defender[] = [];

  constructor(
    readonly id: number,
    /** Of its guild, which can change all of it. */
    private readonly gang: Pick<GangDTO, 'name' | 'flag' | 'masterName' | 'members'>,
    readonly serverName: string,
    readonly fighters: readonly Fighter[],
    readonly guildLevel: number,
  ) {}

  get name() {
    return this.gang.name!;
  }
  get flag() {
    return this.gang.flag!;
  }
  get master() {
    return this.gang.masterName;
  }
  get members() {
    return this.gang.members!;
  }
  /** Of those who defend it. */
  get power() {
    return sum(this.fighters.map(powerOf));
  }
  get hp() {
    return sum(this.defenders.map(({ hp }) => hp));
  }
  get left() {
    return sum(this.defenders.map(({ left }) => left));
  }
  get standing() {
    return this.defenders.find(({ left }) => left > 0);
  }

  get strength() {
    return 1 + perLevel * this.level;
  }

  /** The weakest goes first. */
  prepare(league: number) {
    const strengthOf = (fighter: Fighter) => Math.ceil(1.5 * this.strength * inLeague(powerOf(fighter), league));
    this.harm = 0;
    this.defenders = this.fighters
      .map((fighter) => ({ ...fighter, hp: strengthOf(fighter), left: strengthOf(fighter) }))
      .sort((one, other) => one.hp - other.hp);
  }

  grow(exp: number) {
    this.exp += exp;
    for (let need = this.need; need && this.exp >= need; need = this.need) {
      this.exp -= need;
      this.level++;
    }
  }
  private get need() {
    return Config.getLionKingLevel(this.level + 1) && Config.getLionKingLevel(this.level)?.toNextNeed;
  }
}

/** How a defender is sent, before a blow or after it. */
export const defenderInfo = ({ base, skin, hp, left }: Defender, damage = 0): LionKingBattleRoleInfoDTO => ({
  base,
  skin,
  power: base.power,
  hp: long(hp),
  damage: long(damage),
  fightSurplusHp: long(left + damage),
  surplusHp: long(left),
});

export class Contest {
  readonly lions: ReadonlyMap<number, Lion>;
  stage = 1;
  /** 0 before the first one, 4 after the last. */
  round = 0;
  /** The power to which all are brought closer in this round. */
  private league = 0;
  /** Of this round. */
  readonly blows: Blow[] = [];
  /** Harm done in all rounds. */
  readonly scores = new Map<number, { fighter: Fighter; lion: Lion; score: number }>();
  /** When the last round was over. */
  seats?: Seats;
  private places?: readonly Lion[];
  private lastBlow: number;

  constructor(private readonly world: World) {
    const own = [...guilds(world).values()].map(lionOfGuild);
    const room = courts[0].length * groupSize - own.length;
    const others = guests.slice(0, Math.max(room, 0)).map((name, i) => guest(world, name, i));
    this.lions = new Map([...own, ...others].map((lion) => [lion.id, lion]));
    this.lastBlow = world.now();
  }

  get isFighting() {
    return [3, 5, 7].includes(this.stage);
  }

  /** Numbers of the groups in this round. */
  get groups() {
    return [...new Set([...this.lions.values()].map(({ group }) => group))].sort((one, other) => one - other);
  }

  /** Who is in it, the best first. */
  group(number: number) {
    const lions = [...this.lions.values()].filter(({ group }) => group === number);
    return lions.sort((one, other) => other.harm - one.harm || other.power - one.power);
  }

  /** All of them, by what they have won. Once prizes are handed out nobody gets ahead by growing. */
  get ranking() {
    if (this.places) return this.places;
    const won = new Map([...this.lions.values()].map((lion) => [lion, this.pointsOf(lion) * 1e12 + lion.power]));
    return [...won.keys()].sort((one, other) => won.get(other)! - won.get(one)!);
  }

  /** What a lion would have if the round ended now. Before its first blow nobody has won anything in it. */
  pointsOf(lion: Lion) {
    return lion.points + (this.round < 4 && this.blows.length ? this.worthOf(lion) : 0);
  }

  /** Of its place in its group. */
  private worthOf(lion: Lion) {
    const place = this.group(lion.group).indexOf(lion) + 1;
    const row = Config.Data.LionKingPonts.find(({ mixRank, rank }) => mixRank <= place && place <= rank);
    return row ? [row.juniorCourt, row.centreCourt, row.seniorCentre][lion.court - 1] : 0;
  }

  get bestFighters() {
    return [...this.scores.values()].sort((one, other) => other.score - one.score);
  }

  /** Comes to the stage that the clock has reached. */
  follow(stage: number) {
    const round = stage === 8 ? 4 : Math.floor(stage / 2);
    this.othersFight();
    while (this.round < round) {
      if (this.round) this.settle();
      this.round++;
      if (this.round > 3) break;
      this.gather();
      // Whoever leads the contest past a fight finds it fought.
      if (this.round < round) for (let times = 0; times < blowsOfOthers; times++) this.clash();
    }
    if (round > 3) {
      this.seats ??= seatsNow(this.world);
      this.places ??= this.ranking;
    }
    this.stage = stage;
  }

  private settle() {
    for (const number of this.groups)
      this.group(number).forEach((lion, i, { length }) => {
        lion.points += this.worthOf(lion);
        if (i < length / 2 && lion.court < courts.length) lion.court++;
      });
  }

  /** Groups of about equal strength, in each court. Members have fed their lions meanwhile. */
  private gather() {
    const { lions, world, blows } = this;
    for (const lion of lions.values()) lion.grow(Math.round(mostFed * world.random()));
    this.league = Math.max(500, ...[...world.players.values()].map(({ role }) => number(role.base.power)));
    blows.length = 0;
    this.lastBlow = world.now();
    courts.forEach((numbers, court) => {
      const all = [...lions.values()].filter((lion) => lion.court === court + 1).sort((a, b) => b.power - a.power);
      const count = Math.min(numbers.length, Math.ceil(all.length / groupSize));
      all.forEach((lion, i) => {
        lion.group = numbers[i % count];
        lion.prepare(this.league);
      });
    });
  }

  /** What the others have done meanwhile, at an even pace; the last blow falls before the round ends. */
  private othersFight() {
    const { world, stage } = this;
    if (!this.isFighting) this.lastBlow = world.now();
    const { ends } = events(world).lionKing;
    const pace = (ends[stage] - ends[stage - 1]) / (blowsOfOthers + 1);
    const until = Math.min(world.now(), ends[stage] - 1);
    for (let times = 0; this.lastBlow + pace <= until && times < blowsOfOthers; times++) {
      this.lastBlow += pace;
      this.clash();
    }
  }

  /** In each group one falls upon another. Players fight for themselves. */
  private clash() {
    const { world } = this;
    for (const group of this.groups) {
      const all = this.group(group);
      const from = world.oneOf(all);
      const to = world.oneOf(all.filter((lion) => lion !== from && lion.standing));
      const by = world.oneOf(from.defenders);
      if (to && !world.players.has(by.base.id!))
        this.strike({ by, from, to, harm: Math.ceil(by.hp * (0.5 + world.random() * 0.3)) });
    }
  }

  /** How hard a player strikes: never less than his own power, however he has grown since the round began. */
  strengthOf({ role }: Player) {
    const power = number(role.base.power);
    return Math.ceil(inLeague(power, Math.max(power, this.league)));
  }

  /** Falls on one defender after the other until it is spent; tells who has fallen, and how the next one stands. */
  strike(blow: Blow) {
    const { to, by, from } = blow;
    const fallen: LionKingBattleRoleInfoDTO[] = [];
    let rest = blow.harm;
    let next = to?.standing;
    for (; next && rest >= next.left; next = to!.standing) {
      const damage = next.left;
      rest -= damage;
      next.left = 0;
      fallen.push(defenderInfo(next, damage));
    }
    if (next) next.left -= rest;
    const harm = to && !next ? blow.harm - rest : blow.harm;
    this.blows.push({ ...blow, harm });
    from.harm += harm;
    const { score = 0 } = this.scores.get(by.base.id!) ?? {};
    this.scores.set(by.base.id!, { fighter: by, lion: from, score: score + harm });
    return { fallen, next: next && defenderInfo(next, rest) };
  }
}

function lionOfGuild({ id, gang, members, serverName }: Guild) {
  const fighters = members.map(({ role, allinfo }) => ({ base: role.base, skin: allinfo.skin }));
  const strongest = fighters.sort((one, other) => powerOf(other) - powerOf(one)).slice(0, defendersEach);
  return new Lion(id, gang, serverName, strongest, gang.level!);
}

/** People like those who live here, under other names. */
function guest(world: World, name: string, place: number) {
  const all = [...neighbours(world).values()];
  const fighters = Array.from({ length: defendersEach }, (_, i) => {
    const [one, other] = [all[(place * 3 + i * 14) % all.length], all[(place * 17 + i * 29 + 5) % all.length]];
    const { base } = one.role;
    // The given name goes with the face.
    const person = { ...base, id: 60_001 + place * 100 + i, name: other.role.base.name[0] + base.name.slice(1) };
    return { base: person, skin: one.allinfo.skin, like: one };
  });
  const gang = { name, flag: 1 + (place % 3), masterName: fighters[0].base.name, members: defendersEach };
  return new Lion(9001 + place, gang, serverOf(1 + (place % 2)), fighters, 5);
}

const runs = store((_: World): { last?: Contest } => ({}));

export function contest(world: World) {
  const run = runs(world);
  const { stage } = events(world).lionKing;
  const isOver = run.last && (!run.last.stage || stage < run.last.stage);
  if (!run.last || (stage && isOver)) run.last = new Contest(world);
  if (stage) run.last.follow(stage);
  else run.last.stage = 0;
  return run.last;
}

/** Each second: others fight on, and whoever looks at the last contest finds it closed. */
export const goOn = (world: World) => (runs(world).last || events(world).lionKing.isOpen) && contest(world);

/** For the cards of those who come to the contest from elsewhere: one of them. */
export function guestOf(world: World, id: number): Player | undefined {
  for (const { fighters, name } of runs(world).last?.lions.values() ?? []) {
    const { like, base } = fighters.find((fighter) => fighter.like && fighter.base.id === id) ?? {};
    if (!like) continue;
    const allinfo = { ...like.allinfo, gangdata: { gang: { name } } };
    return Object.assign(Object.create(like), { role: { ...like.role, base }, allinfo });
  }
}

/** The same for their guild. */
export function guestGuild(world: World, id: number) {
  const lion = runs(world).last?.lions.get(id);
  if (!lion) return undefined;
  const { fighters, name, flag, master, members, power, guildLevel: level } = lion;
  const gangid = long(id);
  return {
    gang: { id: gangid, name, flag, level, masterName: master, members, power: long(power) },
    roles: fighters.map(({ base, skin }, i) => ({
      ganginfo: { id: base.id, gangid, type: i ? ('GT_None' as const) : ('GT_Master' as const) },
      data: { ...base, skin, online: true },
    })),
  };
}

export const constant = (id: number) => Config.getLionKingConst(id)!;

/** For which guild he stands in the contest. */
export function standsFor(player: Player) {
  const { seats } = contest(player.world);
  return seats ? seats.get(player) : seatOf(player);
}

/** The lion of the player's guild, if it takes part. */
export const lionOf = (player: Player) => contest(player.world).lions.get(standsFor(player)?.guild.id ?? 0);

const heldBy = store((_: Player): { contest?: Contest } => ({}));

/** The player's own record, as new for each contest. Strength comes back with time. */
export function recordOf(player: Player) {
  const { world, allinfo } = player;
  const held = heldBy(player);
  const now = contest(world);
  const most = constant(9).value;
  const pause = constant(8).value;
  if (held.contest !== now || !allinfo.lionKingUserInfo) {
    held.contest = now;
    allinfo.lionKingUserInfo = { power: most, hydrangeaId: Config.Data.LionKingHydrangea[0].id, hydrangeaRound: 1 };
  }
  const record = allinfo.lionKingUserInfo;
  record.gangId = long(lionOf(player)?.id ?? 0);
  let next = number(record.powerRecoverTime);
  while (next && next <= world.now() && record.power! < most) {
    record.power!++;
    next += pause;
  }
  record.powerRecoverTime = long(record.power! < most ? next || world.now() + pause : 0);
  return record;
}

/** How the board shows a lion. */
export const lionInfo = (all: Contest, lion: Lion): LionKingGangBattleInfoToClient => ({
  gangId: long(lion.id),
  hp: long(lion.hp),
  deductHp: long(lion.hp - lion.left),
  lv: lion.level,
  name: lion.name,
  flag: lion.flag,
  serverName: lion.serverName,
  masterName: lion.master,
  rank: all.group(lion.group).indexOf(lion) + 1,
});

/** How the guild itself knows it. */
export function guildInfo({ id, name, flag, level, exp, patrons }: Lion): LionKingGangBaseInfoToClient {
  const userName = [...new Set(patrons)].map((patron) => patron.name!);
  return { name, flag, level, exp, gangId: long(id), payNum: patrons.length, userName, num: userName.length };
}

/** All members who play hear how their lion is. */
export function tellGuild(world: World, lion: Lion) {
  for (const player of world.players.values())
    if (lionOf(player) === lion) push(player, { lionKingGangBaseInfoNotify: { gangInfo: guildInfo(lion) } });
}

/** For a list of lions: `all.ranking.map(rankIn(all))`. */
export const rankIn =
  (all: Contest) =>
  (lion: Lion, place: number): GangRankDataDTO => ({
    id: lion.id,
    rank: place + 1,
    score: long(all.pointsOf(lion)),
    serverName: lion.serverName,
    gangName: lion.name,
    flag: lion.flag,
    battlefieldType: lion.court,
  });

export const rankOfFighter = (
  { fighter, lion, score }: { fighter: Fighter; lion: Lion; score: number },
  place: number,
): RankDataDTO => ({
  id: fighter.base.id,
  rank: place + 1,
  score: long(score),
  serverName: lion.serverName,
  info: { ...fighter.base, skin: fighter.skin },
});
