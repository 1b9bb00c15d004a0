import type { CDPSession, Page } from 'playwright-core';
import { onScreens } from './screens';
import type {} from './screens.page';

const rounds = 10;
/** So many are open at once. */
const swarm = 12;

/** Opens and closes every screen; gives how many that were. */
const openAll = (page: Page) =>
  page.evaluate(async (swarm) => {
    for (let i = 0; i < screens.keys.length; i += swarm) {
      // What one scene needs, another may have taken away.
      await Promise.allSettled(screens.keys.slice(i, i + swarm).map((key) => screens.open(key, 2000)));
      screens.close();
    }
    return screens.keys.length;
  }, swarm);

const inMB = (bytes: number) => Math.round(bytes / 2 ** 20);

/** What the page holds once its garbage is gone: its heap, pictures and unpacked sounds in MB, and how many there are of each kind. */
async function holdings(page: Page, line: CDPSession) {
  // Pictures and drawings that nobody sees stay for a while.
  await page.waitForTimeout(5000);
  await line.send('HeapProfiler.collectGarbage');
  const { metrics } = await line.send('Performance.getMetrics');
  const held: Record<string, number> = {};
  for (const { name, value } of metrics) {
    if (name === 'JSHeapUsedSize') held.MB = inMB(value);
    if (name === 'JSEventListeners' || name === 'Nodes') held[name] = value;
  }
  /** What `sum` makes of all objects of this kind. */
  const ask = async (kind: string, sum: string): Promise<number> => {
    const { result } = await line.send('Runtime.evaluate', { expression: `${kind}.prototype` });
    const { objects } = await line.send('Runtime.queryObjects', { prototypeObjectId: result.objectId! });
    const work = { functionDeclaration: `function() { return ${sum}; }`, returnByValue: true };
    const answer = await line.send('Runtime.callFunctionOn', { objectId: objects.objectId!, ...work });
    await line.send('Runtime.releaseObject', { objectId: objects.objectId! });
    return answer.result.value;
  };
  const samples = 'this.reduce((sum, { length, numberOfChannels }) => sum + 4 * length * numberOfChannels, 0)';
  held['MB of sounds'] = inMB(await ask('AudioBuffer', samples));
  held['MB of pictures'] = inMB(await page.evaluate(() => screens.pictures()));
  for (const kind of await page.evaluate(() => Object.keys(screens.kinds)))
    held[kind] = await ask(`screens.kinds.${kind}`, 'this.length');
  return held;
}

/** What is left when all screens have been opened and closed again and again, against what there was before. */
export default async function memory() {
  return onScreens(async ({ page }) => {
    const line = await page.context().newCDPSession(page);
    await line.send('Performance.enable');
    // The first two rounds bring what stays: code, layouts, figures.
    for (let i = 0; i < 2; i++) await openAll(page);
    const before = await holdings(page, line);
    let opened = 0;
    for (let i = 0; i < rounds; i++) opened += await openAll(page);
    await page.evaluate(() => screens.hearAllMusic());
    const after = await holdings(page, line);
    return [
      `memory: ${(after.MB / before.MB).toFixed(2)} (${after.MB} MB after ${opened} screens, before ${before.MB} MB)`,
      ...Object.keys(before).map((kind) => `  ${kind}: ${before[kind]}, then ${after[kind]}`),
    ];
  });
}
