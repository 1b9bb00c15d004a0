import { readdirSync } from 'node:fs';
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import * as harfbuzz from 'harfbuzzjs';
import subset from 'subset-font';
import type { Job } from './build.ts';
import { ROOT } from './studio.ts';

const FOLDER = join(ROOT, 'assets/font');
/** Letters in a file; each loads when a text needs it. */
const PORTION = 500;

interface Face {
  name: string;
  family: string;
  weight: number;
  file: string;
  /** Portions after this one come from the last face: this one is for the game's own titles. */
  until?: number;
}
/** The last one has every letter: what another face lacks comes from its files. */
const FACES: Face[] = [
  {
    name: 'brush',
    family: 'Ma Shan Zheng',
    weight: 400,
    file: '@fontsource/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2',
    until: 4,
  },
  {
    name: 'song',
    family: 'Noto Serif SC',
    weight: 900,
    file: '@fontsource/noto-serif-sc/files/noto-serif-sc-chinese-simplified-900-normal.woff2',
  },
  {
    name: 'kai',
    family: 'LXGW WenKai',
    weight: 700,
    file: '@fontsource/lxgw-wenkai/files/lxgw-wenkai-latin-700-normal.woff2',
  },
];

/** Where the game's texts stand: first what is seen before the game is entered, then everything. */
const FIRST = /^(assets\/fguiFirst.*\.xml|src\/login\/(?!settings).*(?<!\.test)\.ts)$/;
const COMMON =
  /^(assets\/(fgui|main)\/.*\.xml|assets\/resources\/config\/.*\.json|src\/(app|data|features|login|platform|ui|widgets)\/.*\.ts|art\/look\/.*\.html)$/;
const ALWAYS = `${Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('')}，。：；！？、…—·～（）《》「」【】“”‘’￥¥×％第一二三四五六七八九十百千万亿级天时分秒`;

/** Comments are no texts of the game. */
const withoutComments = (text: string) => text.replace(/<!--[\s\S]*?-->|\/\*[\s\S]*?\*\/|(?<=^|\s)\/\/.*/gm, '');

const without = (letters: Iterable<string>, ...others: Set<string>[]) =>
  new Set([...letters].filter((letter) => !others.some((other) => other.has(letter))));

async function lettersOf(files: RegExp) {
  const letters = new Set<string>();
  const paths = ['art', 'assets', 'src'].flatMap((folder) =>
    readdirSync(join(ROOT, folder), { recursive: true }).map((file) => `${folder}/${file}`),
  );
  for (const path of paths.filter((path) => files.test(path)).sort())
    for (const letter of withoutComments(await readFile(join(ROOT, path), 'utf8')))
      if (letter > '~') letters.add(letter);
  return letters;
}

/** Simplified Chinese by how common the letters are: the portions in which large font services cut it, read from the back. */
async function byFrequency() {
  const portions: Record<string, string> = JSON.parse(
    await readFile(join(ROOT, 'node_modules/@fontsource/noto-serif-sc/unicode.json'), 'utf8'),
  );
  const number = (key: string) => Number(/\d+/.exec(key)?.[0] ?? 0);
  const standard = standardLetters();
  return Object.keys(portions)
    .filter((key) => number(key))
    .sort((a, b) => number(b) - number(a))
    .flatMap((key) => portions[key].split(',').flatMap(parseRange))
    .filter((letter) => standard.has(letter));
}

function parseRange(range: string) {
  const [from, to = from] = range
    .trim()
    .slice(2)
    .split('-')
    .map((code) => Number.parseInt(code, 16));
  return Array.from({ length: to - from + 1 }, (_, i) => String.fromCodePoint(from + i));
}

/** The 6763 letters and the signs of the national standard: names of players keep to them. */
function standardLetters() {
  const decoder = new TextDecoder('gb2312');
  const letters = new Set<string>();
  for (let row = 0xa1; row <= 0xf7; row++)
    for (let cell = 0xa1; cell <= 0xfe; cell++) letters.add(decoder.decode(new Uint8Array([row, cell])));
  return letters;
}

/** Ranges may run over codes that no file has: the list stays short. */
function rangesOf(letters: Iterable<string>, others: Set<string>) {
  const codes = [...letters].map((letter) => letter.codePointAt(0)!).sort((a, b) => a - b);
  const ranges: [number, number][] = [];
  for (const code of codes) {
    const last = ranges.at(-1);
    let free = last ? last[1] + 1 : 0;
    while (free < code && !others.has(String.fromCodePoint(free))) free++;
    if (last && free === code) last[1] = code;
    else ranges.push([code, code]);
  }
  return ranges.map(([from, to]) => `U+${from.toString(16)}${to > from ? `-${to.toString(16)}` : ''}`).join(',');
}

async function lettersIn(font: Buffer) {
  const { convert } = createRequire(import.meta.url)('fontverter') as {
    convert(font: Buffer, format: string): Promise<Buffer>;
  };
  const plain = await convert(font, 'sfnt');
  const face = new harfbuzz.Face(new harfbuzz.Blob(Uint8Array.from(plain).buffer));
  return new Set(Array.from(face.collectUnicodes(), (code) => String.fromCodePoint(code)));
}

/** Portions of the alphabet in the order in which a player meets them; no letter stands in two. */
async function portions() {
  const usual = new Set(await byFrequency());
  const first = new Set([...ALWAYS, ...(await lettersOf(FIRST))]);
  const known = without(await lettersOf(COMMON), first);
  const common = [...without(usual, without(usual, known)), ...without(known, usual)];
  const rest = [...without(usual, first, known)];
  const split = (name: string, letters: string[]) =>
    Array.from({ length: Math.ceil(letters.length / PORTION) }, (_, i): [string, Set<string>] => [
      `${name}${i + 1}`,
      new Set(letters.slice(i * PORTION, (i + 1) * PORTION)),
    ]);
  return [['first', first] as [string, Set<string>], ...split('common', common), ...split('', rest)];
}

async function cut() {
  const list: { family: string; weight: number; file: string; unicodeRange: string }[] = [];
  const alphabet = await portions();
  const all = new Set(alphabet.flatMap(([, letters]) => [...letters]));
  await mkdir(FOLDER, { recursive: true });
  for (const file of await readdir(FOLDER)) if (/\.woff2$|^fonts\.json$/.test(file)) await rm(join(FOLDER, file));
  const sources = await Promise.all(
    FACES.map(async (face) => {
      const font = await readFile(join(ROOT, 'node_modules', face.file));
      return { ...face, font, known: await lettersIn(font) };
    }),
  );
  for (const [part, letters] of alphabet) {
    for (const { name, family, weight, until = Infinity, font, known } of sources) {
      const lacking = Number(part) > until ? letters : without(letters, known);
      const own = without(letters, lacking);
      const add = (from: string, some: Set<string>) => {
        const unicodeRange = rangesOf(some, without(all, some));
        if (some.size) list.push({ family, weight, file: `${from}-${part}.woff2`, unicodeRange });
      };
      add(name, own);
      if (name !== 'kai') add('kai', lacking);
      if (own.size) {
        const file = await subset(font, [...own].join(''), { targetFormat: 'woff2', noHinting: true });
        await writeFile(join(FOLDER, `${name}-${part}.woff2`), file);
      }
    }
  }
  await writeFile(
    join(FOLDER, 'fonts.json'),
    `[\n${list.map((entry) => `  ${JSON.stringify(entry)}`).join(',\n')}\n]\n`,
  );
}

export const fonts: Job = {
  name: 'fonts',
  inputs: ['tools/art/fonts.ts'],
  /** Runs again when a text brings a letter that its portion lacks. */
  key: async () => {
    const seen = (await portions()).filter(([name]) => !Number(name));
    return seen.map(([, letters]) => [...letters].sort().join('')).join('\n');
  },
  run: cut,
};
