import { readdirSync } from 'node:fs';
import type { Game } from '../e2e/game';
import type { PanelKey } from '../src/ui';
import { figure, middle } from '../tools/figure';
import { onBuiltGame, outDir } from './home';
import type {} from './screens.page';

/** What a player looks at for long. */
const wanted: PanelKey[] = [
  ...(['PanelMain', 'PanelForgeDesk', 'PanelLevel', 'PanelFightMain', 'PanelKungfu', 'PanelMeridiansNew'] as const),
  ...(['PanelBag', 'PanelRoleInfoNew', 'PanelSkin', 'PanelJingLianMain', 'PanelChat', 'PanelMail'] as const),
  ...(['PanelJiangHu', 'PanelShiJing', 'PanelGang', 'PanelGangShop', 'PanelFriends', 'PanelActPayMain'] as const),
  ...(['PanelCuZhiMain', 'PanelCuzhiNanMain', 'PanelFightCuZhi', 'PanelBoXiFight', 'PanelTongJiLing'] as const),
  ...(['PanelChessWarFight', 'PanelTongRenMap', 'PanelTongRenFight', 'PanelShiWangZhengBa'] as const),
  ...(['PanelYwt', 'PanelYxl', 'PanelYyq', 'PanelZxlNew', 'PanelFightCjg', 'PanelFightLjf', 'PanelFightNyg'] as const),
];

/** A quarter of a frame, in ms. */
const goal = 1000 / 60 / 4;
const frames = 60;

/** The built game with `screens` in its page. */
export const onScreens = <T>(measure: (game: Game) => Promise<T>) =>
  onBuiltGame(
    async (game) => {
      const file = readdirSync(`${outDir}/assets`).find((name) => name.startsWith('screens'));
      await game.page.evaluate(async (path) => {
        globalThis.screens = await (await import(path)).gather();
      }, `/assets/${file}`);
      // A small picture, so that software that stands in for a graphics card keeps up.
      await game.page.setViewportSize({ width: 75, height: 134 });
      return measure(game);
    },
    ({ page }) => page.addInitScript('console.info = () => {}'),
    ['bench/screens.page.ts'],
  );

interface Event {
  name: string;
  ts: number;
  dur: number;
  /** Processor time; tasks that take next to none have no figure. */
  tdur?: number;
  tid: number;
  pid: number;
}

/** Processor times in ms, while the screen opens and afterwards. */
async function look({ page }: Game, key: PanelKey) {
  const browser = page.context().browser()!;
  await browser.startTracing(page, { categories: ['toplevel', 'devtools.timeline', 'blink.user_timing'] });
  await page.evaluate(
    async ([key, frames]) => {
      performance.mark('begins');
      await screens.open(key);
      // Until its body has grown and its figures move.
      await new Promise((done) => setTimeout(done, 1000));
      performance.mark('stands');
      for (let i = 0; i < frames; i++) await new Promise(requestAnimationFrame);
      performance.mark('ends');
      screens.close();
    },
    [key, frames] as const,
  );
  const { traceEvents } = JSON.parse(`${await browser.stopTracing()}`) as { traceEvents: Event[] };
  const [begins, stands, ends] = ['begins', 'stands', 'ends'].map(
    (mark) => traceEvents.find(({ name }) => name === mark)!,
  );
  const between = (from: Event, to: Event, what: RegExp) =>
    traceEvents.filter(
      ({ name, tid, pid, ts }) =>
        what.test(name) && tid === from.tid && pid === from.pid && ts >= from.ts && ts < to.ts,
    );
  const drawn = between(stands, ends, /^FireAnimationFrame$/);
  return {
    key,
    longest: Math.max(...between(begins, stands, /RunTask$/).map(({ tdur = 0 }) => tdur / 1000)),
    frame: between(stands, ends, /RunTask$/)
      .filter(({ ts, dur }) => drawn.some((frame) => frame.ts >= ts && frame.ts < ts + dur))
      .map(({ tdur = 0 }) => tdur / 1000),
  };
}

/** Processor time of a frame of each main screen, against a quarter of a frame, and of the longest task while it opens. */
export default async function measure() {
  const found = await onScreens(async (game) => {
    const found: Awaited<ReturnType<typeof look>>[] = [];
    for (const key of wanted) found.push(await look(game, key));
    return found;
  });
  found.sort((a, b) => middle(b.frame) - middle(a.frame));
  const [{ key, frame }] = found;
  return [
    figure('screens', `a frame of ${key}, the slowest of ${found.length},`, frame, goal, 'it may take'),
    ...found.map(
      ({ key, longest, frame }) =>
        `  ${key}: a frame ${middle(frame).toFixed(1)} ms, the longest task of its opening ${Math.round(longest)} ms`,
    ),
  ];
}
