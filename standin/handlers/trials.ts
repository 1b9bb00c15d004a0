/** The keeper of the Scripture Pavilion, the seats on Sword Peak, and the gates of the Taoist temple. */
import type { ServerSwordInfo } from '../../src/proto/server';
import { duel, type Fighter, fighterOf, harmIn, monster } from '../battle';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  known,
  long,
  merge,
  number,
  numberIn,
  type Player,
  push,
  rewardsOf,
  spend,
  store,
  type World,
} from '../game';
import { doneBetween, neighbours } from '../neighbours';
import { contestFor } from '../standings';
import { leftBehind, reward, sendOn } from './mail';
import { entitle } from './role';
import { hasMonthCard } from './tracks';

const realmTooLow = 504;

// The pavilion

const keeper = 15001;
/** The keeper strikes with this share of his guest's own force: he wants to see him to the end. */
const patience = 0.4;
/** What neighbours do to the keeper, by their power. */
const perPower = 4;

const records = ({ allinfo }: Player) => {
  allinfo.cjg ??= {};
  return allinfo.cjg;
};

function keeperFor(guest: Fighter): Fighter {
  const boss = monster(keeper);
  const force = guest.props.reduce((sum, { type, val }) => sum + (type === 'P_Attack' ? number(val) : 0), 0);
  const props = boss.props.map((prop) => (prop.type === 'P_Attack' ? { ...prop, val: long(force * patience) } : prop));
  return { ...boss, props };
}

/** The boxes that a damage opens, and what lies in each. */
function boxesFor({ world }: Player, harm: number): Items {
  const items: number[][] = [];
  for (const { hp, dropItemIds } of Config.Data.CjgDrop) {
    harm -= hp;
    if (harm < 0) break;
    items.push([world.oneOf(dropItemIds), 1]);
  }
  return items;
}

const bestOfToday = (player: Player) => number(records(player).score);
const contest = contestFor({
  own: bestOfToday,
  /** They come one after the other, all day long. */
  rival(place, { role, world }, isOver) {
    const hasCome = isOver || doneBetween(world, world.today, world.today + 86_400) > ((place * 7) % 30) / 30;
    return hasCome ? Math.round(perPower * number(role.base.power)) : 0;
  },
});

// The peak

/** The last seat of each step: how often it was fought for, who won it last, and until when he wears its title. */
const lastSeats = store((_: World) => new Map<number, { beaten: number; champion?: Player; until?: number }>());

function lastSeatOf(world: World, { realmShow }: Seat) {
  const known = lastSeats(world).get(realmShow) ?? { beaten: 0 };
  lastSeats(world).set(realmShow, known);
  return known;
}

type Seat = ReturnType<typeof seatFor>;

/** Who has to be beaten next: after the last seat of a step only by those who have reached the next realm. */
function seatFor({ allinfo, role }: Player) {
  const { SwordMonster } = Config.Data;
  const beaten = SwordMonster.find(({ id }) => id === allinfo.swordInfo?.id);
  if (!beaten) return SwordMonster[0];
  const next = Config.getSwordMonster(beaten.nextId);
  return next && (next.realm === beaten.realm || next.realmShow <= role.base.realmId) ? next : beaten;
}

const isLast = ({ TitleId }: Seat) => !!TitleId;

/** One of those who live in the step's realm wants its last seat; after each fight for it a stronger one. */
function claimantOf(world: World, seat: Seat) {
  const people = [...neighbours(world).values()].filter(({ role }) => role.base.realmId === seat.realmShow).reverse();
  return people[lastSeatOf(world, seat).beaten % people.length] as Player | undefined;
}

/**
 * The player who holds it: as long as he wears its title, and no higher step is open to him. So nobody bars the way of
 * those who come after him.
 */
function championOf(world: World, seat: Seat) {
  const { champion, until = 0 } = lastSeatOf(world, seat);
  return champion && until > world.now() && seatFor(champion) === seat ? champion : undefined;
}

/** While no player has it, one of them does. */
const holderOf = (world: World, seat: Seat) => championOf(world, seat) ?? claimantOf(world, seat);

function lastSeat(player: Player): ServerSwordInfo {
  const holder = holderOf(player.world, seatFor(player));
  if (!holder) return { isMonsters: true };
  const { id, allinfo, role, serverName } = holder;
  return { id, info: { ...role.base, skin: allinfo.skin, serverName }, propList: allinfo.playerProps };
}

const standing = (player: Player) => {
  player.allinfo.swordInfo ??= {};
  return player.allinfo.swordInfo;
};

// The temple

const progress = ({ allinfo }: Player) => {
  allinfo.taoist ??= {};
  return allinfo.taoist;
};

/** The pay of the seat that was won last, once for each day on which he has fought there. */
function claimPay(player: Player): Items {
  const { id = 0, dailyAward, challengeNum } = standing(player);
  if (dailyAward) fail('ErrRewardDrawn');
  if (!challengeNum) fail('ErrParam');
  player.allinfo.swordInfo = { ...standing(player), dailyAward: true };
  return (Config.getSwordMonster(id) ?? Config.Data.SwordMonster[0]).rewards;
}

export const handlers = {
  cjgInfo(player) {
    const { attackTimes, score } = records(player);
    return { attackTimes, score };
  },

  cjgAttack(player) {
    const { attackTimes = 0, maxHurt } = records(player);
    const { cjgFightLimit, cjgFightLimitMonthCard } = Config.Data.ConstServer;
    if (attackTimes >= (hasMonthCard(player) ? cjgFightLimitMonthCard : cjgFightLimit)) fail('ErrTimesUsedUp');
    const guest = fighterOf(player);
    const battle = duel(player.world, guest, keeperFor(guest), 'BT_CJG');
    const harm = harmIn(battle);
    const boxes = boxesFor(player, harm);
    const sure = Config.Data.CjgDropMust[Math.min(attackTimes, Config.Data.CjgDropMust.length - 1)].reward;
    player.allinfo.cjg = {
      attackTimes: attackTimes + 1,
      score: long(Math.max(harm, bestOfToday(player))),
      maxHurt: long(Math.max(harm, number(maxHurt))),
      currHurt: long(harm),
      packCount: boxes.length,
    };
    // Nobody beats the keeper; who comes home with something has won.
    return { battle: { ...battle, win: true }, items: give(player, merge([sure, ...boxes])), info: player.allinfo.cjg };
  },

  cjgRank: contest.list,

  swordInfo: (player) => ({ swordInfo: standing(player), serverSwordInfo: lastSeat(player) }),

  swordChallenge(player) {
    const seat = seatFor(player);
    const { id = 0, challengeNum = 0 } = standing(player);
    const { world } = player;
    const top = isLast(seat) ? lastSeatOf(world, seat) : undefined;
    // Whoever holds the seat defends it.
    const rival = top && (championOf(world, seat) === player ? claimantOf(world, seat) : holderOf(world, seat));
    const battle = duel(world, fighterOf(player), rival ? fighterOf(rival) : monster(seat.monsterId), 'BT_SWORD_WAR');
    const isNew = battle.win && seat.id > id;
    player.allinfo.swordInfo = { ...standing(player), challengeNum: challengeNum + 1, id: battle.win ? seat.id : id };
    const title = top && battle.win ? entitle(player, seat.TitleId, true) : undefined;
    if (title) Object.assign(top!, { champion: player, until: number(title.expireTime), beaten: top!.beaten + 1 });
    else if (top?.champion === player) top.champion = undefined;
    return {
      battle,
      swordInfo: player.allinfo.swordInfo,
      rewards: rewardsOf(player, isNew ? seat.rewards : []),
      appellationInfo: title,
      serverSwordInfo: lastSeat(player),
    };
  },

  swordDailyAwardReceive(player) {
    const rewards = rewardsOf(player, claimPay(player));
    return { swordInfo: player.allinfo.swordInfo, rewards };
  },

  taoistAttack(player) {
    const { tplId = 0 } = progress(player);
    const gate = tplId ? Config.getNanYG(Config.getNanYG(tplId)!.nextId) : Config.Data.NanYG[0];
    if (!gate) return fail('ErrStageNotFound');
    if (gate.unlockRealm > player.role.base.realmId) fail(realmTooLow);
    const battle = duel(player.world, fighterOf(player), monster(gate.enmeyId), 'BT_Taoist');
    if (battle.win) player.allinfo.taoist = { ...progress(player), tplId: gate.id };
    return { battle, data: progress(player), items: battle.win ? give(player, gate.rewards) : [] };
  },

  taoistSweep(player) {
    const { tplId = 0, sweepTimes = 0 } = progress(player);
    const { quickPrice, quickRewards } = Config.getNanYG(tplId) ?? fail('ErrStageNotPass');
    const limit = Config.Data.ConstServer.nanYgFightCountLimit[hasMonthCard(player) ? 1 : 0];
    if (sweepTimes >= limit) fail('ErrTimesUsedUp');
    const [cost, price] = quickPrice[sweepTimes];
    if (price) spend(player, [[cost, price]]);
    player.allinfo.taoist = { tplId, sweepTimes: sweepTimes + 1 };
    return { items: give(player, quickRewards) };
  },
} satisfies Handlers;

export function newDay(player: Player) {
  if (bestOfToday(player)) reward(player, 'MT_CJG_RANK', contest.final(player), Config.Data.CjgRankRewards);
  player.allinfo.cjg = { ...records(player), attackTimes: 0, score: undefined };
  player.allinfo.taoist = { ...progress(player), sweepTimes: 0 };
  sendOn(player, leftBehind, () => claimPay(player));
  player.allinfo.swordInfo = { ...standing(player), dailyAward: false, challengeNum: 0 };
  push(player, { notifySwordInfo: { swordInfo: player.allinfo.swordInfo } });
}

/** Who has come far has two gates behind him. */
export function start(player: Player) {
  player.allinfo.taoist = player.isRich ? { tplId: 2 } : {};
  player.allinfo.swordInfo = player.isRich ? { id: 2 } : {};
  player.allinfo.cjg = {};
}

const page = '江湖';

export const commands: Record<string, Command> = {
  GmCjg: {
    page,
    rows: ({ allinfo: { cjg } }) => [
      {
        name: '藏经阁',
        tips: '今日已打几回',
        param: `${cjg?.attackTimes ?? 0}`,
        choices: ['0', '4', '6', '8'].map((times) => [`${times}回`, times]),
        now: `${cjg?.attackTimes ?? 0}`,
      },
    ],
    run(player, times) {
      player.allinfo.cjg = { ...records(player), attackTimes: numberIn(times) };
    },
  },
  GmSword: {
    page,
    rows: ({ allinfo: { swordInfo } }) => [
      {
        name: '论剑峰',
        tips: '胜过哪一席，1 至 30；俸禄重新可领',
        param: `${swordInfo?.id ?? 0}`,
        choices: [
          ['未登', '0'],
          ['聚气四席', '4'],
          ['聚气顶席', '5'],
          ['归阳顶席', '30'],
        ],
        now: `${swordInfo?.id ?? 0}`,
      },
    ],
    run(player, id) {
      const seat = numberIn(id) && known(Config.getSwordMonster(numberIn(id))).id;
      player.allinfo.swordInfo = { id: seat, challengeNum: 1 };
      push(player, { notifySwordInfo: { swordInfo: player.allinfo.swordInfo } });
    },
  },
  GmTaoist: {
    page,
    rows: ({ allinfo: { taoist } }) => [
      {
        name: '南岩观',
        tips: '过了第几关 & 今日速战几回',
        param: `${taoist?.tplId ?? 0}&${taoist?.sweepTimes ?? 0}`,
        choices: [
          ['从头', '0&0'],
          ['半山', '12&0'],
          ['圆满', '24&0'],
        ],
      },
    ],
    run(player, gate, sweeps = '0') {
      const tplId = numberIn(gate) && known(Config.getNanYG(numberIn(gate))).id;
      player.allinfo.taoist = { tplId, sweepTimes: numberIn(sweeps) };
    },
  },
};
