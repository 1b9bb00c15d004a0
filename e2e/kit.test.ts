/*
 * Tests the layout kit apart from the game, with a small package of its own. `compile` builds that
 * package once; `open` then gives it, or a broken copy, to a fresh page in place of the served
 * file. The tests cover three kinds of screen, references that lead nowhere, and pictures that
 * leave memory and return. Results are read both from the screen's nodes and from the pixels of
 * screenshots.
 */
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BrowserContextOptions } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { PackageData } from '../src/kit';
import { serveSources } from '../tools/browser';
import { LayoutBuild } from '../tools/layout';
import { closeBrowser, Game, openPhone } from './game';
import type {} from './kit/memory';
import { soon } from './walk';

let sources: Awaited<ReturnType<typeof serveSources>>;
let compiled: PackageData;

beforeAll(async () => {
  sources = await serveSources('e2e');
  compiled = compile();
});
afterAll(async () => {
  await closeBrowser();
  await sources.close();
});

/** The test's own package, which the game does not carry. */
function compile() {
  const root = mkdtempSync(join(tmpdir(), 'kit-'));
  const project = fileURLToPath(new URL('..', import.meta.url));
  mkdirSync(join(root, 'assets/fgui'), { recursive: true });
  // The build sees a project that holds only Kit and what it refers to. The links spare a copy of
  // the shared assets.
  for (const known of ['main', 'fgui/Common']) symlinkSync(join(project, 'assets', known), join(root, 'assets', known));
  cpSync(join(project, 'e2e/kit/Kit.xml'), join(root, 'assets/fgui/Kit/Kit.xml'));
  const { problems } = new LayoutBuild(root).run();
  // Problems in the linked packages are left aside; only those in Kit's own files count here.
  expect(problems.filter(({ file }) => file.includes('Kit'))).toEqual([]);
  const result: PackageData = JSON.parse(readFileSync(join(root, '.cache/packages/fgui/Kit.package.json'), 'utf8'));
  // This removes the links themselves and not what they lead to, so the project's assets stay.
  rmSync(root, { recursive: true });
  return result;
}

/** The greatest step from one pixel to the next: stretched letters have soft edges. */
async function sharpness(picture: Buffer) {
  const { data, info } = await sharp(picture).greyscale().raw().toBuffer({ resolveWithObject: true });
  let most = 0;
  // A row's first pixel is skipped, as the value before it belongs to the end of the row above: at
  // a width of 200, `i = 200` is not compared with 199. This counts on one grey value per pixel.
  for (let i = 1; i < data.length; i++) if (i % info.width) most = Math.max(most, Math.abs(data[i] - data[i - 1]));
  return most / 255;
}

/** The strongest colour in a picture, from 0 for grey to 1. */
async function strongestColour(picture: Buffer) {
  const { data, info } = await sharp(picture).removeAlpha().raw().toBuffer({ resolveWithObject: true });
  let most = 0;
  for (let i = 0; i < data.length; i += info.channels) {
    const [red, green, blue] = data.subarray(i, i + 3);
    // The gap between the strongest and weakest channel measures colour: (90, 90, 90) gives 0, and
    // (255, 0, 0) gives 255, which is returned as 1.
    most = Math.max(most, Math.max(red, green, blue) - Math.min(red, green, blue));
  }
  return most / 255;
}

/** Opens the package's home screen. */
async function open(device: BrowserContextOptions, json = compiled) {
  const page = await openPhone(device);
  // The route must stand before `goto`, or the page could ask for the package before there is an
  // answer for it.
  await page.route('**/Kit.package.json', (route) => route.fulfill({ json }));
  await page.goto(`${sources.address}e2e/kit/index.html`);
  const game = new Game();
  game.follow(page);
  return game;
}

const phone = { viewport: { width: 375, height: 667 }, deviceScaleFactor: 2 };
const longPhone = { viewport: { width: 360, height: 800 }, deviceScaleFactor: 2 };
const desktop = { viewport: { width: 1280, height: 720 }, hasTouch: false, isMobile: false };

test.each<[string, BrowserContextOptions]>([
  ['phone of 750 × 1334', phone],
  ['longer phone', longPhone],
  ['desktop, by mouse', desktop],
])('everything that screens are made of works on a %s', async (_, device) => {
  const game = await open(device);
  const { page } = game;

  // A button on a swinging hook is hit where it is seen; on a busy machine it may have swung on by then.
  await game.see('btnHit');
  const hit = async () => {
    // The place is asked for anew at each try, since the button has moved since the last one.
    const { x, y } = (await page.evaluate(() => placeOf('btnHit')))!;
    await game.press(x, y);
    await page.waitForTimeout(500);
    return Number(/\d+/.exec(await game.read('tfHits')));
  };
  await soon(hit).toBeGreaterThan(1);

  // A thousand rows: a finger that draws them chooses nothing, a tap does.
  await game.tap('btnOpen');
  await game.drag('list-6', 0, -200);
  await game.drag('list-6', 0, -200);
  // The list may still be rolling after the finger leaves it; a row read too early could be
  // another one by the time of the tap.
  await page.waitForTimeout(1500);
  expect(await game.read('tfChosen')).toBe('未选');
  const row = await game.read('list-3');
  // `list-3` is a place among the rows in view, not a row of the data. A number above 8 there
  // shows that the list has really moved.
  expect(Number(/\d+/.exec(row))).toBeGreaterThan(8);
  await game.tap('list-3');
  expect(await game.read('tfChosen')).toBe(`选了${row}`);

  // The other tab: typing stops at its limit, and one tap ends it and saves.
  await game.tap('btnName');
  await game.gone('list');
  await game.write('iptName', '沈砚秋大侠');
  await game.tap('btnSave');
  await game.tap('btnClose');
  await game.gone('KitScreen');
  // Five letters were typed and four are kept.
  expect(await game.read('tfName')).toBe('沈砚秋大');

  const { x, y } = (await page.evaluate(() => placeOf('tfName')))!;
  await game.draw();
  const letters = await page.screenshot({ clip: { x: x - 50, y: y - 15, width: 100, height: 30 } });
  expect(await sharpness(letters)).toBeGreaterThan(0.6);

  const locked = (await page.evaluate(() => placeOf('btnLocked')))!;
  const plate = { x: locked.x - 40, y: locked.y - 12, width: 80, height: 24 };
  // A locked button has to look grey: 0.15 allows a gap of about 38 of 255 between the channels.
  expect(await strongestColour(await page.screenshot({ clip: plate }))).toBeLessThan(0.15);
  expect(game.errors).toEqual([]);
  await page.context().close();
});

test('what is missing costs one line in the log each, and the screen works', async () => {
  // The other tests use the same `compiled`, so the damage is done to a copy.
  const broken = structuredClone(compiled);
  const place = { name: '', x: 0, y: 0, w: 100, h: 50 };
  const text = broken.components.KitHome.children.find(({ name }) => name === 'tfHits')!;
  // Every fault goes in twice, yet each may be logged only once. Six children make seven lines,
  // because the text lacks both its style and the child that it follows. The comparison below also
  // holds the lines to their order.
  for (let i = 0; i < 2; i++) {
    broken.components.KitHome.children.push(
      { ...place, kind: 'use', use: { of: 'Gone/Icon' } },
      { ...place, kind: 'use', use: { of: 'Common/Gone' } },
      { ...place, kind: 'image', image: { src: 'ui://Common/gone' } },
      { ...place, kind: 'loader', loader: { url: 'bundle://main/gone.png' } },
      { ...place, kind: 'text', text: '失', textStyle: { style: 'gone' }, follow: [{ to: 'gone', x: 'left' }] },
      { ...text, name: '', steer: [{ controller: 'c_gone', property: 'alpha', values: [1] }] },
    );
  }
  const game = await open(phone, broken);
  const lines: string[] = [];
  game.page.on('console', (message) => ['error', 'warning'].includes(message.type()) && lines.push(message.text()));
  await game.tap('btnOpen');
  await game.tap('btnClose');
  expect(lines).toEqual([
    'Package Gone, wanted for Gone/Icon, is not there',
    'Component Common/Gone is not there',
    'Picture ui://Common/gone is not there',
    'Text style gone is not there',
    'Child gone in KitHome, wanted by a child, is not there',
    'Controller c_gone in KitHome, wanted by a child, is not there',
    'Picture bundle://main/gone.png is not there',
  ]);
  await game.page.context().close();
});

test('pictures that nobody sees leave memory, and are back before they are seen again', async () => {
  const game = await open(phone);
  const { page } = game;
  await game.see('btnOpen');
  await page.evaluate(() => {
    drawsAll = true;
  });
  await page.waitForTimeout(1000);
  const { x, y } = (await page.evaluate(() => placeOf('btnOpen')))!;
  const look = () => page.screenshot({ clip: { x: x - 100, y: y - 20, width: 200, height: 40 } });
  let before = await look();
  const isStill = async () => {
    const last = before;
    before = await look();
    return before.equals(last);
  };
  // Two pictures in a row must be the same to the byte. `before` is then the later of them, and
  // what the rest of the test compares with; taken while something still moved, it could never be
  // met again.
  await expect.poll(isStill, { timeout: 10_000, interval: 500 }).toBe(true);
  const isAsBefore = async () => (await look()).equals(before);

  // This module brings the global `memory`, so it must be loaded before the calls below.
  await page.addScriptTag({ type: 'module', url: '/e2e/kit/memory.ts' });
  expect(await page.evaluate(() => memory.hideForLong(find('btnOpen')!.parent!))).toEqual({ stayed: 0, blank: 0 });
  await expect.poll(isAsBefore).toBe(true);

  await page.evaluate(() => memory.lose());
  await expect.poll(isAsBefore, { timeout: 20_000 }).toBe(true);
  expect(game.errors).toEqual([]);
  await page.context().close();
});
