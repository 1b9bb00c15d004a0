/** The hunt of each guild: today's beast, who has drummed, and what everybody has done to it. */
import type { GangBossInspireRecord } from '../src/proto/server';
import { Config, long, number, type Player, store, type World } from './game';
import type { Guild } from './guilds';
import { neighbours } from './neighbours';

/** So long one hears a drum, in seconds. */
const echo = 1800;
/** What somebody strong does in one fight, by his power. */
const harmOfPower = 5;

interface Hunt {
  /** The day that it belongs to, by its beginning. */
  day: number;
  drummers: GangBossInspireRecord[];
  /** Damage by player. */
  harm: Map<number, number>;
  /** How often members have struck whom nobody plays. */
  blows: number;
  /** Its day is over: the last of them strike before the next one begins. */
  isEnding?: boolean;
  /** How the one before has ended. */
  last?: Outcome;
}

/** What a guild has done to the beast of a day, and its level on that day. */
export interface Outcome {
  day: number;
  level: number;
  harm: number;
}

const hunts = store((_: World) => new Map<number, Hunt>());

export function beastOf({ boss }: Guild) {
  const rows = Config.Data.GuildChallengeBoss;
  return Config.getMonster((rows.find(({ level }) => level === boss.gangLevel) ?? rows.at(-1)!).bossID)!;
}

/** Today's hunt. Each day has a beast that nobody has hurt yet. */
export function huntOf(guild: Guild, world: World) {
  const { today: day } = world;
  const known = hunts(world).get(guild.id);
  if (known?.day === day || known?.isEnding) return known;
  if (known) {
    known.isEnding = true;
    catchUp(guild, world);
  }
  const hunt: Hunt = { day, drummers: [], harm: new Map(), blows: 0, last: known && outcomeOf(guild, known) };
  hunts(world).set(guild.id, hunt);
  const { boss } = guild;
  Object.assign(boss, { inspire: 0, inspireExpiredTime: long(0), gangLevel: guild.gang.level });
  boss.bossHp = long(beastOf(guild).hp);
  guild.tell({ gangDayReset: { boss } });
  return hunt;
}

export const outcomeOf = (guild: Guild, { day }: Hunt): Outcome => ({
  day,
  level: guild.boss.gangLevel!,
  harm: beastOf(guild).hp - number(guild.boss.bossHp),
});

/** How many drums can be heard now; each makes everybody stronger. */
export const courageOf = ({ boss }: Guild, time: number) =>
  number(boss.inspireExpiredTime) > time ? (boss.inspire ?? 0) : 0;

export function drum(guild: Guild, { id, role, world }: Player, time = world.now()) {
  const { boss } = guild;
  const inspire = Math.min(courageOf(guild, time) + 1, Config.Data.ConstServer.gangChallengeOverlay);
  Object.assign(boss, { inspire, inspireExpiredTime: long(time + echo) });
  huntOf(guild, world).drummers.unshift({ id, name: role.base.name, inspireTime: long(time) });
  const { inspireExpiredTime } = boss;
  guild.tell({ notifyGangBossInspire: { inspire, inspireExpiredTime } });
}

/** A beaten beast keeps this much: clients take none at all for a beast that they know nothing of. */
export const lastBreath = 1;

/** Takes so much from the beast, and gives what the player has done today. */
export function hurt(guild: Guild, { id, world }: Player, harm: number) {
  const { boss } = guild;
  const hunt = huntOf(guild, world);
  const all = (hunt.harm.get(id) ?? 0) + harm;
  hunt.harm.set(id, all);
  boss.bossHp = long(Math.max(number(boss.bossHp) - harm, lastBreath));
  guild.tell({ notifyGangBossHp: { bossHp: boss.bossHp } });
  return all;
}

/** Those whom nobody plays have so many blows a day among them. */
function others(guild: Guild, world: World) {
  const people = guild.members.filter(({ id }) => neighbours(world).has(id));
  return { people, blows: people.length * Config.Data.ConstServer.gangChallengeCount };
}

/** One of them does his part; every other one drums first. */
export function join(guild: Guild, world: World, time = world.now()) {
  const hunt = huntOf(guild, world);
  const { people, blows } = others(guild, world);
  if (hunt.blows >= blows) return;
  const member = people[hunt.blows++ % people.length];
  if (hunt.blows % 2) drum(guild, member, time);
  // Chance is for those who play: what the others do draws nothing from it.
  const luck = 0.8 + ((member.id * 37 + hunt.blows * 61) % 40) / 100;
  const force = harmOfPower * luck * (1 + 0.05 * courageOf(guild, time));
  const harm = Math.min(Math.round(number(member.role.base.power) * force), number(guild.boss.bossHp) - lastBreath);
  if (harm) hurt(guild, member, harm);
}

/** They hunt through the whole day, whether or not a player sees it. */
export function catchUp(guild: Guild, world: World) {
  const hunt = huntOf(guild, world);
  const [start, end] = Config.Data.ConstServer.gangChallengeOpenDayTime;
  const { blows } = others(guild, world);
  const pause = (end - start) / Math.max(blows, 1);
  for (let time = hunt.day + start + pause * (hunt.blows + 1); time < world.now() && hunt.blows < blows; time += pause)
    join(guild, world, Math.floor(time));
}
