/** The Hero Ring: whoever beats somebody above takes that place. */
import type { HeroLogDTO, RankDataDTO } from '../../src/proto/server';
import { duel } from '../battle';
import { challengers } from '../challengers';
import { contender, entryOf, residents, some } from '../contenders';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  push,
  spend,
  store,
  type World,
} from '../game';
import { leftBehind, reward, sendOn } from './mail';

const noSuchTarget = 711;
const refreshesUsedUp = 712;
const token = 4020270;
const firstTokens = 5;
const points = 4010170;
/** With the player. */
const offered = 6;
/** At most so many places above the player stands the nearest of them, whom also a newcomer can beat. */
const near = 3;
/**
 * How many places heroRank lists, and how many fights the log of a player holds.
 */
const [listed, kept] = [100, 30];
const [wonPoints, quickPoints] = [20, 10];
/** Somebody steps up against the player after so many seconds. */
const peace = 5 * 3600;

/** Who has which place, the best first. */
const ring = store((world: World) => residents(world).map(({ id }) => id));

/** With which order the day began. */
const mornings = store((world: World) => ({ today: world.today, order: residents(world).map(({ id }) => id) }));

/** Above 0 for who has risen since then, below for who has fallen. */
function changeOf(world: World, id: number) {
  // Who was fifth in the morning (index 4) and is third now gives 4 + 1 - 3 = 2, so 1. Who was not
  // in the morning's order counts as having stood right behind its last.
  const { order } = mornings(world);
  const before = order.indexOf(id);
  return Math.sign((before < 0 ? order.length : before) + 1 - rankOf(world, id));
}

interface Career {
  /** The player among them. */
  offers: number[];
  /**
   * Oldest first; fight cuts it to the newest ones.
   */
  log: HeroLogDTO[];
}
const records = store((): Career => ({ offers: [], log: [] }));

/** From 1; newcomers begin at the foot. */
function rankOf(world: World, id: number) {
  // Asking for a rank is not a mere look: an id that is missing is appended to the ring. Code that
  // must not bring a newcomer in has to ask the ring itself first, as meet and newDay do.
  const order = ring(world);
  if (!order.includes(id)) order.push(id);
  return order.indexOf(id) + 1;
}

const entry = (world: World, id: number): RankDataDTO => entryOf(world, id, { rank: rankOf(world, id) });

/** Draws four above the player, from close to far away, and the next one below; as many as there are. */
function offer(player: Player) {
  const { world, id } = player;
  const order = ring(world);
  const rank = rankOf(world, id);
  // At least one from below, and more near the top, where fewer stand above: at rank 3 it is three
  // below and two above, at rank 1 five below and none above.
  const lower = order.slice(rank, rank + Math.max(offered - rank, 1));
  // Reaches up to about 0.6 of the rank. At rank 20 this is indexes 8 to 18, the places 9 to 19.
  const higher = order.slice(Math.max(Math.floor(0.6 * rank) - 4, 0), rank - 1);
  // The 1 is the player's own seat among the six. With nobody below, one more can come from above.
  const wanted = Math.min(offered - 1 - lower.length, higher.length);
  const even = (i: number) => Math.floor((i * higher.length) / wanted);
  // Cuts the higher ones into as many slices as are wanted, and one is drawn from each, so nobody
  // comes twice. At rank 100 there are 43 of them: the last slice would begin at 32, but is
  // narrowed to 40, which leaves the places 97 to 99.
  const bound = (i: number) => (i === wanted - 1 ? Math.max(even(i), higher.length - near) : even(i));
  const up = Array.from({ length: wanted }, (_, i) => some(world, higher.slice(bound(i), bound(i + 1)), 1)[0]);
  records(player).offers = [...up, id, ...lower];
}

function offersOf(player: Player) {
  // An empty list means that nothing has been drawn yet, since offer puts at least the player in.
  // Later the same offers stay until offer is called again.
  if (!records(player).offers.length) offer(player);
  return records(player).offers;
}

/** In the order of their ranks of now. The player names them by this order, whatever becomes of their ranks meanwhile. */
function targets(player: Player) {
  const { world } = player;
  // Sorts the stored list itself, not a copy. heroAttack takes the client's index into this very
  // list, so both must have the order that was sent last.
  return offersOf(player)
    .sort((one, other) => rankOf(world, one) - rankOf(world, other))
    .map((id) => entry(world, id));
}

/** Tokens that have come back since the last look. */
function recover(player: Player) {
  const { hero } = player.allinfo;
  const { yxlAddOneNeedTm: pause, yxlMaxNum: most } = Config.Data.ConstServer;
  const now = player.world.now();
  const last = number(hero.lastItemCheckTime);
  const due = Math.floor((now - last) / pause);
  // Somebody may hold more than the limit; then nothing is missing rather than less than nothing.
  const missing = Math.max(most - count(player, token), 0);
  const more = Math.min(due, missing);
  if (more > 0) give(player, [[token, more]]);
  // While tokens are still missing, the part of a pause already waited is kept: with a pause of
  // 600 seconds and 1500 gone, two are due and the time moves on by 1200. Once the count is full,
  // waiting begins anew from now. If the clock was set back, due is negative, nothing is given and
  // the time moves back as well.
  hero.lastItemCheckTime = long(due < missing ? last + due * pause : now);
}

/** What a place has brought that he loses, and he has not taken, comes after him. */
function fall(player: Player, from: number, to: number) {
  const { heroAchieves } = player.allinfo.hero;
  // Both bounds are ranks from 1. Falling from 3 to 10 loses what needs rank 5, but not what needs
  // rank 10, which heroAchieve still grants at 10. Equal bounds lose nothing.
  const lost = Config.Data.YxlAchieve.filter(({ id, rank }) => from <= rank && rank < to && !heroAchieves.includes(id));
  if (!lost.length) return;
  const ids = lost.map(({ id }) => id);
  // Marked as taken, so that heroAchieve does not pay it a second time when he climbs back.
  heroAchieves.push(...ids);
  sendOn(player, leftBehind, () => lost.flatMap(({ rewards }) => rewards as Items));
  push(player, { heroAchieve: { tplId: ids } });
}

/** Who wins against somebody above takes his place. */
function fight(world: World, attacker: number, defender: number, time = world.now()) {
  const [left, right] = [contender(world, attacker), contender(world, defender)];
  const battle = duel(world, left.fighter, right.fighter, 'BT_HERO');
  const order = ring(world);
  const log: HeroLogDTO = { win: battle.win, upTime: long(time) };
  // The entries are made before any change of places, so the log shows the ranks from before the
  // fight. They also put newcomers into the ring, so neither index below can be -1.
  log.attacker = entry(world, attacker);
  log.defender = entry(world, defender);
  const [from, to] = [order.indexOf(attacker), order.indexOf(defender)];
  // The two swap and everybody between them stays: from index 7 against index 2, the attacker
  // becomes third and the defender eighth. A win against somebody lower changes nothing.
  if (battle.win && to < from) [order[from], order[to]] = [defender, attacker];
  for (const id of [attacker, defender]) {
    const player = world.players.get(id);
    if (!player) continue;
    records(player).log = [...records(player).log, log].slice(-kept);
    if (id !== defender) continue;
    push(player, { notifyHero: { log } });
    // The old rank against the present one; they are equal if he has held his place, and fall then
    // does nothing.
    fall(player, to + 1, order.indexOf(id) + 1);
  }
  return battle;
}

/** Somebody from below comes for the player's place. */
function attack(player: Player, time?: number) {
  const { world, id } = player;
  const rank = rankOf(world, id);
  // Ranks count from 1, so the slice begins right behind the player and covers the ten places
  // below.
  const [rival] = some(world, ring(world).slice(rank, rank + 10), 1);
  // There is no rival for who stands last, and one who is a player of this world is not sent into
  // a fight by himself.
  if (rival && !world.players.has(rival)) fight(world, rival, id, time);
}

/** Nobody knows of those who have never been there. */
export const meet = challengers(
  () => peace,
  (player, time) => ring(player.world).includes(player.id) && attack(player, time),
);

export const handlers = {
  heroTargets(player, { bRankTop }) {
    const { world } = player;
    recover(player);
    // The top counts from 0.
    const top = ring(world).slice(0, 3);
    const rankdatas = bRankTop ? top.map((id, rank) => entryOf(world, id, { rank })) : [];
    return { targets: targets(player), bRankTop, rankdatas };
  },

  heroRefresh(player) {
    const { hero } = player.allinfo;
    const [most, item, price] = Config.Data.ConstServer.yxlRefreshMaxItemIdNum;
    if (hero.refreshTimes >= most) fail(refreshesUsedUp);
    spend(player, [[item, price]]);
    hero.refreshTimes++;
    offer(player);
    return { targets: targets(player) };
  },

  heroAttack(player, { index = 0 }) {
    const { world, id } = player;
    const { hero } = player.allinfo;
    const target = offersOf(player)[index] ?? fail(noSuchTarget);
    // Also catches the player's own entry, whose rank is equal. New offers are stored before the
    // call fails, so the next look at the targets shows them.
    if (rankOf(world, target) >= rankOf(world, id)) {
      offer(player);
      fail('ErrHero_Target_Expired');
    }
    // Has to come before the spending. At a full count it sets the waiting time to now; otherwise
    // the time spent with a full count would bring the token back at once.
    recover(player);
    spend(player, [[token, 1]]);
    const battle = fight(world, id, target);
    const newRank = rankOf(world, id);
    // The smallest number is the best rank, and 0 or nothing means that there is none yet.
    if (!hero.maxRank || newRank < hero.maxRank) hero.maxRank = newRank;
    // After a defeat the same opponents stay on offer.
    if (battle.win) offer(player);
    const rewards = give(player, battle.win ? prizes(wonPoints) : []);
    return { battle, newRank, targets: targets(player), rewards, lastItemCheckTime: hero.lastItemCheckTime };
  },

  heroFastAttack(player, { times = 0 }) {
    if (![1, 5].includes(times)) fail('ErrParam');
    recover(player);
    spend(player, [[token, times]]);
    return {
      rewards: give(player, prizes(quickPoints * times)),
      lastItemCheckTime: player.allinfo.hero.lastItemCheckTime,
    };
  },

  heroAchieve(player, { tplId = 0 }) {
    const { hero } = player.allinfo;
    const row = Config.getYxlAchieve(tplId) ?? fail('ErrParam');
    // The rank of now decides, not the best one ever reached.
    if (hero.heroAchieves.includes(tplId) || rankOf(player.world, player.id) > row.rank) fail('ErrParam');
    hero.heroAchieves.push(tplId);
    return { items: give(player, row.rewards as Items), tplId: [tplId] };
  },

  heroLog: (player) => ({ logs: records(player).log }),

  heroRank({ world, id }) {
    const rank = rankOf(world, id);
    const datas = ring(world)
      .slice(0, listed)
      .map((each) => ({ ...entry(world, each), status: changeOf(world, each) }));
    return { rank, datas };
  },
} satisfies Handlers;

/**
 * Five quick fights make 50 points and 5000 of the other item.
 */
const prizes = (count: number): Items => [
  [points, count],
  [Config.Data.ConstItemId.YinLiang, 100 * count],
];

export function start(player: Player) {
  player.allinfo.hero.lastItemCheckTime = long(player.world.now());
  give(player, [[token, firstTokens]]);
}

export function newDay(player: Player) {
  const { world, id, allinfo } = player;
  allinfo.hero.refreshTimes = 0;
  push(player, { dataResetNotify: { resetType: 'DataResetHeroArena', HeroData: { refreshCount: 0 } } });
  const morning = mornings(world);
  // This runs for one player after another, but the morning belongs to the world: the first of
  // them stores it, and the rest find the day already set. The order is copied because fights
  // change the ring in place.
  if (morning.today !== world.today) Object.assign(morning, { today: world.today, order: [...ring(world)] });
  // Must stand before rankOf, which would enter him in the ring and so make him due a reward.
  if (!ring(world).includes(id)) return;
  const rank = rankOf(world, id);
  reward(player, 'MT_HERO_DAILY', rank, Config.getYxlReward_type(1));
  if (world.isNewWeek) reward(player, 'MT_HERO_WEEKLY', rank, Config.getYxlReward_type(7));
}

export const commands: Record<string, Command> = {
  GmHeroRank: {
    page: '比武',
    rows: ({ world, id }) => [
      {
        name: '英雄擂名次',
        tips: '自己的名次，领过的成就重新来过',
        param: `${rankOf(world, id)}`,
        choices: [
          ['榜首', '1'],
          ['第五', '5'],
          ['垫底', '999'],
        ],
      },
    ],
    run(player, rank) {
      const { world, id, allinfo } = player;
      const wanted = Math.max(numberIn(rank), 1);
      // Makes sure that he is in the ring. Otherwise the index would be -1 and the splice would
      // take out the last one instead.
      rankOf(world, id);
      const order = ring(world);
      order.splice(order.indexOf(id), 1);
      // A place beyond the end, such as 999, puts him last.
      order.splice(wanted - 1, 0, id);
      allinfo.hero.heroAchieves = [];
      // The old offers were drawn around his former place.
      offer(player);
    },
  },
  GmHeroAttack: {
    page: '比武',
    rows: () => [{ name: '英雄擂来敌', tips: '有人从下面上来，抢自己的名次', choices: [['来一位', '']] }],
    run: (player) => attack(player),
  },
  GmHeroTokens: {
    page: '比武',
    rows: (player) => [
      {
        name: '英雄令',
        tips: '手头有几枚；不足十枚时，慢慢自生',
        param: `${count(player, token)}`,
        choices: [
          ['用完', '0'],
          ['下一枚即刻生成', 'soon'],
        ],
      },
    ],
    run(player, wanted) {
      const { hero } = player.allinfo;
      const { yxlAddOneNeedTm: pause } = Config.Data.ConstServer;
      // Leaves ten seconds until recover finds one whole pause gone.
      if (wanted === 'soon') hero.lastItemCheckTime = long(player.world.now() - pause + 10);
      else give(player, [[token, numberIn(wanted) - count(player, token)]]);
    },
  },
};
