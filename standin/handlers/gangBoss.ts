/** The guild's boss: drums, fights, and what they bring. */
import { duel, fighterOf, harmIn, monster } from '../battle';
import { events } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  long,
  merge,
  number,
  type Player,
  rewardsOf,
  type World,
} from '../game';
import { type Guild, guildOf, guilds, personOf } from '../guilds';
import { beastOf, catchUp, courageOf, drum, huntOf, hurt, join, lastBreath, type Outcome, outcomeOf } from '../hunts';
import { leftBehind, sendOn } from './mail';
import { Deed, did } from './tasks';

const isBeaten = 6038;
const drumsUsedUp = 6039;
const joinedToday = 6041;
const blowsUsedUp = 6042;
const isClosed = 6043;

/** Hundredths of a percent that each drum adds to the attack. */
const perDrum = 500;
/** A member acts every so many seconds while somebody watches; sooner when he has just heard a drum. */
const pace = { usual: 15, afterDrum: 4 };

/** The hunt has its days and its hours. */
const isOpen = (world: World) => events(world).gangBoss.isOpen;

/** His guild, unless he has joined it only on the day of this hunt: he has no part in it. */
function packOf(player: Player, day = player.world.today) {
  const guild = guildOf(player);
  if (number(player.allinfo.gangdata.role!.joinTime) >= day) fail(joinedToday);
  return guild;
}

/** Refuses who may not hunt now; gives his guild. */
function huntersOf(player: Player) {
  const guild = packOf(player);
  if (!isOpen(player.world)) fail(isClosed);
  catchUp(guild, player.world);
  return guild;
}

function deedsOf({ allinfo }: Player) {
  allinfo.gangdata.info ??= {};
  allinfo.gangdata.info.bossInfo ??= {};
  return allinfo.gangdata.info.bossInfo;
}

/** All that is reached above his mark, once; it counts for his guild, too. */
function claim(player: Player, mark: 'selfReward' | 'gangReward', rows: readonly { id: number; items: Items }[]) {
  const deeds = deedsOf(player);
  const due = rows.filter(({ id }) => id > (deeds[mark] ?? 0));
  if (!due.length) fail('ErrTaskNotFinished');
  deeds[mark] = Math.max(...due.map(({ id }) => id));
  const items = merge(due.flatMap(({ items }) => items));
  if (player.allinfo.gangdata.gang) guildOf(player).earn(player, items);
  return items;
}

function claimOwn(player: Player) {
  const reached = Config.Data.GuildChallengeTarget.filter(({ harm }) => harm <= number(deedsOf(player).selfDamage));
  const rows = reached.map(({ id, reward }) => ({ id, items: reward as Items }));
  return claim(player, 'selfReward', rows);
}

function claimShare(player: Player, { level, harm }: Outcome) {
  const reached = Config.Data.GuildChallengeAccuRewards.filter((row) => row.level === level && row.damage <= harm);
  const rows = reached.map(({ id, awards }) => ({ id, items: awards as Items }));
  return claim(player, 'gangReward', rows);
}

export const handlers = {
  gangBossInspire(player) {
    const guild = huntersOf(player);
    const deeds = deedsOf(player);
    if ((deeds.inspireBoss ?? 0) >= Config.Data.ConstServer.gangRoalCount) fail(drumsUsedUp);
    deeds.inspireBoss = (deeds.inspireBoss ?? 0) + 1;
    drum(guild, player);
    return {};
  },

  gangBossInspireList(player) {
    const guild = guildOf(player);
    catchUp(guild, player.world);
    return { records: huntOf(guild, player.world).drummers };
  },

  /** Who still stands at the end has won: the beast draws back. */
  gangBossChallenge(player) {
    const { world } = player;
    const guild = huntersOf(player);
    const deeds = deedsOf(player);
    if ((deeds.cgBossCount ?? 0) >= Config.Data.ConstServer.gangChallengeCount) fail(blowsUsedUp);
    const hp = number(guild.boss.bossHp);
    if (hp <= lastBreath) fail(isBeaten);
    const beast = beastOf(guild);
    const one = fighterOf(player);
    const courage = { type: 'P_AttackPercent', val: long(perDrum * courageOf(guild, world.now())) } as const;
    const foe = { ...monster(beast.id), hp };
    const battle = duel(world, { ...one, props: [...one.props, courage] }, foe, 'BT_GANG_BOSS');
    const { attacker } = battle;
    battle.win = harmIn({ ...battle, defender: attacker }) < number(attacker!.currHp);
    battle.defender!.maxHp1 = long(beast.hp);
    deeds.cgBossCount = (deeds.cgBossCount ?? 0) + 1;
    deeds.selfDamage = long(hurt(guild, player, harmIn(battle)));
    did(player, Deed.guildHunt);
    return { battle, damage: deeds.selfDamage };
  },

  gangBossAttackList(player) {
    const guild = guildOf(player);
    catchUp(guild, player.world);
    const { harm } = huntOf(guild, player.world);
    const hunters = guild.members.filter(({ id }) => harm.has(id));
    return {
      records: hunters.map((hunter) => ({ id: hunter.id, score: long(harm.get(hunter.id)!), info: personOf(hunter) })),
    };
  },

  gangBossSelfDamageReward(player) {
    guildOf(player);
    const rewards = rewardsOf(player, claimOwn(player));
    return { rewards, SelfReward: deedsOf(player).selfReward };
  },

  gangBossChallengeReward(player) {
    const guild = packOf(player);
    const rewards = rewardsOf(player, claimShare(player, outcomeOf(guild, huntOf(guild, player.world))));
    return { rewards, GangReward: deedsOf(player).gangReward };
  },
} satisfies Handlers;

/** The hunt goes on until midnight: what it has brought comes to whoever has struck or drummed, and sleeps then. */
export function newDay(player: Player) {
  const { gang, info } = player.allinfo.gangdata;
  const last = gang && huntOf(guildOf(player), player.world).last;
  const { cgBossCount, inspireBoss } = deedsOf(player);
  const share = last && (cgBossCount || inspireBoss) ? [() => claimShare(player, last)] : [];
  sendOn(player, leftBehind, () => claimOwn(player), ...share);
  if (info) info.bossInfo = {};
}

/** Who has to go keeps what he has done, and his share of what the hunt has brought so far. */
export function changedGuild(player: Player, left?: Guild) {
  if (!left) return;
  const { cgBossCount, inspireBoss } = deedsOf(player);
  const share = () => claimShare(player, outcomeOf(left, huntOf(left, player.world)));
  sendOn(player, leftBehind, () => claimOwn(player), ...(cgBossCount || inspireBoss ? [share] : []));
}

export function start(player: Player) {
  if (player.allinfo.gangdata.gang) catchUp(guildOf(player), player.world);
}

/** While a player is there, the others of his guild hunt with him. */
export function live(world: World) {
  if (!isOpen(world)) return;
  for (const guild of guilds(world).values()) {
    if (!guild.members.some(({ isInGame }) => isInGame)) continue;
    const [last] = huntOf(guild, world).drummers;
    const isFresh = world.now() - number(last?.inspireTime) < 60;
    if (world.now() % (isFresh ? pace.afterDrum : pace.usual) === 0) {
      catchUp(guild, world);
      join(guild, world);
    }
  }
}

const times = (count: number, act: () => unknown) => {
  for (let i = 0; i < count; i++) act();
};

const choices: Record<string, (player: Player, guild: Guild) => void> = {
  again(player) {
    Object.assign(deedsOf(player), { cgBossCount: 0, inspireBoss: 0 });
  },
  crowd: (player, guild) => times(10, () => join(guild, player.world)),
  last: (player, guild) => void hurt(guild, player, Math.floor(number(guild.boss.bossHp) * 0.999)),
};

export const commands: Record<string, Command> = {
  GmGangBoss: {
    page: '帮会',
    rows: () => [
      {
        name: '首领',
        tips: '今日的讨伐',
        choices: [
          ['重来一次', 'again'],
          ['帮众齐上', 'crowd'],
          ['奄奄一息', 'last'],
        ],
      },
    ],
    run(player, what) {
      const guild = guildOf(player);
      catchUp(guild, player.world);
      choices[what]?.(player, guild);
    },
  },
};
