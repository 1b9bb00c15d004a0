/** The bag: boxes that are opened, and chips that are put together. */
import { restore, tell } from '../alley';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  number,
  numberIn,
  type Player,
  rewardsOf,
  spend,
} from '../game';

/** Types of items that can be used, after the table `Item`. */
const box = 3;
const chip = 4;
const choice = 6;
const lot = 7;

/** So many boxes are drawn one by one; of more, each thing comes equally often. */
const mostDraws = 10_000;

const times = (items: Items, count: number) => items.map(([id, each]) => [id, each * count]);

/** One thing out of each box, as luck will have it; equal ones are counted together. */
function draw({ world }: Player, contents: Items, count: number) {
  const won = new Map<number, number>();
  const rounds = Math.ceil(Math.max(count - mostDraws, 0) / contents.length);
  if (rounds) for (const [id, each] of contents) won.set(id, (won.get(id) ?? 0) + each * rounds);
  for (let i = rounds * contents.length; i < count; i++) {
    const [id, each] = world.oneOf(contents);
    won.set(id, (won.get(id) ?? 0) + each);
  }
  return [...won];
}

function contentsOf(player: Player, id: number, count: number): Items {
  const { type, data } = Config.getItem(id) ?? fail('ErrParam');
  if (type === box) return times(data, count);
  if (type === lot) return draw(player, data, count);
  const piece = type === chip && Config.Data.Item.find(({ chipId }) => chipId === id);
  const [[need]] = data.length ? data : [[0]];
  if (!piece || !need || count % need) fail('ErrParam');
  return [[piece.id, count / need]];
}

const isCount = (count: number) => Number.isInteger(count) && count >= 0;

/** Things that are not opened, but strengthen. */
const tonics: Record<number, (player: Player, count: number) => void> = {
  4020570(player, count) {
    restore(player, count);
    tell(player);
  },
};

export const handlers = {
  itemUse(player, { tplId = 0, count = 0 }) {
    if (!count || !isCount(count)) fail('ErrParam');
    if (tonics[tplId]) {
      spend(player, [[tplId, count]]);
      tonics[tplId](player, count);
      return { rewards: [] };
    }
    const items = contentsOf(player, tplId, count);
    spend(player, [[tplId, count]]);
    return { rewards: rewardsOf(player, items) };
  },

  itemUse2(player, { tplId = 0, param = [] }) {
    const { type, data } = Config.getItem(tplId) ?? fail('ErrParam');
    const chosen = param.filter(({ val }) => val);
    if (type !== choice || !chosen.length) fail('ErrParam');
    if (chosen.some(({ key = 0, val = 0 }) => !data[key] || !isCount(val))) fail('ErrParam');
    spend(
      player,
      chosen.map(({ val = 0 }) => [tplId, val]),
    );
    return { rewards: chosen.map(({ key = 0, val = 0 }) => ({ items: give(player, times([data[key]], val)) })) };
  },
} satisfies Handlers;

const boxes = 4030060;

/** What a smith sets out with. */
export function start(player: Player) {
  give(player, [[4030020, 1]]);
}

export const commands: Record<string, Command> = {
  GmBag: {
    page: '角色',
    rows: () => [
      {
        name: '行囊',
        tips: '行囊里的东西',
        choices: [
          ['空空如也', 'empty'],
          ['两只百宝匣', 'boxes'],
        ],
      },
    ],
    run(player, what, count = '2') {
      const things = player.allinfo.items.filter(({ tplId }) => Config.getItem(tplId!)?.showType.length);
      spend(
        player,
        things.map(({ tplId, count }) => [tplId!, number(count)]),
      );
      if (what === 'boxes') give(player, [[boxes, numberIn(count)]]);
    },
  },
};
