/** Steps through the bronze-men alley: whoever and whatever stands behind its doors. */
import { fights, infoOf, mustBeStage, mustHaveTeam, recordOf, restore, stageOf, teamOf, teams, tell } from '../alley';
import { guardOf, lootOf, remember, rivalOf, strike } from '../alleyFights';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  long,
  number,
  type Player,
  rewardsOf,
  spend,
  type World,
} from '../game';
import { neighbours } from '../neighbours';

const [noWay, nobody, isUnpaid, noBox] = [877, 878, 879, 884];
/** By the column `type` of `BronzeMenEvent`. */
const [man, boss, box, rival, merchant] = [1, 2, 3, 4, 5];
/** Below which part of a hundred each kind comes. */
const odds = [
  [man, 46],
  [boss, 58],
  [box, 80],
  [rival, 94],
  [merchant, 100],
] as const;
/** He packs up after so many seconds. */
const stay = 1800;
const wares = 35;

const levelOf = (player: Player) => known(Config.getBronzeMenLevel(recordOf(player).configId ?? 0));

/**
 * The gate for steps, fights and marks: the alley must be in one of its fighting stages and the
 * player in a team. Opening a box asks for less and does not use it.
 */
function explorerOf(player: Player) {
  mustBeStage(player, ...fights);
  mustHaveTeam(player);
  return recordOf(player);
}

function eventOf(player: Player) {
  const record = explorerOf(player);
  // An eventId of 0 stands for an empty place, so whatever needs somebody there is refused here.
  const event = Config.getBronzeMenEvent(record.eventId ?? 0) ?? fail(nobody);
  return { record, event };
}

/** Nothing stands in the way any more. */
const clear = (player: Player) => Object.assign(recordOf(player), { eventId: 0, battleInfo: undefined });

/** Leads the player to an event; each has a number of its own, so that clients let it in once. */
function meet(player: Player, id: number) {
  const { world } = player;
  const { type } = known(Config.getBronzeMenEvent(id));
  const record = recordOf(player);
  record.eventId = id;
  // Raised at each meeting, also when the same event comes twice in a row.
  record.indexId = long(number(record.indexId) + 1);
  // The former foe goes first; otherwise a box or a merchant would stand there with somebody to
  // fight.
  record.battleInfo = undefined;
  if (type === man || type === boss) record.battleInfo = guardOf(id);
  if (type === rival) {
    const own = teamOf(player);
    const others = [...teams(world).values()].filter((team) => team !== own).flatMap(({ members }) => members);
    // Without members in other teams the neighbours stand in, so that there is still somebody to
    // choose from.
    const people = others.length ? others : [...neighbours(world).values()];
    const distance = ({ role }: Player) => Math.abs(number(role.base.power) - number(player.role.base.power));
    // Sorted by distance in power, whether stronger or weaker, and one of the nearest ten is
    // drawn. toSorted leaves the list itself in its order.
    const equals = people.toSorted((a, b) => distance(a) - distance(b)).slice(0, 10);
    record.battleInfo = rivalOf(id, world.oneOf(equals));
  }
  if (type === merchant) {
    const payId = Config.Data.payment.filter((product) => product.type === wares).map((product) => product.id);
    // The offer has its own end, 1800 seconds from now, and clear does not touch it: walking past
    // the merchant leaves shopInfo in the record.
    record.shopInfo = { num: long(world.now() + stay), payId };
  }
}

function roll({ world }: Player) {
  const luck = 100 * world.random();
  // The bounds add up, so the shares are 46, 12, 22, 14 and 6 in a hundred. A draw of 50 is not
  // below 46 but below 58 and gives boss. random stays under 1, so the last bound of 100 catches
  // the rest.
  return odds.find(([, below]) => luck < below)![0];
}

export const handlers = {
  /** A step. */
  tongRenXiangForward1(player) {
    const record = explorerOf(player);
    const { id, cost } = levelOf(player);
    // One event at a time: it has to be cleared by a fight, a mark, an opened box or by passing on
    // before the next step.
    if (record.eventId) fail(noWay);
    // Strength is checked before it is taken, since restore is then called with the negative cost.
    if ((record.power ?? 0) < cost) fail('ErrItemLack');
    restore(player, -cost);
    const type = roll(player);
    // The kind is drawn first and the event afterwards among rows of that kind, so the number of
    // rows does not shift the odds.
    const here = Config.Data.BronzeMenEvent.filter(
      (event) => event.levelId === id && event.realmId === record.realmId && event.type === type,
    );
    meet(player, player.world.oneOf(here).id);
    return { playerInfo: infoOf(player) };
  },

  /** Past whatever stands there. A locked box comes along: its key may still be found. */
  tongRenXiangForward(player) {
    const { record, event } = eventOf(player);
    if (event.type === box && event.boxKey.length) {
      // Boxes are stacked by monsterId, the number that the client later sends as boxId. A box
      // that needs no key is simply left behind.
      const kept = record.boxInfo!.find(({ id }) => id === event.monsterId);
      if (kept) kept.num = long(number(kept.num) + 1);
      else record.boxInfo!.push({ id: event.monsterId, num: long(1) });
    }
    clear(player);
    return { playerInfo: infoOf(player) };
  },

  tongRenXiangFight(player) {
    // Only guards and rivals carry battleInfo, so striking at a box or a merchant is refused.
    const foe = eventOf(player).record.battleInfo ?? fail(nobody);
    const battle = strike(player, foe);
    const rewards = foe.isKill ? lootOf(player, foe) : [];
    // A foe who survives stays in the record and can be struck again or marked. Loot is reckoned
    // before the place is cleared.
    if (foe.isKill) clear(player);
    return { playerInfo: infoOf(player), battle, rewards };
  },

  /** The team hears who was too strong, and the way is free. */
  tongRenXiangMark(player) {
    const foe = eventOf(player).record.battleInfo ?? fail(nobody);
    const team = mustHaveTeam(player);
    // Whoever has a mark that was beaten but whose award is not fetched must settle that first.
    if (team.marks.some(({ baseRole, isKill, isAward }) => baseRole!.id === player.id && isKill && !isAward))
      fail(isUnpaid);
    team.mark(player, foe);
    clear(player);
    return { playerInfo: infoOf(player) };
  },

  /** The one that stands there, or one that was taken along: while the alley is open, in this run or the next. */
  tongRenXiangOpenBox(player, { boxId = 0 }) {
    mustHaveTeam(player);
    const record = recordOf(player);
    // Outside the fighting stages nothing stands here, and only a box that was taken along can be
    // opened.
    const now = fights.includes(stageOf(player.world)) ? Config.getBronzeMenEvent(record.eventId ?? 0) : undefined;
    const isHere = now?.type === box && now.monsterId === boxId;
    const kept = record.boxInfo!.find(({ id, num }) => id === boxId && number(num) > 0);
    if (!isHere && !kept) fail(noBox);
    // A kept box remembers only its monsterId, so its event is found again by that and the realm;
    // the level does not matter.
    const event = isHere
      ? now
      : known(Config.Data.BronzeMenEvent.find((row) => row.monsterId === boxId && row.realmId === record.realmId));
    // The key is paid before the box disappears from the place or the stack.
    if (event.boxKey.length) spend(player, [event.boxKey]);
    if (isHere) clear(player);
    else kept!.num = long(number(kept!.num) - 1);
    // Stacks that have come down to 0 are dropped from the record.
    record.boxInfo = record.boxInfo!.filter(({ num }) => number(num));
    const { eventAwards, randomAwards1, randomAwards2, randomAwards3 } = event;
    // Fixed awards are given whole, and each lot that has entries adds one drawn item; empty lots
    // are left out because there is nothing to draw from.
    const lots = [randomAwards1, randomAwards2, randomAwards3].filter(({ length }) => length);
    const won = [...eventAwards, ...lots.map((items) => player.world.oneOf(items))];
    const rewards = rewardsOf(player, won as Items);
    remember(player, { recordType: 'BT_RecordType_OpenBox', configId: event.id, rewardList: rewards });
    return { playerInfo: infoOf(player), rewards };
  },
} satisfies Handlers;

/** Strength comes back with time, also to those who are away. */
export function live(world: World) {
  if (!stageOf(world)) return;
  for (const player of world.players.values()) {
    // Read anew each time, because restore may move it on; 0 or nothing means that no recovery is
    // due.
    const next = () => number(recordOf(player).powerRecoverTime);
    if (!next() || next() > world.now()) continue;
    // Catches up on several points if more than one has come due. restore has to move the time on
    // or clear it, or this loop would not end.
    while (next() && next() <= world.now()) restore(player, 1);
    if (player.isInGame) tell(player);
  }
}

const kinds: Record<string, number> = { man, boss, box, rival, merchant };

export const commands: Record<string, Command> = {
  GmAlleyMeet: {
    page: '活动',
    rows: () => [
      {
        name: '铜人巷门后',
        tips: '下一扇门后是谁；先要在巷中',
        choices: [
          ['铜人', 'man'],
          ['镇关', 'boss'],
          ['木匣', 'box'],
          ['银匣', 'box&1'],
          ['别家', 'rival'],
          ['游商', 'merchant'],
          ['无人', ''],
        ],
      },
    ],
    run(player, who, place = '0') {
      const record = recordOf(player);
      // A player who has not entered yet gets the first level, so that the search below has one to
      // match.
      record.configId ||= Config.Data.BronzeMenLevel[0].id;
      const here = Config.Data.BronzeMenEvent.filter(
        ({ levelId, realmId, type }) =>
          levelId === record.configId && realmId === record.realmId && type === kinds[who],
      );
      // place counts from 0 among the rows that match, so 1 means the second of them.
      if (who) meet(player, known(here[Number(place)]).id);
      else clear(player);
      tell(player);
    },
  },
};
