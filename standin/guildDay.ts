import type { GangDayDTO } from '../src/proto/server';
import { type Items, long, type World } from './game';

/** What the secret shop has on each day of the week, from Sunday on, and what its keeper asks for it in the morning. */
const bundles: readonly [price: number, items: Items][] = [
  [
    1480,
    [
      [4060214, 1],
      [4020070, 10],
      [4020240, 1],
    ],
  ],
  [
    1280,
    [
      [4020240, 2],
      [4020700, 10],
      [4020030, 50],
    ],
  ],
  [
    1180,
    [
      [4020070, 10],
      [4020010, 100],
      [4020280, 10],
    ],
  ],
  [
    1380,
    [
      [4020080, 1],
      [4020230, 5],
      [4020010, 50],
    ],
  ],
  [
    1240,
    [
      [4020710, 2],
      [4020700, 10],
      [4020200, 20],
    ],
  ],
  [
    1200,
    [
      [4060213, 2],
      [4020250, 3],
      [4020030, 50],
    ],
  ],
  [
    1320,
    [
      [4020210, 2],
      [4020200, 20],
      [4020220, 3],
    ],
  ],
];

/** How a guild finds its day: nobody has been taken in, has haggled or worked yet. */
export function beginDay(world: World): GangDayDTO {
  const [shopPrice, items] = bundles[world.weekday % 7];
  const shopItems = items.map(([tplId, count]) => ({ tplId, count: long(count) }));
  return { lastTime: long(world.today), dayJoin: 0, activeCoin: 0, shopPrice, shopItems };
}
