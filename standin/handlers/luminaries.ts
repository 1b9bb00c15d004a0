/** Turns of the luminaries: what counts in each, and what it brings. */
import { decodeQiYaoType } from '../../src/proto/server';
import { type EventName, events } from '../events';
import {
  type Command,
  Config,
  fail,
  flush,
  type Handlers,
  type Items,
  long,
  numberIn,
  type Player,
  push,
  rewardsOf,
  store,
} from '../game';
import { leftBehind, sendOn } from './mail';

/** The stage in which all are on. */
const all = 7;
const kinds = [1, 2, 3, 4, 5, 6];

interface Turn {
  score: number;
  taken: number[];
}

/** In one stage of the event. */
const records = store(() => ({ start: 0, stage: 0, turns: {} as Record<number, Turn> }));

function isNow({ world }: Player, record: { start: number; stage: number }) {
  const { start, stage } = events(world).qiYao;
  return record.start === start && record.stage === stage;
}

/** Each turn begins anew, also that which all have together. */
function turnOf(player: Player, kind: number) {
  const record = records(player);
  const { start, stage } = events(player.world).qiYao;
  if (!isNow(player, record)) Object.assign(record, { start, stage, turns: {} });
  record.turns[kind] ??= { score: 0, taken: [] };
  return record.turns[kind];
}

const isHeld = ({ world }: Player, kind: number) => [kind, all].includes(events(world).qiYao.stage);

const eventsOf = (player: Player) =>
  kinds
    .filter((kind) => isHeld(player, kind))
    .map((kind) => {
      const { score, taken } = turnOf(player, kind);
      const endTime = long(events(player.world).qiYao.stageEnd);
      return { eventType: decodeQiYaoType[kind]!, endTime, taskScore: score, awardIds: taken };
    });

/** Deeds of a kind count while it has its turn. The client hears of it before the answer to what has brought them. */
export function countTurn(player: Player, kind: number, more: number) {
  if (!isHeld(player, kind)) return;
  turnOf(player, kind).score += more;
  push(player, { newQiYaoEventScoreNotify: { qiYaoEvents: eventsOf(player) } });
  flush(player);
}

export const handlers = {
  newQiYaoEventInfo: (player) => ({ qiYaoEvents: eventsOf(player) }),

  newQiYaoEventAward(player, { awardId = 0, eventId = 0 }) {
    const target = Config.getQiYaoReward(awardId) ?? fail('ErrParam');
    const { score, taken } = turnOf(player, eventId);
    if (!isHeld(player, eventId) || target.TargetType !== eventId) fail('ErrNotFoundQiYaoData');
    if (taken.includes(awardId)) fail('ErrRewardDrawn');
    if (score < target.TargetCount) fail('ErrTaskNotFinished');
    taken.push(awardId);
    return { rewards: rewardsOf(player, target.rewards as Items), qiYaoEvents: eventsOf(player) };
  },

  /** This world holds all of them together, never one alone. */
  qiYaoEventInfo: () => ({}),
} satisfies Handlers;

/** What turns that are over have brought, once. */
function claimPast(player: Player): Items {
  const record = records(player);
  if (isNow(player, record)) return [];
  return Object.entries(record.turns).flatMap(([kind, { score, taken }]) => {
    const open = Config.Data.QiYaoReward.filter(
      ({ id, TargetType, TargetCount }) => TargetType === Number(kind) && TargetCount <= score && !taken.includes(id),
    );
    taken.push(...open.map(({ id }) => id));
    return open.flatMap(({ rewards }) => rewards as Items);
  });
}

export function over(player: Player, event: EventName) {
  if (event === 'qiYao') sendOn(player, leftBehind, () => claimPast(player));
}

export const commands: Record<string, Command> = {
  GmTurn: {
    page: '活动',
    rows: () => [
      {
        name: '七曜功绩',
        tips: '正在轮值的各添这么多功绩',
        param: '10',
        choices: [
          ['十功', '10'],
          ['百功', '100'],
        ],
      },
    ],
    run(player, more) {
      for (let kind = 1; kind < all; kind++) countTurn(player, kind, numberIn(more));
    },
  },
};
