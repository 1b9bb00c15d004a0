/*
 * Tests the cut fonts from two sides. The first test reads the list in the cache, so the fonts
 * must have been generated before, and gives each letter of a family one owner. The second cuts a
 * small font by itself and compares its drawings with those of the whole font.
 */
import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { Blob, Face, Font } from 'harfbuzzjs';
import { expect, test } from 'vitest';
import { openFont } from './cut.ts';

const project = join(import.meta.dirname, '../..');
const { convert } = createRequire(import.meta.url)('fontverter');

test('a letter loads one font file', () => {
  const folder = join(project, '.cache/packages/font');
  const owners = new Map<string, string>();
  for (const { family, file, unicodeRange } of JSON.parse(readFileSync(join(folder, 'fonts.json'), 'utf8'))) {
    expect(existsSync(join(folder, file)), file).toBe(true);
    for (const range of unicodeRange.split(',')) {
      // Drops the "U+" and reads hexadecimal: "U+41-43" gives 65 to 67, and a single "U+41" gives
      // 65 for both ends.
      const [from, to = from] = range
        .slice(2)
        .split('-')
        .map((code: string) => Number.parseInt(code, 16));
      for (let code = from; code <= to; code++) {
        const letter = `${family} ${String.fromCodePoint(code)}`;
        if (owners.has(letter)) expect.fail(`${letter} is in ${owners.get(letter)} and ${file}`);
        owners.set(letter, file);
      }
    }
  }
  for (const family of ['Ma Shan Zheng', 'Noto Serif SC', 'LXGW WenKai'])
    for (const letter of '永锻剑★，A') expect(owners.has(`${family} ${letter}`), `${family} ${letter}`).toBe(true);
  // Written with the brush, a 4 would read as a 9.
  expect(owners.get('Ma Shan Zheng 4')).toMatch(/^song-/);
});

/** How the letters look and how wide they are. */
async function drawn(file: Buffer, letters: string) {
  // The copy by Uint8Array.from has a buffer of its own, while a Buffer may be a window into a
  // larger one.
  const plain: Buffer = await convert(file, 'sfnt');
  const font = new Font(new Face(new Blob(Uint8Array.from(plain).buffer)));
  return Array.from(letters, (letter) => {
    // The glyph's number stays out of the result, as cutting may number glyphs anew: only width
    // and path must agree.
    const glyph = font.nominalGlyph(letter.codePointAt(0)!)!;
    return [letter, font.glyphHAdvance(glyph), font.glyphToPath(glyph)];
  });
}

test('a cut font draws its letters as the whole one does', async () => {
  const source = join(
    project,
    'node_modules/@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2',
  );
  // Some are made of others: a colon is two stops.
  const letters = ' 永锻剑，。…：:！（％一Ae@';
  const part = await (await openFont(source)).cut(letters, 5);
  expect(part.length).toBeLessThan(9000);
  expect(await drawn(part, letters)).toEqual(await drawn(readFileSync(source), letters));
});
