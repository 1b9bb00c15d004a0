/** What is sold only while an event is held, or in some stages of it. */
import { type EventName, events } from './events';
import { canUsePass } from './gambling';
import { fail, type Player } from './game';
import { lionOf } from './lions';

const [notYet, isOver, notIn] = [19016, 19017, 860];

interface Fair {
  event: EventName;
  /** All, if there are none. */
  stages?: readonly number[];
  /** A `type` of `ShopItems`, or a single item. */
  goods: readonly number[];
  /** A `type` of `payment`, or a single product. */
  packs?: readonly number[];
  /** Packs are for who takes part; others could do nothing with them. */
  isFor?(player: Player): boolean;
}

/** In a contest until its last fight. */
const rounds = [1, 2, 3, 4, 5, 6, 7];
/** Each turn of the luminaries comes alone, and once a week with all others. */
const turn = (stage: number, goods: readonly number[], packs?: readonly number[]): Fair => ({
  ...{ event: 'qiYao', stages: [stage, 7], goods, packs },
});

const fairs: readonly Fair[] = [
  { event: 'openServer', goods: [9, 100], packs: [9] },
  { event: 'zhaoShi', goods: [150], packs: [15] },
  { event: 'moLi', goods: [160], packs: [16] },
  { event: 'linMo', goods: [170], packs: [17] },
  { event: 'divine', goods: [230], packs: [23] },
  { event: 'cricketVirtues', goods: [265], packs: [26] },
  turn(1, [28, 260]),
  turn(2, [280], [28]),
  turn(3, [290], [29]),
  turn(4, [300], [30]),
  turn(5, [310], [31]),
  turn(6, [270], [27]),
  { event: 'chessWarFirst', stages: rounds, goods: [240], packs: [24] },
  { event: 'chessWar', stages: rounds, goods: [250], packs: [25] },
  { event: 'lionKing', stages: rounds, goods: [340], packs: [37], isFor: (player) => !!lionOf(player) },
  { event: 'tongRenXiang', stages: rounds, goods: [330], packs: [33, 35] },
  // The pass still pays when the prizes are out.
  { event: 'cricketGambling', goods: [320], packs: [32, 12430], isFor: canUsePass },
  // A fight more.
  { event: 'southGate', stages: [3], goods: [4010260] },
];

/** The event to which one of these belongs, if there is one. */
export const fairOf = (kind: 'goods' | 'packs', ...marks: readonly number[]) =>
  fairs.find((fair) => fair[kind]?.some((mark) => marks.includes(mark)));

/** Refuses what nobody can use any more: its event, or its part of it, is over. */
export function mustBeOnSale({ world }: Player, fair?: Fair) {
  if (!fair) return;
  const { stage, isOpen } = events(world)[fair.event];
  const { stages = [stage] } = fair;
  if (!isOpen || !stages.includes(stage)) fail(isOpen && stage < stages[0] ? notYet : isOver);
}

/** The same for packs, and refuses who only watches. */
export function mustServe(player: Player, fair?: Fair) {
  mustBeOnSale(player, fair);
  if (fair?.isFor && !fair.isFor(player)) fail(notIn);
}
