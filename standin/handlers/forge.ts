/** The forge: its pieces, its level, and what becomes of them. */
import type { EquipDTO } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  known,
  number,
  numberIn,
  type Player,
  push,
  spend,
} from '../game';
import { countPower } from '../power';
import { forge, forgeFirst } from '../smith';
import { Deed, did, reached } from './tasks';
import { hasLifeCard } from './tracks';

const levelTooLow = 503;
const levelIsLast = 520;

/** In ms. */
const admiration = 1500;

const charcoal = 4020010;
const silver = 4010010;
/**
 * Rank below 1 is priced as 1, and each level adds a quarter of the base. With a coefficient of 45
 * and level 2 that is 4.5 * 1.5 = 6.75, rounded up to 7.
 */
const priceOf = ({ rank = 1, level = 1 }: EquipDTO) => {
  const { coefficient } = Config.getEquipQualityTable_level(Math.max(rank, 1))[0];
  return Math.ceil((coefficient / 10) * (1 + level / 4));
};

/**
 * Both ids are turned into numbers before they are compared, as they may come in different forms.
 * The stored piece itself is returned, so callers can change it and sell can recognise it.
 */
const find = ({ allinfo }: Player, id?: EquipDTO['id'] | number) =>
  allinfo.equips.find((piece) => number(piece.id) === number(id)) ?? fail('ErrEquipNotFound');

function sell(player: Player, pieces: readonly EquipDTO[]) {
  const { allinfo } = player;
  // Pieces are matched as objects, not by id, so they must come from the player's own list; a copy
  // would be paid for and stay.
  allinfo.equips = allinfo.equips.filter((piece) => !pieces.includes(piece));
  return give(player, [[silver, pieces.reduce((sum, piece) => sum + priceOf(piece), 0)]]);
}

/**
 * Worn pieces take no place. With 5 places, 2 purchases of 3 each, 10 for the card and 4 pieces
 * waiting, 5 + 6 + 10 - 4 = 17 are free. The result can fall below 0, for example when a card no
 * longer counts.
 */
const roomOf = (player: Player) => {
  const { forgeBaseEquipBlank, equipBlankOpenOnceNum, equipBlankPermanentCardNum } = Config.Data.ConstServer;
  const waiting = player.allinfo.equips.filter(({ group }) => !group).length;
  const places = forgeBaseEquipBlank + player.role.forging.buyEquipBlank * equipBlankOpenOnceNum;
  return places + (hasLifeCard(player) ? equipBlankPermanentCardNum : 0) - waiting;
};

export const handlers = {
  forging(player, { count = 1 }) {
    if (count < 1) fail('ErrParam');
    spend(player, [[charcoal, count]]);
    // The question is asked anew for each piece, so within one order the first may be the special
    // one and the others ordinary.
    const equips = Array.from({ length: count }, () =>
      player.isRich || player.allinfo.equips.length ? forge(player) : forgeFirst(player),
    );
    did(player, Deed.forging, count);
    return { equips };
  },

  forgingUp(player) {
    const { forging, base } = player.role;
    // Limit and cost stand in the row of the present level, the gift in the row of the next one.
    const { levelLimit, levelUpNeedItems } = Config.getForgeLevel(forging.level)!;
    const next = Config.getForgeLevel(forging.level + 1) ?? fail(levelIsLast);
    if (base.level < levelLimit) fail(levelTooLow);
    spend(player, levelUpNeedItems);
    forging.level = next.id;
    reached(player, Deed.forgeLevel, next.id);
    const [item, count] = next.achieveGive;
    // The gift is booked at once and only its message waits 1500 ms. unref keeps a waiting message
    // from holding the process open.
    const items = give(player, [[item, count]]);
    // First the player sees the new fire.
    setTimeout(push, admiration, player, { notifyForgingInfo: { forging, items } }).unref();
    return { forging };
  },

  equipSelect(player, { equipid, opera }) {
    const equip = find(player, equipid);
    if (equip.group) fail('ErrEquipStatusErr');
    const part = Config.getEquip(equip.tplId!)?.part;
    // Looked up before the new piece is put on; afterwards the search could find that piece itself
    // and take it off again.
    const worn = player.allinfo.equips.find(({ group, tplId }) => group && Config.getEquip(tplId!)?.part === part);
    equip.group = 1;
    if (worn) worn.group = 0;
    // Without opera the old piece goes back among the waiting ones. It has to lose its group first
    // in either case, and power is counted when both changes are made.
    const items = worn && opera ? sell(player, [worn]) : undefined;
    countPower(player);
    return { equip, items, rmEquipId: items && worn?.id };
  },

  sellEquips(player, { equipId = [] }) {
    // A repeated id leads to the same object, and the set keeps it once; otherwise sell would add
    // its price twice.
    const pieces = [...new Set(equipId.map((id) => find(player, id)))];
    if (pieces.some(({ group }) => group)) fail('ErrEquipStatusErr');
    return { items: sell(player, pieces), rmEquipId: pieces.map(({ id }) => id!) };
  },

  buyEquipBlankResult(player) {
    const { forging } = player.role;
    const [item, price, most] = Config.Data.ConstServer.equipBlankOpenParams;
    // The number of purchases is limited by the third value, while the price stays the same for
    // each.
    if (forging.buyEquipBlank >= most) fail('ErrBuyCountLack');
    spend(player, [[item, price]]);
    return { buyCount: ++forging.buyEquipBlank };
  },
} satisfies Handlers;

/** Charcoal for the first evening. */
export function start(player: Player) {
  give(player, [[charcoal, 30]]);
  if (!player.isRich) return;
  player.role.forging.level = 4;
  for (let i = 0; i < 3; i++) forge(player);
}

const fillRoom = (player: Player) => {
  // Each piece that is forged has to join the waiting ones, or the room would never run out.
  while (roomOf(player) > 0) forge(player);
};

export const commands: Record<string, Command> = {
  GmForge: {
    page: '角色',
    rows: ({ role }) => [
      {
        name: '锻造台',
        tips: '锻造台的等级',
        param: `${role.forging.level}`,
        choices: Config.Data.ForgeLevel.map(({ id }) => [`${id}级`, `${id}`] as const),
        now: `${role.forging.level}`,
      },
      {
        name: '新器',
        tips: '兵器架上的新器',
        choices: [
          ['来一件霞品', 'best&8'],
          ['堆满架子', 'full&0'],
          ['一件不留', 'none&0'],
          ['脱光', 'bare&0'],
        ],
      },
    ],
    run(player, what, value = '0') {
      // What is not one of the four words is read as a level of the forge. none spares the worn
      // pieces, bare takes them as well, so power is counted again at the end.
      const { allinfo, role } = player;
      if (what === 'best') forge(player, [[numberIn(value), 1]]);
      else if (what === 'full') fillRoom(player);
      else if (what === 'none') allinfo.equips = allinfo.equips.filter(({ group }) => group);
      else if (what === 'bare') allinfo.equips = [];
      else role.forging.level = known(Config.getForgeLevel(numberIn(what))).id;
      countPower(player);
    },
  },
};
