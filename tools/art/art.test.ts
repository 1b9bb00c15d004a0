/*
 * Checks the drawn pictures at two levels. The first test reads the theme in `assets` as it lies
 * there and compares names. The other two write into folders of their own under `.cache`, writing
 * to the same place several times, because what counts is how a later write treats the file that
 * an earlier one left. They compare whole files as base64 text and remove their folder before the
 * first expectation, so that a failure leaves nothing behind.
 */
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { writeAtlas } from './atlas.ts';
import { type Picture, ROOT } from './studio.ts';
import { writePicture } from './write.ts';

const assets = join(import.meta.dirname, '../../assets');
const read = (path: string) => JSON.parse(readFileSync(join(assets, path), 'utf8'));

test('the theme has every picture that its list promises', () => {
  const { pictures } = read('main/Theme/theme.json');
  // Both sides are sorted, as the order of the names does not matter here. A name too many in the
  // atlas fails as well as one that is absent.
  expect(Object.keys(read('main/Theme/atlas.json').images).sort()).toEqual(Object.keys(pictures).sort());
});

test('a new picture changes only the page on which its like lie', async () => {
  const folder = '.cache/art-test';
  // 40 × 40 pixels of 4 bytes make 6400. The buffer is filled with the name's own letters over and
  // over, so pictures of different names differ in content.
  const draw = (name: string): Picture => ({ name, width: 40, height: 40, data: Buffer.alloc(6400, name), notes: {} });
  const pack = async (...names: string[]) => {
    // "sword-2" goes to the group "sword", and the group names the page's file.
    await writeAtlas(folder, names.map(draw), { pageOf: ({ name }) => name.split('-')[0] });
    const { pages, images } = JSON.parse(readFileSync(join(ROOT, folder, 'atlas.json'), 'utf8'));
    const bytes = (page: string) => readFileSync(join(ROOT, folder, page)).toString('base64');
    return { images, pages: Object.fromEntries(pages.map((page: string) => [page, bytes(page)])) };
  };
  const before = await pack('sword-1', 'gem-1', 'sword-2');
  // Writes over the files of the first call, whose bytes `before` already holds.
  const after = await pack('sword-1', 'gem-1', 'sword-2', 'coin-1', 'sword-3');
  rmSync(join(ROOT, folder), { recursive: true });
  expect(Object.keys(after.pages)).toEqual(['atlas-coin.webp', 'atlas-gem.webp', 'atlas-sword.webp']);
  // Pages are numbered by the sorted group names: "gem" was page 0 and moves to 1 when "coin"
  // comes before it. Its number changes, its file does not.
  expect(after.images['gem-1']).toMatchObject({ page: 1, w: 40, h: 40 });
  expect(after.pages['atlas-gem.webp']).toBe(before.pages['atlas-gem.webp']);
  expect(after.pages['atlas-sword.webp']).not.toBe(before.pages['atlas-sword.webp']);
});

test('a file is written anew only for what can be seen', async () => {
  const file = join(ROOT, '.cache/art-hair/head.webp');
  mkdirSync(join(file, '..'), { recursive: true });
  const draw = async (shade: number, eye: string) => {
    const face = { create: { width: 120, height: 120, channels: 4 as const, background: { r: shade, g: 90, b: 60 } } };
    const spot = `<svg width="120" height="120"><circle cx="60" cy="50" r="5" fill="${eye}"/></svg>`;
    const picture = sharp(face).composite([{ input: Buffer.from(spot) }]);
    await writePicture(file, await picture.webp().toBuffer());
    return readFileSync(file).toString('base64');
  };
  // The three are drawn one after the other into one file. The second differs from the first by 3
  // in the red of the ground and by 2 in each channel of the spot, which leaves the file as it
  // was. The third changes about 80 of 14400 pixels, but strongly, and that has to count.
  const [first, hair, eye] = [await draw(180, '#222'), await draw(183, '#242424'), await draw(180, '#484')];
  rmSync(join(file, '..'), { recursive: true });
  expect(hair).toBe(first);
  expect(eye).not.toBe(first);
});
