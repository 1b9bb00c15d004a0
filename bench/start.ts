import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join, resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { build } from 'vite';
import { closeBrowser, openGame, openPhone } from '../e2e/game';
import { pageIn } from '../standin/page';
import { figure } from '../tools/figure';

const folder = '.cache/bench';
const rounds = 11;

/** Runs in the page in each frame: when the screen, or else the page's first picture, is there, and the files until then. */
function arrival(screen: string) {
  const page = globalThis as { drawn?: number; before?: number };
  const now = performance.now();
  if (!(screen ? find(screen) : page.drawn)) {
    page.before = now;
    return undefined;
  }
  const files = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < (page.before ?? now));
  return { ms: page.drawn ?? now, files: [location.href, ...files.map(({ name }) => name)] };
}

async function arriveAt(page: Page, outDir: string, screen = '') {
  const { ms, files } = (await (await page.waitForFunction(arrival, screen)).jsonValue())!;
  let bytes = 0;
  for (const url of new Set(files)) {
    const file = new URL(url).pathname.replace(/\/$/, '/index.html');
    // Calls of the login server are no files.
    if (!/\.\w+$/.test(file)) continue;
    const content = readFileSync(join(outDir, file));
    bytes += Math.min(content.length, gzipSync(content).length);
  }
  return { ms, bytes };
}

/** What a screen needs: in some rounds files that are loaded ahead have begun before it was drawn. */
const sizeOf = (visits: { bytes: number }[]) =>
  `${Math.round(Math.min(...visits.map(({ bytes }) => bytes)) / 1024)} KB`;

/** Builds a page and serves it as players get it. */
async function serve(input: string, name: string) {
  const outDir = join(folder, name);
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true, rolldownOptions: { input } } });
  const page = pageIn(`${resolve(outDir)}/`);
  const server = createServer(page).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/${input}`;
  return { page, outDir, address, close: () => server.close() };
}

/** The empty page tells when its first picture is drawn; the game uncovers its own then. */
const watchOpening = `new MutationObserver(() => {
  if (document.body?.classList.contains('open')) globalThis.drawn ??= performance.now();
}).observe(document, { subtree: true, attributes: true })`;

/** Opens a page as a new visitor. */
async function visit({ address, outDir }: Awaited<ReturnType<typeof serve>>) {
  const page = await openPhone();
  await page.addInitScript(watchOpening);
  // A console that somebody reads costs more than the start.
  await page.addInitScript('console.info = () => {}');
  await page.goto(address);
  const result = await arriveAt(page, outDir);
  await page.context().close();
  return result;
}

/** How near the way to the login screen comes to that of an empty page, and what a player loads until he is at home. */
export default async function start() {
  const ours = await serve('index.html', 'game');
  const bare = await serve('bench/start.html', 'empty');
  const game: Awaited<ReturnType<typeof visit>>[] = [];
  const empty: typeof game = [];
  for (let round = 0; round < rounds; round++) {
    empty.push(await visit(bare));
    game.push(await visit(ours));
  }
  const player = await openGame({ page: ours.page });
  const [home] = await Promise.all([arriveAt(player.page, ours.outDir, 'PanelMain'), player.enter()]);
  await player.close();
  await closeBrowser();
  for (const { close } of [ours, bare]) close();
  const what = `${sizeOf(game)} until the login, ${sizeOf([home])} until home; the login screen`;
  const [times, emptyTimes] = [game, empty].map((visits) => visits.map(({ ms }) => ms));
  return [figure('start', what, times, emptyTimes, `an empty PixiJS page of ${sizeOf(empty)}`)];
}
