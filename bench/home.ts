import { build, preview } from 'vite';
import { closeBrowser, type Game, openGame } from '../e2e/game';
import { figure } from '../tools/figure';

export const outDir = '.cache/bench/home';
const goal = 1000 / 60;

/** Adds up what the page does in each frame, and what the server's messages took before it. */
function watchFrames() {
  const page = globalThis as unknown as { frames: number[] };
  const request = requestAnimationFrame.bind(globalThis);
  let last = 0;
  let heard = 0;
  page.frames = [];
  const message = Object.getOwnPropertyDescriptor(WebSocket.prototype, 'onmessage')!;
  Object.defineProperty(WebSocket.prototype, 'onmessage', {
    set(hear: (event: MessageEvent) => void) {
      message.set!.call(this, (event: MessageEvent) => {
        const start = performance.now();
        hear(event);
        heard += performance.now() - start;
      });
    },
  });
  // A console that somebody reads costs more than the game.
  console.info = () => {};
  globalThis.requestAnimationFrame = (run) =>
    request((now) => {
      const start = performance.now();
      run(now);
      const spent = performance.now() - start;
      if (now === last) page.frames[page.frames.length - 1] += spent;
      else page.frames.push(spent + heard);
      heard = 0;
      last = now;
    });
}

/** What `measure` finds out in the built game, whose player has plenty of everything. */
export async function onBuiltGame<T>(
  measure: (game: Game) => Promise<T>,
  prepare?: (game: Game) => unknown,
  /** Modules that are built with the game, for the page to load. */
  others: string[] = [],
) {
  const input = ['index.html', ...others];
  const rolldownOptions = { input, preserveEntrySignatures: 'allow-extension' as const };
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions } });
  const { middlewares, close } = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0 } });
  const game = await openGame({ page: middlewares }, prepare);
  await game.enter('rich');
  const found = await measure(game);
  await game.close();
  await closeBrowser();
  await close();
  return found;
}

/**
 * The ms that the built game takes for its frames: `begin` brings it to what is
 * measured, `end` waits until that is over.
 */
export async function framesOf(begin: (game: Game) => Promise<unknown>, end: (game: Game) => Promise<unknown>) {
  const measure = async (game: Game) => {
    await begin(game);
    // A small picture, so that software that stands in for a graphics card keeps up.
    await game.page.setViewportSize({ width: 75, height: 134 });
    const frames = () => game.page.evaluate(() => (globalThis as unknown as { frames: number[] }).frames.splice(0));
    await frames();
    await end(game);
    return frames();
  };
  return onBuiltGame(measure, ({ page }) => page.addInitScript(`(${watchFrames})()`));
}

export function frameFigure(name: string, what: string, frames: readonly number[]) {
  const slow = [...frames].sort((a, b) => a - b)[Math.floor(frames.length * 0.95)];
  return figure(
    name,
    `a frame of ${what}, one in twenty above ${slow.toFixed(1)} ms, most`,
    frames,
    goal,
    'a frame has',
  );
}

/** JavaScript time of a frame at home while the smith works, against the time that a frame has. */
export default async function home() {
  const work = async (game: Game) => {
    await game.tap('btnDuanZao');
    await game.page.waitForTimeout(3000);
  };
  return [frameFigure('home', 'the working smith', await framesOf(work, ({ page }) => page.waitForTimeout(10_000)))];
}
