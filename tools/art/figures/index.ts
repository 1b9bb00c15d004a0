import { createHash, type Hash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join, relative } from 'node:path';
import { ROOT, Studio } from '../studio.ts';
import { writePicture } from '../write.ts';
import { ART_NAMES, battle, names } from './battle.ts';
import { atHome, frames, logos, opening, screens, withFoes, withHeroes, withLions } from './catalogue.ts';
import { crickets } from './crickets.ts';
import type { Figure } from './figure.ts';
import { picturesOf } from './motion.ts';
import { atlasText, pack } from './pack.ts';
import { boxOf, draw, drawingOf, lenders } from './pictures.ts';
import { rivals, roles } from './roles.ts';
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
  { texture: 'role/show_general', figures: rolesNamed('show_general') },
  { texture: 'role/foes', figures: { ...rolesNamed('bronze'), ...withFoes } },
  // Who fights whom is seen in the moment: a rival comes alone.
  ...Object.entries(rivals).map(([name, figures]) => ({ texture: `role/${name}`, figures })),
  { texture: 'cuzhi/crickets', figures: { 'cuzhi/cuzhi_aijiaohu': crickets } },
  { texture: 'effect/lions', figures: withLions },
  { texture: 'skillEffect/battle', figures: battle },
  { texture: 'skillEffect/names', figures: names },
  { texture: 'effect/logo', figures: logos },
  { texture: 'effect/home', figures: atHome },
  { texture: 'touxiangkuang/frames', figures: frames },
  { texture: 'guide/opening', figures: opening },
  { texture: 'effect/screens', figures: screens },
];

/** What was made last, so that the rest stays as it is. */
interface Built {
  inputs?: string;
  /** Drawings from elsewhere that were used. */
  borrowed: string[];
  /** By texture, what it and its skeletons were made from, and all their files. */
  groups: Record<string, { key: string; files: string[] }>;
}

const short = (hash: Hash) => hash.digest('hex').slice(0, 16);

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
  return short(hash);
}

/** The pictures that a figure can show, in all its looks. */
function shown(figure: Figure) {
  const names = picturesOf(figure);
  const looks = Object.values(figure.skins).flatMap((look) => Object.entries(look).filter(([name]) => names.has(name)));
  return new Set(looks.flatMap(([, picture]) => picture ?? []));
}

/** Skeletons and drawings of a group, before anything is drawn. */
function plan({ texture, figures }: Group) {
  const made = Object.entries(figures).map(([path, figure]) => [path, figure()] as const);
  const names = new Set(made.flatMap(([, figure]) => [...shown(figure)]).sort());
  const boxes = new Map([...names].map((name) => [name, boxOf(name)]));
  const skeletons = made.map(([path, figure]) => ({
    path,
    used: shown(figure),
    text: JSON.stringify(toSkeleton(figure, boxes)),
  }));
  const hash = createHash('sha256');
  for (const { path, text } of skeletons) hash.update(path).update(text);
  for (const name of names) hash.update(drawingOf(name));
  return { texture, names, skeletons, key: short(hash) };
}

async function make(studio: Studio, { texture, names, skeletons }: ReturnType<typeof plan>) {
  const sheet = await pack(texture, await draw(studio, names), 80, 90);
  const files = skeletons.flatMap(({ path, text, used }) => [
    [`${path}.json`, text],
    [`${path}.atlas`, atlasText(path, sheet, used)],
  ]);
  for (const [path, content] of files) {
    await mkdir(dirname(join(ROOT, TARGET, path)), { recursive: true });
    await writeFile(join(ROOT, TARGET, path), content);
  }
  await writePicture(join(ROOT, TARGET, sheet.file), sheet.data);
  return [...files.map(([path]) => path), sheet.file].sort();
}

/** Draws the figures that have changed into the bundle. */
export async function build() {
  const record = join(ROOT, RECORD);
  const last: Built = existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : { borrowed: [], groups: {} };
  if (last.inputs === inputs(last.borrowed)) return;
  const started = performance.now();
  const studio = new Studio();
  const built: Built = { borrowed: [], groups: {} };
  const fresh: string[] = [];
  const work = groups.map(plan);
  try {
    for (const wanted of work) {
      const { texture, key } = wanted;
      built.groups[texture] = last.groups[texture];
      if (last.groups[texture]?.key === key) continue;
      built.groups[texture] = { key, files: await make(studio, wanted) };
      fresh.push(texture);
    }
  } finally {
    await studio.close();
  }
  built.borrowed = lenders();
  built.inputs = inputs(built.borrowed);
  const filesOf = (groups: Built['groups']) => new Set(Object.values(groups).flatMap(({ files }) => files));
  const present = filesOf(built.groups);
  for (const path of filesOf(last.groups)) if (!present.has(path)) await rm(join(ROOT, TARGET, path), { force: true });
  await writeFile(record, `${JSON.stringify(built, null, 1)}\n`);
  console.log(`figures: ${fresh.join(', ') || 'nothing new'}, ${Math.round(performance.now() - started)} ms`);
}
