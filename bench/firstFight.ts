/*
 * Builds the game, opens it on a slowed line and counts the bytes of its requests until the first
 * blow shows up on the console. The network listeners fill `files` by request id while the game is
 * played. The sum is then set against the goal, and the five largest files are listed below it.
 */
import { resolve } from 'node:path';
import { build } from 'vite';
import { closeBrowser, openGame } from '../e2e/game';
import { pageIn } from '../standin/page';

const outDir = '.cache/bench/firstFight';
/** A mobile line: 400 kbit/s, and 300 ms until the first answer. */
const line = { offline: false, latency: 300, downloadThroughput: 50_000, uploadThroughput: 50_000 };
/** In bytes. */
const goal = 2.5e6;

/** What a newcomer's phone loads on a slow line, with nothing kept, until the first blow of his first fight falls. */
export default async function firstFight() {
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } });
  const files = new Map<string, { name: string; bytes: number }>();
  const game = await openGame({ isGuided: true, page: pageIn(`${resolve(outDir)}/`) }, async ({ page }) => {
    const wire = await page.context().newCDPSession(page);
    wire.on('Network.requestWillBeSent', ({ requestId, request }) => {
      files.set(requestId, { name: request.url.split('/').at(-1)!, bytes: 0 });
    });
    wire.on('Network.dataReceived', ({ requestId, encodedDataLength }) => {
      const file = files.get(requestId);
      if (file) file.bytes += encodedDataLength;
    });
    wire.on('Network.loadingFinished', ({ requestId, encodedDataLength: bytes }) => {
      // The final length replaces the sum of the pieces. For an unknown request it goes into an
      // object that nobody keeps.
      Object.assign(files.get(requestId) ?? {}, { bytes });
    });
    await wire.send('Network.enable');
    await wire.send('Network.emulateNetworkConditions', line);
  });
  const began = Date.now();
  // Listening starts before the game begins, so the blow cannot fall unheard; it is awaited
  // further down.
  const blow = game.page.waitForEvent('console', {
    predicate: (message) => message.text().includes('受击==='),
    timeout: 200_000,
  });
  await game.begin('newcomer');
  // The story waits for a finger.
  await game.repeatUntil('PanelFightMain', 'there', async () => {
    await game.page.touchscreen.tap(188, 400);
    await game.page.waitForTimeout(1000);
  });
  await blow;
  const seconds = Math.round((Date.now() - began) / 1000);
  // What is on its way counts as a whole.
  const asked = [...files.values()];
  // The list of requests is fixed by now, but its entries are those of `files`, so their bytes
  // still grow.
  const come = () => asked.reduce((sum, { bytes }) => sum + bytes, 0);
  // Ends once three seconds have brought nothing more. The -1 lets the first round run even at 0
  // bytes.
  for (let before = -1; come() > before; await game.page.waitForTimeout(3000)) before = come();
  const found = asked.filter(({ bytes }) => bytes);
  await game.close();
  await closeBrowser();
  const bytes = found.reduce((sum, file) => sum + file.bytes, 0);
  const largest = found.sort((a, b) => b.bytes - a.bytes).slice(0, 5);
  const kb = (bytes: number) => `${Math.round(bytes / 1024)} KB`;
  return [
    `firstFight: ${(bytes / goal).toFixed(2)} (${kb(bytes)} in ${found.length} requests until his first blow falls, ${seconds} s on a slow line; ${kb(goal)} are enough)`,
    ...largest.map(({ name, bytes }) => `  ${name}: ${kb(bytes)}`),
  ];
}
