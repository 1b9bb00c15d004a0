import { gzipSync } from 'node:zlib';
import { build, preview } from 'vite';
import { closeBrowser, openPhone } from '../e2e/game';
import { figure, middle } from '../tools/figure';

const outDir = '.cache/bench';
const rounds = 5;

/** Opens a page as a new visitor: when it was ready, and how much came for it. */
async function visit(address: string, ready: () => unknown) {
  const page = await openPhone();
  const files: Promise<number>[] = [];
  page.on('requestfinished', (request) => {
    const body = request.response().then((response) => response!.body());
    const size = body.then((bytes) => Math.min(bytes.length, gzipSync(bytes).length));
    // What was fetched ahead of its use is told twice, the second time without a body.
    files.push(size.catch(() => 0));
  });
  await page.goto(address);
  const ms = (await (await page.waitForFunction(ready)).jsonValue()) as number;
  const sizes = await Promise.all(files);
  await page.context().close();
  return { ms, kilobytes: sizes.reduce((a, b) => a + b, 0) / 1024 };
}

/** How near the way to the login screen comes to that of an empty page. */
export default async function start() {
  const input = ['index.html', 'bench/start.html'];
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions: { input } } });
  const server = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0, host: '127.0.0.1' } });
  const [address] = server.resolvedUrls!.local;
  const game: Awaited<ReturnType<typeof visit>>[] = [];
  const empty: typeof game = [];
  for (let round = 0; round < rounds; round++) {
    empty.push(await visit(`${address}bench/start.html`, () => (globalThis as { drawn?: number }).drawn));
    game.push(await visit(address, () => find('PanelLogin') && performance.now()));
  }
  await closeBrowser();
  await server.close();
  const ours = middle(game.map(({ ms }) => ms));
  const theirs = middle(empty.map(({ ms }) => ms));
  const sizes = [game, empty].map(([{ kilobytes }]) => `${Math.round(kilobytes)} KB`);
  return [figure('start', `login screen, ${sizes[0]},`, ours, theirs, `an empty PixiJS page, ${sizes[1]}, in`)];
}
