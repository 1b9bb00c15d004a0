/** The fights of the lion-king contest: its board, blows at defenders, firecrackers. */
import type { GangBaseDTO } from '../../src/proto/server';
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
  push,
  rewardsOf,
  spend,
  type World,
} from '../game';
import {
  type Contest,
  constant,
  contest,
  defenderInfo,
  type Fighter,
  goOn,
  guildInfo,
  type Lion,
  lionInfo,
  lionOf,
  rankIn,
  rankOfFighter,
  recordOf,
  tellGuild,
} from '../lions';

/**
 * The numbered reasons go through `fail`, the same way as its named errors such as 'ErrItemLack'.
 */
const notInContest = 900;
const noFightNow = 903;
const otherGroup = 904;
const ownLion = 905;
const noSuchLion = 906;
const allFallen = 908;
const othersStand = 913;

/**
 * Only products of this payment type count for the guild in `sold`.
 */
const payments = 37;

const fighterOf = ({ role, allinfo }: Player): Fighter => ({ base: role.base, skin: allinfo.skin });

/** Refuses who cannot fight now. */
function arenaOf(player: Player) {
  // The order decides which refusal is heard: outside a fight everybody gets `noFightNow`, with or
  // without a guild. Later code can rely on `own` being set.
  const all = contest(player.world);
  if (!all.isFighting) fail(noFightNow);
  const own = lionOf(player) ?? fail(notInContest);
  // `others` holds the rest of the own group, fallen lions included, while `standing` keeps just
  // those with a defender left to meet a blow.
  const others = all.group(own.group).filter((lion) => lion !== own);
  return { all, own, others, standing: others.filter((lion) => lion.standing) };
}

type Arena = ReturnType<typeof arenaOf>;

/**
 * The own lion has to be tested before the group, because `others` leaves it out and it would
 * otherwise be refused as one of another group.
 */
function rivalIn({ all, own, others }: Arena, id: number) {
  const lion = all.lions.get(id) ?? fail(noSuchLion);
  if (lion === own) fail(ownLion);
  if (!others.includes(lion)) fail(otherGroup);
  return lion;
}

/** With strength, or with tokens when that is spent; these cost more each time. */
function payBlow(player: Player, kind = 1) {
  const record = recordOf(player);
  // Strength that is missing or 0 is refused here and does not fall back to tokens; the caller has
  // to ask for another kind.
  if (kind === 1) {
    if (!record.power) fail('ErrItemLack');
    record.power!--;
    return recordOf(player);
  }
  const { useNum = 0 } = record;
  const prices = constant(4).value2 as number[][];
  // The last row that starts at or below `useNum` sets the price, so the rows must ascend. With
  // rows starting at 0, 5 and 10, a `useNum` of 7 pays the row of 5. If no row has started yet,
  // the first one holds.
  const [, item, count] = prices.findLast(([from]) => from <= useNum) ?? prices[0];
  spend(player, [[item, count]]);
  record.useNum = useNum + 1;
  return record;
}

/**
 * The draw moves the harm by up to a tenth either way, and the result is rounded up to a whole
 * number. Strength 1000, a lion's factor of 1.2 and a draw of 0.5 give 1000 * 1.2 * 1.0 = 1200.
 */
const blowOf = (player: Player, { strength }: Lion) =>
  Math.ceil(contest(player.world).strengthOf(player) * strength * (0.9 + player.world.random() * 0.2));

/** Firecrackers frighten whole lions. */
function crack(player: Player, { all, own }: Arena, lions: readonly Lion[]) {
  // One price is paid however many lions are struck, and it is paid before the first strike.
  spend(player, [constant(18).value1]);
  // At least what their box says.
  const harm = all.strengthOf(player) * constant(19).value;
  // Each lion takes the full harm, not a share of it, and there is no random part as in `blowOf`.
  // The board and the rank are read after the loop, so they show the outcome.
  for (const to of lions) all.strike({ by: fighterOf(player), from: own, to, harm });
  return {
    gangList: all.group(own.group).map((lion) => lionInfo(all, lion)),
    rewards: rewardsOf(player, constant(21).value2 as Items),
    groupRank: all.group(own.group).indexOf(own) + 1,
  };
}

/**
 * `place` counts from 0 and the rank from 1. The parameters fit the callback of `map`, which hands
 * over the index as second argument; keep that order.
 */
const baseOf = (lion: Lion, place: number): GangBaseDTO => ({
  id: long(lion.id),
  rank: place + 1,
  level: lion.guildLevel,
  name: lion.name,
  masterName: lion.master,
  flag: lion.flag,
  members: lion.members,
  power: long(lion.power),
  serverName: lion.serverName,
});

export const handlers = {
  lionKingInfo(player) {
    const all = contest(player.world);
    const own = lionOf(player);
    // The best fighter and the first three guilds are given out only in stage 8. Before that the
    // one is undefined and the other empty.
    const isOver = all.stage === 8;
    return {
      lionKingUserInfo: recordOf(player),
      lionKingServerInfo: player.allinfo.lionKingServerInfo,
      myGangRank: own ? all.ranking.indexOf(own) + 1 : 0,
      maxNum: all.lions.size,
      lionKingGangInfo: own && guildInfo(own),
      members: isOver ? all.bestFighters.slice(0, 1).map(rankOfFighter)[0] : undefined,
      gangs: isOver ? all.ranking.slice(0, 3).map(rankIn(all)) : [],
    };
  },

  lionKingGangRank(player) {
    const all = contest(player.world);
    const own = lionOf(player);
    // The list keeps the order of `ranking`, so the index of the own lion there also finds its
    // entry here.
    const gangRank = all.ranking.map(baseOf);
    return { gangRank, myGangInfo: own && gangRank[all.ranking.indexOf(own)] };
  },

  lionKingEnterFight(player, { groupNum = 0 }) {
    const all = contest(player.world);
    // Looking at a board needs stage 2 or later, not a running fight, and no guild either.
    if (all.stage < 2) fail(noFightNow);
    const own = lionOf(player);
    const groupNums = all.groups;
    // A group number of 0 means no choice: then the own group is shown, or the first one for those
    // without a lion.
    const chooseGroupNum = groupNum || own?.group || groupNums[0];
    const lions = all.group(chooseGroupNum);
    // This also guarantees that `lions[0]` exists when its court is read below.
    if (!lions.length) fail(otherGroup);
    return {
      lionKingUserInfo: recordOf(player),
      gangList: lions.map((lion) => lionInfo(all, lion)),
      groupRank: own && all.group(own.group).indexOf(own) + 1,
      myGang: own && lionInfo(all, own),
      groupNums,
      battlefieldType: lions[0].court,
      myGroupNum: own?.group,
      chooseGroupNum,
    };
  },

  lionKingSelectGang(player, { gangId }) {
    const arena = arenaOf(player);
    const lionKingUserInfo = recordOf(player);
    // No guild id stands for the system's lion, which can be met only when no other lion of the
    // group stands.
    if (!number(gangId)) {
      if (arena.standing.length) fail(othersStand);
      return { isSystem: true, lionKingUserInfo };
    }
    const lion = rivalIn(arena, number(gangId));
    // A fallen lion can still be looked at, without `roleInfo`; `lionKingFight` refuses it.
    const roleInfo = lion.standing && defenderInfo(lion.standing);
    return { roleInfo, lionKingUserInfo, gangInfo: lionInfo(arena.all, lion) };
  },

  lionKingFight(player, { fightUserId = 0, fightType, gangId }) {
    const arena = arenaOf(player);
    const { all, own, standing } = arena;
    const isSystem = !number(gangId);
    if (isSystem && standing.length) fail(othersStand);
    const to = isSystem ? undefined : rivalIn(arena, number(gangId));
    if (to && !to.standing) fail(allFallen);
    // This must be read before the strike, which may bring another defender forward. It tells
    // whether the player met the defender he had seen.
    const isSame = to?.standing?.base.id === fightUserId;
    // Payment comes after the refusals above, so a blow that is turned down there costs nothing. A
    // missing `fightType` pays with strength.
    const lionKingUserInfo = payBlow(player, fightType);
    const { fallen, next } = all.strike({ by: fighterOf(player), from: own, to, harm: blowOf(player, own) });
    // The prize of constant 5 comes once for each blow, that of constant 6 once for each fallen
    // defender: two fallen bring it twice. `merge` then joins them.
    const prizes = [...(constant(5).value2 as Items), ...fallen.flatMap(() => constant(6).value2 as Items)];
    return {
      killRoleInfo: fallen,
      rewards: rewardsOf(player, merge(prizes)),
      lionKingUserInfo,
      roleInfo: next,
      isSystem,
      isSame,
      groupRank: all.group(own.group).indexOf(own) + 1,
      gangInfo: to && lionInfo(all, to),
    };
  },

  lionKingTwoFight(player, { gangId }) {
    const arena = arenaOf(player);
    const lion = rivalIn(arena, number(gangId));
    if (!lion.standing) fail(allFallen);
    return { ...crack(player, arena, [lion]), gangId: long(lion.id) };
  },

  lionKingTenFight(player) {
    const arena = arenaOf(player);
    const { standing } = arena;
    if (!standing.length) fail(allFallen);
    const [most] = constant(20).value1;
    const start = Math.floor(player.world.random() * standing.length);
    // The list is turned to begin at the random start and then cut, so no lion is struck twice.
    // With A to E standing, start 3 and at most 3, D, E and A are struck; if fewer stand than
    // allowed, all are.
    const struck = [...standing.slice(start), ...standing.slice(0, start)].slice(0, most);
    return { ...crack(player, arena, struck), gangIds: struck.map(({ id }) => long(id)) };
  },
} satisfies Handlers;

export function start(player: Player) {
  // The result is dropped; the call is made for what `recordOf` does to the player's record.
  if (events(player.world).lionKing.isOpen) recordOf(player);
}

/** Others fight on, and strength comes back. */
export function live(world: World) {
  // This runs even while the event is closed; only the notices below depend on it.
  goOn(world);
  if (!events(world).lionKing.isOpen) return;
  for (const player of world.players.values()) {
    if (!player.isInGame) continue;
    const { lionKingUserInfo: before } = player.allinfo;
    // The values are copied out before `recordOf` runs, since it may change the same object and a
    // later comparison would then see no difference.
    const { power, gangId } = before ?? {};
    const userInfo = recordOf(player);
    const isSame = userInfo === before && userInfo.power === power && number(userInfo.gangId) === number(gangId);
    if (!isSame) push(player, { lionKingPlayerInfoNotify: { userInfo } });
  }
}

/** What members buy for the contest counts for the whole guild. */
export function sold(player: Player, product: number) {
  const lion = events(player.world).lionKing.isOpen && lionOf(player);
  if (!lion || Config.getpayment(product)?.type !== payments) return;
  // Each purchase adds an entry at the front, even from the same member, because gifts are
  // unlocked by the length of this list.
  lion.patrons.unshift(player.role.base);
  tellGuild(player.world, lion);
}

const states: Record<string, (player: Player, all: Contest, own: Lion) => void> = {
  // With `useNum` back at 0, the token prices begin again at their first row.
  rest: (player) => Object.assign(recordOf(player), { power: constant(9).value, useNum: 0 }),
  tire: (player) => Object.assign(recordOf(player), { power: 0 }),
  // The last defender of each rival in the group is spared; the own lion is passed over here and
  // in `fall`.
  last(_, all, own) {
    for (const lion of all.group(own.group))
      if (lion !== own) for (const defender of lion.defenders.slice(0, -1)) defender.left = 0;
  },
  fall(_, all, own) {
    for (const lion of all.group(own.group)) if (lion !== own) for (const defender of lion.defenders) defender.left = 0;
  },
};

export const commands: Record<string, Command> = {
  GmLionKing: {
    page: '活动',
    rows: () => [
      {
        name: '狮王擂台',
        tips: '台上各家还剩多少力气',
        choices: [
          ['精神饱满', 'rest'],
          ['力气用尽', 'tire'],
          ['各剩一人', 'last'],
          ['只剩官狮', 'fall'],
        ],
      },
    ],
    run(player, what) {
      // An unknown state changes nothing, and the lion is not even looked up, as the optional call
      // skips its arguments. For the known ones a player without a lion is refused, even where
      // only his record is touched.
      states[what]?.(player, contest(player.world), lionOf(player) ?? fail(notInContest));
      push(player, { lionKingPlayerInfoNotify: { userInfo: recordOf(player) } });
    },
  },
};
