import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join, relative } from 'node:path';
import { ROOT, Studio } from '../studio.ts';
import { ART_NAMES, battle } from './battle.ts';
import { logos, screens, withFoes, withHeroes, withLions } from './catalogue.ts';
import type { Figure } from './figure.ts';
import { picturesOf } from './motion.ts';
import { atlasText, pack } from './pack.ts';
import { boxOf, draw, lenders } from './pictures.ts';
import { crickets, roles } from './roles.ts';
import { toSkeleton } from './skeleton.ts';

/** Skeletons that share a texture: by path below the folder of skeletons. */
export interface Group {
  texture: string;
  figures: Record<string, () => Figure>;
}

const TARGET = 'assets/localRemoteRes/spine';
const RECORD = 'art/figures/built.json';

const rolesNamed = (...names: string[]) => Object.fromEntries(names.map((name) => [`role/${name}`, roles[name]]));

const groups: Group[] = [
  {
    texture: 'role/hero',
    figures: { ...rolesNamed('show_role1', 'show_role02', 'fight_role', 'anvil'), ...withHeroes },
  },
  { texture: 'role/rare', figures: rolesNamed('show_rare', 'fight_rare') },
  { texture: 'role/foes', figures: { ...rolesNamed('monk', 'axe', 'bronze', 'wolf'), ...withFoes } },
  { texture: 'cuzhi/crickets', figures: crickets },
  { texture: 'effect/lions', figures: withLions },
  { texture: 'skillEffect/battle', figures: battle },
  { texture: 'effect/logo', figures: logos },
  { texture: 'effect/screens', figures: screens },
];

interface Built {
  inputs?: string;
  /** Drawings from elsewhere that were used. */
  borrowed: string[];
  files: string[];
}

/** Everything that the figures are made from. */
function inputs(borrowed: string[]) {
  const hash = createHash('sha256');
  const add = (file: string) =>
    existsSync(join(ROOT, file)) && hash.update(file).update(readFileSync(join(ROOT, file)));
  for (const folder of ['art/figures', 'tools/art/figures']) {
    const files = readdirSync(join(ROOT, folder), { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile() && !/\.(md|test\.ts)$/.test(entry.name))
      .map((entry) => relative(ROOT, join(entry.parentPath, entry.name)));
    for (const file of files.sort()) if (file !== RECORD) add(file);
  }
  for (const file of [ART_NAMES, ...borrowed]) add(file);
  return hash.digest('hex').slice(0, 16);
}

/** The pictures that a figure can show, in all its looks. */
function shown(figure: Figure) {
  const names = picturesOf(figure);
  const looks = Object.values(figure.skins).flatMap((look) => Object.entries(look).filter(([name]) => names.has(name)));
  return new Set(looks.flatMap(([, picture]) => picture ?? []));
}

async function make(studio: Studio, { texture, figures }: Group): Promise<[path: string, content: string | Buffer][]> {
  const made = Object.entries(figures).map(([path, figure]) => [path, figure()] as const);
  const names = new Set(made.flatMap(([, figure]) => [...shown(figure)]));
  const boxes = new Map([...names].map((name) => [name, boxOf(name)]));
  const sheet = await pack(texture, await draw(studio, names), 80, 90);
  const files = made.flatMap(([path, figure]): [string, string][] => [
    [`${path}.json`, JSON.stringify(toSkeleton(figure, boxes))],
    [`${path}.atlas`, atlasText(path, sheet, shown(figure))],
  ]);
  return [[sheet.file, sheet.data], ...files];
}

/** Draws the figures into the bundle, unless nothing has changed since the last time. */
export async function build() {
  const record = join(ROOT, RECORD);
  const last: Built = existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : { borrowed: [], files: [] };
  if (last.inputs === inputs(last.borrowed)) return;
  const started = performance.now();
  const studio = new Studio();
  const made = await Promise.all(groups.map((group) => make(studio, group))).finally(() => studio.close());
  const files = new Map(made.flat());
  for (const [path, content] of files) {
    await mkdir(dirname(join(ROOT, TARGET, path)), { recursive: true });
    await writeFile(join(ROOT, TARGET, path), content);
  }
  for (const path of last.files) if (!files.has(path)) await rm(join(ROOT, TARGET, path), { force: true });
  const borrowed = lenders();
  const built: Built = { inputs: inputs(borrowed), borrowed, files: [...files.keys()].sort() };
  await writeFile(record, `${JSON.stringify(built, null, 1)}\n`);
  console.log(`figures: ${Math.round(performance.now() - started)} ms`);
}
