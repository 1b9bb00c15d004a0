import { build, preview } from 'vite';
import { closeBrowser, openGame } from '../e2e/game';
import { figure } from '../tools/figure';

const outDir = '.cache/bench';
const goal = 1000 / 60;

/** Adds up what the page does in each frame. */
function watchFrames() {
  const page = globalThis as unknown as { frames: number[] };
  const request = requestAnimationFrame.bind(globalThis);
  let last = 0;
  page.frames = [];
  globalThis.requestAnimationFrame = (run) =>
    request((now) => {
      const start = performance.now();
      run(now);
      const spent = performance.now() - start;
      if (now === last) page.frames[page.frames.length - 1] += spent;
      else page.frames.push(spent);
      last = now;
    });
}

/** JavaScript time of a frame at home while the smith works, against the time that a frame has. */
export default async function home() {
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } });
  const { middlewares, close } = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0 } });
  const game = await openGame({ page: middlewares }, ({ page }) => page.addInitScript(`(${watchFrames})()`));
  await game.enter('rich');
  await game.tap('btnDuanZao');
  await game.page.waitForTimeout(3000);
  // A small picture, so that software that stands in for a graphics card keeps up.
  await game.page.setViewportSize({ width: 75, height: 134 });
  const frames = await game.page.evaluate(async () => {
    const { frames } = globalThis as unknown as { frames: number[] };
    frames.length = 0;
    await new Promise((done) => setTimeout(done, 10_000));
    return frames.sort((a, b) => a - b);
  });
  await game.close();
  await closeBrowser();
  await close();
  const [middle, slow] = [0.5, 0.95].map((share) => frames[Math.floor(frames.length * share)]);
  const what = `a frame of the working smith, one in twenty above ${slow.toFixed(1)} ms, most`;
  return [figure('home', what, middle, goal, 'a frame has')];
}
