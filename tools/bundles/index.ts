/** Builds the bundles that the game loads: files under names that change with their content, and an index for each. */
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join, posix } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BundleIndex } from '../../src/engine/assets.ts';

const project = fileURLToPath(new URL('../../', import.meta.url));

/** What people and other builders put in, by bundle. */
const folders = ['assets', '.cache/packages'];
export const sources = folders.map((folder) => join(project, folder));
export const built = join(project, '.cache/bundles');

/** What other builders read and the game does not. */
const ingredients = [/\.xml$/, /(^|\/)atlas\.json$/, /(^|\/)templates\//, /^resources\/config\//, /(^|\/)\.|\.md$/];

type Kind = keyof BundleIndex[string];

const kinds: [ending: RegExp, kind: Kind][] = [
  [/\.package\.json$/, 'package'],
  [/\.json$/, 'json'],
  [/\.txt$/, 'text'],
  [/\.atlas$/, 'atlas'],
  [/(@[\d.]+x)?\.(png|jpe?g|webp|avif)$/, 'image'],
  [/\.(mp3|m4a|ogg|wav|webm)$/, 'audio'],
  [/\.(woff2?|ttf|otf)$/, 'font'],
];

/** Brings all bundles up to date; gives the names of those that changed. */
export async function build(root = project) {
  const built = join(root, '.cache/bundles');
  const bundles = new Map<string, Map<string, string>>();
  for (const folder of folders) {
    for (const name of await filesIn(join(root, folder))) {
      const [bundle, ...path] = name.split('/');
      if (!path.length || (folder === 'assets' && ingredients.some((ingredient) => ingredient.test(name)))) continue;
      const files = bundles.get(bundle) ?? new Map();
      bundles.set(bundle, files.set(path.join('/'), join(root, folder, name)));
    }
  }
  for (const bundle of existsSync(built) ? await readdir(built) : []) {
    if (!bundles.has(bundle)) await rm(join(built, bundle), { recursive: true, force: true });
  }
  const changed = await Promise.all(
    [...bundles].map(async ([name, files]) => (await buildBundle(join(built, name), files)) && name),
  );
  return changed.filter((name) => name !== false);
}

async function buildBundle(folder: string, files: Map<string, string>) {
  const copies = await Promise.all([...files].sort().map(([name, source]) => copy(folder, name, source)));
  const names = new Map(copies.map(({ name, target }) => [name, target]));
  const index: BundleIndex = {};
  for (const { name, path, kind, target } of copies) {
    index[path] ??= {};
    if (index[path][kind]) throw new Error(`${files.get(name)}: the bundle has another ${kind} "${path}".`);
    index[path][kind] = target;
  }
  for (const { name, path, picture } of copies) {
    if (!picture) continue;
    if (!names.has(picture)) throw new Error(`${files.get(name)}: there is no picture "${picture}".`);
    index[path].image = names.get(picture);
  }

  const indexFile = join(folder, 'index.json');
  const text = JSON.stringify(Object.fromEntries(Object.entries(index).sort(([a], [b]) => (a < b ? -1 : 1))));
  if (existsSync(indexFile) && (await readFile(indexFile, 'utf8')) === text) return false;
  await write(indexFile, text);
  const used = new Set(['index.json', ...names.values()]);
  const others = (await filesIn(folder)).filter((name) => !used.has(name) && !name.endsWith('.new'));
  await Promise.all(others.map((name) => rm(join(folder, name), { force: true })));
  return true;
}

interface Copy {
  name: string;
  path: string;
  kind: Kind;
  target: string;
  /** Of a skeleton's atlas. */
  picture?: string;
}

/** What was copied, by source and the moment of its last change: a rebuild reads only what is new. */
const known = new Map<string, Copy>();

/** Puts a file into the bundle under a name that tells its content. */
async function copy(folder: string, name: string, source: string): Promise<Copy> {
  const { mtimeMs, size } = await stat(source);
  const moment = `${source} ${mtimeMs} ${size}`;
  const before = known.get(moment);
  if (before && existsSync(join(folder, before.target))) return before;

  const [ending, kind] = kinds.find(([ending]) => ending.test(name)) ?? [];
  if (!ending || !kind) throw new Error(`${source}: no bundle holds this kind of file.`);
  const content = await readFile(source);
  const path = name.replace(ending, '');
  const hash = createHash('sha1').update(content).digest('hex').slice(0, 8);
  const target = `${path}.${hash}${ending.exec(name)![0]}`;
  if (!existsSync(join(folder, target))) await write(join(folder, target), content);
  // The first line of a skeleton's atlas names its picture, seen from the atlas's folder; several may share one.
  const picture =
    kind === 'atlas' ? posix.join(posix.dirname(name), content.toString().trim().split(/\r?\n/)[0]) : undefined;
  const result = { name, path, kind, target, picture };
  known.set(moment, result);
  return result;
}

let writes = 0;

/** In one piece: servers may be reading the file, and another build may be writing it. */
export async function write(file: string, content: string | Buffer) {
  await mkdir(dirname(file), { recursive: true });
  const fresh = `${file}.${process.pid}-${++writes}.new`;
  await writeFile(fresh, content);
  await rename(fresh, file);
}

async function filesIn(folder: string) {
  if (!existsSync(folder)) return [];
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) =>
      join(entry.parentPath, entry.name)
        .slice(folder.length + 1)
        .replaceAll('\\', '/'),
    );
}
