import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';

const assets = join(import.meta.dirname, '../../assets');
const read = (path: string) => JSON.parse(readFileSync(join(assets, path), 'utf8'));

test('the theme has every picture that its list promises', () => {
  const { pictures } = read('main/Theme/theme.json');
  expect(Object.keys(read('main/Theme/atlas.json').images).sort()).toEqual(Object.keys(pictures).sort());
});

test('a letter loads one font file', () => {
  const owners = new Map<string, string>();
  for (const { family, file, unicodeRange } of read('font/fonts.json')) {
    expect(existsSync(join(assets, 'font', file)), file).toBe(true);
    for (const range of unicodeRange.split(',')) {
      const [from, to = from] = range
        .slice(2)
        .split('-')
        .map((code: string) => Number.parseInt(code, 16));
      for (let code = from; code <= to; code++) {
        const letter = `${family} ${String.fromCodePoint(code)}`;
        expect(owners.get(letter) ?? file, letter).toBe(file);
        owners.set(letter, file);
      }
    }
  }
  for (const family of ['Ma Shan Zheng', 'Noto Serif SC', 'LXGW WenKai'])
    for (const letter of '永锻剑★，A') expect(owners.has(`${family} ${letter}`), `${family} ${letter}`).toBe(true);
});
