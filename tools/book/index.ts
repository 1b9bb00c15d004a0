/**
 * npm run book [Package[/Component,Component…]]: shows layouts in the real kit, and again after every change.
 * With `--shots folder` it photographs them; `--tall` takes a long phone.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { chromium } from 'playwright-core';
import { browserPath } from '../art/studio.ts';
import { serveSources } from '../browser.ts';
import { generate } from '../layout/index.ts';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { shots: { type: 'string' }, tall: { type: 'boolean' } },
});
/**
 * Left out, it stays empty, and the photographs are then named all-1.png, all-2.png and so on.
 */
const show = positionals[0] ?? '';

generate();
// A photograph must not be disturbed by what others write meanwhile.
const server = await serveSources('book', !values.shots);
const book = `${server.address}tools/book/`;

if (values.shots) {
  await photograph(values.shots);
  await server.close();
  // Ends the run here, so the address below is printed only when no photographs were asked for.
  process.exit();
}
console.log(`${book}index.html#${show}`);

/** One picture for each sheet. */
async function photograph(folder: string) {
  await mkdir(folder, { recursive: true });
  const browser = await chromium.launch({
    executablePath: browserPath(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  });
  const page = await browser.newPage({ viewport: { width: 1500, height: 1000 } });
  // The left side of || is true for noise to be dropped; the rest of the page's console reaches
  // the terminal.
  page.on('console', (message) => /^(Failed to load|\[vite\])/.test(message.text()) || console.log(message.text()));
  page.on(
    'response',
    (response) =>
      response.status() < 400 ||
      response.url().endsWith('/index.json') ||
      console.log(response.status(), response.url()),
  );
  page.on('pageerror', (error) => console.error(error));
  // The count starts at 1 so that sheet 0 is taken in any case; its page then tells the real
  // number. With data-sheets at 3, the loop goes on through sheets 1 and 2.
  for (let sheet = 0, sheets = 1; sheet < sheets; sheet++) {
    await page.goto(`${book}sheet.html?show=${show}&sheet=${sheet}${values.tall ? '&tall=1' : ''}`);
    const root = page.locator('html');
    await page.waitForSelector('html[data-height]', { state: 'attached' });
    // A screenshot takes in only the viewport, so the viewport grows to the height of the sheet
    // before the wait for data-ready.
    await page.setViewportSize({ width: 1500, height: Number(await root.getAttribute('data-height')) });
    await page.waitForSelector('html[data-ready]', { state: 'attached', timeout: 60_000 });
    sheets = Number(await root.getAttribute('data-sheets'));
    // Only the first component gets into the name: "Main/PanelA,PanelB" at sheet 0 gives
    // Main-PanelA-1.png.
    const file = join(folder, `${show.replace('/', '-').split(',')[0] || 'all'}-${sheet + 1}.png`);
    await page.screenshot({ path: file });
    console.log(file);
  }
  await browser.close();
}
