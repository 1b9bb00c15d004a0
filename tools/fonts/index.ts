/** Cuts the fonts into small files: the letters of the first screen, those of the first fight, of home, of the game's texts, and all others. */
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { eachText } from '../../src/kit/core/named.ts';
import { write } from '../bundles/index.ts';
import { componentsOf } from '../layout/compiled.ts';

const root = fileURLToPath(new URL('../../', import.meta.url));
const folder = join(root, '.cache/packages/font');
/** What each file was last cut from. */
const recordFile = join(root, '.cache/fonts.json');

interface Face {
  name: string;
  family: string;
  weight: number;
  /** In the packages of fonts. */
  source: string;
  /** Portions after this one come from the last face: this one is for the game's own titles. */
  until?: number;
  /** Texts in it are few: only their letters are loaded ahead. */
  isForTitles?: true;
  /** What another face draws better. */
  lends?: { letters: string; from: string };
  /** Letters of the game's texts that the source lacks stand in further files of the package, a number for the `*`. */
  rare?: string;
}
/** The last one has every letter: what another face lacks comes from its files. */
const faces: Face[] = [
  {
    name: 'brush',
    family: 'Ma Shan Zheng',
    weight: 400,
    source: 'ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2',
    until: 5,
    isForTitles: true,
    // Its 4 reads as a 9, and its commas float in the line. The signs that stand in a number go with the digits.
    lends: { letters: '0123456789+-.,:/%，。、；：', from: 'song' },
  },
  {
    name: 'song',
    family: 'Noto Serif SC',
    weight: 900,
    source: 'noto-serif-sc/files/noto-serif-sc-chinese-simplified-900-normal.woff2',
    rare: 'noto-serif-sc/files/noto-serif-sc-*-900-normal.woff2',
  },
  {
    name: 'kai',
    family: 'LXGW WenKai',
    weight: 700,
    source: 'lxgw-wenkai/files/lxgw-wenkai-latin-700-normal.woff2',
  },
];

/** Where the game's texts stand: first what is seen before the game is entered, then what the first fight and home show beside their layouts, then everything. */
const firstTexts = /^(assets\/fguiFirst.*\.xml|src\/login\/(?!settings).*(?<!\.test)\.ts)$/;
const storyTexts = /^(src\/features\/fight\/core\/.*(?<!\.test)\.ts|assets\/resources\/config\/guide\/GuideAni\.json)$/;
const homeTexts = /^(src\/features\/main\/home\/.*(?<!\.test)\.ts|assets\/resources\/config\/RealmTable\.json)$/;
/** Whom a newcomer can be. */
const heroes = '学徒铁匠女';
/** What a newcomer sees on his way home. */
const storyScreens = ['Common/PanelGuideAniSkip', 'Fight/PanelFightMain'];
const homeScreens = ['Main/PanelMain'];
/** The fight that the game begins with. */
const firstFight = 'assets/resources/guideFightReport1.json';
/** Names that are written as titles, by their tables. */
const titled = /^assets\/resources\/config\/(\w+\/)?(Item|Equip|KungFu|RealmTable|AppellationList)\.json$/;
const texts =
  /^(assets\/(fgui|main)\/.*\.xml|assets\/resources\/config\/.*\.json|src\/(app|data|features|login|platform|ui(?!\/views)|widgets)\/.*(?<!\.test)\.ts|art\/look\/.*\.html|standin\/gossip\.ts)$/;
/** Whether a new letter may come with this file. */
export const hasTexts = (file: string) => texts.test(relative(root, file).replaceAll('\\', '/'));

const always = `${Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('')}，。：；！？、…—·～（）《》「」【】“”‘’￥¥×％第一二三四五六七八九十百千万亿级天时分秒`;
/** What a server calls itself, and announces before anybody has entered. */
const announced = '铁铺寒炉剑山东西南北新区服停开维护更新公告补偿活动奖励礼包福利';
/** What it tells those who come in. */
const greeting = '铁匠们各就各位，炉火已经生起。这里是本机的试玩服：一切只存在内存里，切换重新开始';

const without = (letters: Iterable<string>, ...others: Set<string>[]) =>
  new Set([...letters].filter((letter) => !others.some((other) => other.has(letter))));

/** Comments, the log and the names of its steps are never drawn: they are found, and begin with no letter of these. */
const words = /<!--[\s\S]*?-->|\/\*[\s\S]*?\*\/|(?<=^|\s)\/\/.*|\blog\.\w+\(.*|\bHName\b.*|[^\0-~]+/gm;

/** In letters: what the code of the login writes as a title. */
const longestTitle = 4;

/** The letters of files by their paths, or those of short words only. */
function lettersOf(paths: string[], longest = Infinity) {
  const letters = new Set<string>();
  for (const path of paths)
    for (const [word] of readFileSync(join(root, path), 'utf8').matchAll(words))
      if (word > '~' && word.length <= longest) for (const letter of word) letters.add(letter);
  return letters;
}

const read = (path: string) => readFileSync(join(root, path), 'utf8');

/** The letters that layouts begin with, in all styles or in those of one font. */
function lettersIn(components: ReturnType<typeof componentsOf>, screens: Iterable<string>, font?: string | false) {
  const styles: Record<string, { font: string }> = JSON.parse(read('assets/main/Theme/theme.json')).text;
  const letters = new Set<string>();
  const add = (style: string, text: string) => {
    if (!font || styles[style]?.font === font) for (const letter of text) letters.add(letter);
  };
  for (const screen of screens) eachText(screen, (ref) => components.get(ref), add);
  return letters;
}

/** What the layouts before the game write in a font. */
function lettersAtLogin(font: string) {
  const bundles = ['main', 'fguiFirstLogin', 'fguiFirstChooseRole'].map((name) => componentsOf(root, name));
  const components = new Map(bundles.flatMap((bundle) => [...bundle]));
  return lettersIn(components, components.keys(), font);
}

/** Who fights first, and with which arts. */
function lettersOfFirstFight() {
  const { attacker, defender } = JSON.parse(read(firstFight));
  const rowsOf = (table: string, ids: number[]) =>
    JSON.parse(read(`assets/resources/config/${table}.json`)).filter(({ id }: { id: number }) => ids.includes(id));
  const fighters = [attacker, defender];
  const arts = fighters.flatMap(({ skills }) => skills.map(({ tplId }: { tplId: number }) => tplId));
  const names = rowsOf('KungFu', arts).map(({ name }: { name: string }) => name);
  const rows = rowsOf(
    'Monster',
    fighters.map(({ monsterId }) => monsterId),
  );
  return [...names, ...rows.flatMap(({ name, desc }: { name: string; desc: string }) => [name, desc])].join('');
}

/** Names of things in the game's tables. */
function lettersOfNames(paths: string[]) {
  const names = paths.flatMap((path) => JSON.parse(read(path)).map(({ name = '' }: { name?: string }) => name));
  return names.join('');
}

/** The portions in which large font services cut Chinese, as ranges by their number in brackets. */
const servedPortions = (): Record<string, string> =>
  JSON.parse(read('node_modules/@fontsource/noto-serif-sc/unicode.json'));

/** Letters by the portion in which a service has them. */
function byPortion(letters: Set<string>) {
  const found: [part: string, letters: Set<string>][] = [];
  for (const [key, ranges] of Object.entries(servedPortions())) {
    const own = new Set(ranges.split(',').flatMap(parseRange));
    const some = new Set([...letters].filter((letter) => own.has(letter)));
    if (some.size && /\d/.test(key)) found.push([key.replace(/\D/g, ''), some]);
  }
  return found;
}

/** Simplified Chinese by how common the letters are: the portions read from the back. */
function byFrequency() {
  const portions = servedPortions();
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

/**
 * Portions of the alphabet in the order in which a player meets them; no letter stands in two.
 * A letter's place depends on how common it is, not on the other letters: a new text changes few files.
 */
function portions({ name: face, isForTitles }: Face, components: ReturnType<typeof componentsOf>) {
  const paths = ['art/look', 'assets', 'src', 'standin'].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true }).map((file) => `${folder}/${file}`.replaceAll('\\', '/')),
  );
  const font = isForTitles && face;
  const early = lettersOf(
    paths.filter((path) => firstTexts.test(path) && !(font && path.endsWith('.xml'))),
    font ? longestTitle : undefined,
  );
  const first = new Set([...always, ...announced, ...early, ...(font ? lettersAtLogin(font) : '')]);
  /** Of these screens, and of what they show beside their layouts. */
  const lettersAt = (screens: string[], besides: RegExp) => [
    ...lettersIn(components, screens, font),
    ...lettersOf(paths.filter((path) => besides.test(path) && (!font || titled.test(path)))),
  ];
  const met = [...heroes, ...lettersOfFirstFight(), ...(font ? '' : greeting)];
  const story = without([...met, ...lettersAt(storyScreens, storyTexts)], first);
  const home = without(lettersAt(homeScreens, homeTexts), first, story);
  const all = without(lettersOf(paths.filter((path) => texts.test(path))), first, story, home);
  const titles = [
    ...lettersIn(components, components.keys(), face),
    ...lettersOfNames(paths.filter((path) => titled.test(path))),
  ];
  const common = isForTitles ? new Set(titles.filter((letter) => all.has(letter))) : all;
  const usual = byFrequency();
  const ranks = new Map(usual.map((letter, rank) => [letter, rank]));
  const split = (name: string, letters: Set<string>, step: number, most: number) => {
    const parts: [string, Set<string>][] = Array.from({ length: most }, (_, i) => [`${name}${i + 1}`, new Set()]);
    for (const letter of letters)
      parts[Math.min(most - 1, Math.floor((ranks.get(letter) ?? usual.length) / step))][1].add(letter);
    return parts;
  };
  return [
    ['first', first] as [string, Set<string>],
    ['story', story] as [string, Set<string>],
    ['home', home] as [string, Set<string>],
    ...split('common', common, 800, 4),
    ...split('later', without(all, common), 600, 5),
    ...split('', without(usual, first, story, home, all), 600, 12),
  ].filter(([, letters]) => letters.size);
}

interface FontList {
  family: string;
  weight: number;
  file: string;
  unicodeRange: string;
}

/** Brings the fonts up to date; only files whose letters changed are cut again. */
export async function generate() {
  const components = componentsOf(root, 'fgui');
  const portionsOf = new Map(faces.map((face) => [face.name, portions(face, components)]));
  const recipe = ['index.ts', 'cut.ts', 'woff2.ts'].map((name) =>
    readFileSync(join(import.meta.dirname, name), 'utf8'),
  );
  const keyOf = (letters: Iterable<string>) => {
    const text = [...recipe, ...[...letters].sort()].join('');
    return createHash('sha1').update(text).digest('hex');
  };
  const before: Record<string, string> = existsSync(recordFile) ? JSON.parse(readFileSync(recordFile, 'utf8')) : {};
  const record: typeof before = {
    'fonts.json': keyOf([...portionsOf.values()].flat().flatMap(([part, letters]) => [part, ...letters])),
  };
  const isReady = (name: string) => before[name] === record[name] && existsSync(join(folder, name));
  if (isReady('fonts.json')) return;

  const { openFont } = await import('./cut.ts');
  const list: FontList[] = [];
  const cuts: Promise<void>[] = [];
  const all = new Set([...portionsOf.values()].flat().flatMap(([, letters]) => [...letters]));
  for (const { name, family, weight, source, until = Infinity, lends, rare } of faces) {
    const lent = new Set(lends?.letters);
    const open = (file: string) => openFont(join(root, 'node_modules/@fontsource', file));
    const font = await open(source);
    /** Letters come from the file of a face that has them. */
    const add = (from: string, letters: Set<string>) => {
      for (const [part, others] of portionsOf.get(from)!) {
        const some = new Set([...letters].filter((letter) => others.has(letter)));
        const unicodeRange = rangesOf(some, without(all, some));
        if (some.size) list.push({ family, weight, file: `${from}-${part}.woff2`, unicodeRange });
      }
    };
    /** Cuts a file, unless it is there. */
    const make = (file: string, letters: Set<string>, cut: () => Promise<Buffer>) => {
      record[file] = keyOf(letters);
      if (!isReady(file)) cuts.push(cut().then((content) => write(join(folder, file), content)));
    };
    const written = portionsOf.get(name)!.flatMap(([part, letters]) => (Number(part) ? [] : [...letters]));
    const found = rare ? byPortion(without(written, font.letters)) : [];
    for (const [part, letters] of found) {
      const file = `${name}-rare${part}.woff2`;
      list.push({ family, weight, file, unicodeRange: rangesOf(letters, without(all, letters)) });
      make(file, letters, async () => (await open(rare!.replace('*', part))).cut(letters, 11));
    }
    const elsewhere = new Set(found.flatMap(([, letters]) => [...letters]));
    for (const [part, letters] of portionsOf.get(name)!) {
      const better = new Set([...letters].filter((letter) => lent.has(letter)));
      const wanted = without(letters, better, elsewhere);
      const lacking = Number(part) > until ? wanted : without(wanted, font.letters);
      const own = without(wanted, lacking);
      add(name, own);
      if (lends) add(lends.from, better);
      if (name !== 'kai') add('kai', lacking);
      if (!own.size) continue;
      make(`${name}-${part}.woff2`, own, () => font.cut(own, part === 'first' ? 11 : 5));
    }
  }
  await Promise.all(cuts);
  // Another build may be writing its own.
  for (const name of readdirSync(folder)) if (!record[name] && !name.endsWith('.new')) rmSync(join(folder, name));
  // The faces have nearly the same letters in a portion: side by side their ranges compress to a third.
  const places = new Map([...portionsOf.values()].flat().map(([part], place) => [part, place]));
  const placeOf = ({ file }: FontList) => places.get(/-(\w+)\./.exec(file)![1]) ?? places.size;
  list.sort((a, b) => placeOf(a) - placeOf(b));
  await write(join(folder, 'fonts.json'), JSON.stringify(list));
  await write(recordFile, JSON.stringify(record));
}
