/** Builds the bundles that the game loads: files under names that change with their content, and an index for each. */
import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join, posix } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BundleIndex } from '../../src/engine/assets.ts';

const project = fileURLToPath(new URL('../../', import.meta.url));

/** What people and other builders put in, by bundle. A file of the second folder replaces one of the first. */
export const sources = ['assets', '.cache/packages'].map((folder) => join(project, folder));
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
export async function build() {
  const bundles = new Map<string, Map<string, string>>();
  for (const source of sources) {
    for (const name of await filesIn(source)) {
      const [bundle, ...path] = name.split('/');
      if (!path.length || (source === sources[0] && ingredients.some((ingredient) => ingredient.test(name)))) continue;
      const files = bundles.get(bundle) ?? new Map();
      bundles.set(bundle, files.set(path.join('/'), join(source, name)));
    }
  }
  for (const bundle of existsSync(built) ? await readdir(built) : []) {
    if (!bundles.has(bundle)) await rm(join(built, bundle), { recursive: true, force: true });
  }
  const changed = await Promise.all(
    [...bundles].map(async ([name, files]) => (await buildBundle(name, files)) && name),
  );
  return changed.filter((name) => name !== false);
}

async function buildBundle(bundle: string, files: Map<string, string>) {
  const folder = join(built, bundle);
  const index: BundleIndex = {};
  const names = new Map<string, string>();
  const atlases: [path: string, picture: string][] = [];

  await Promise.all(
    [...files].sort().map(async ([name, source]) => {
      const [ending, kind] = kinds.find(([ending]) => ending.test(name)) ?? [];
      if (!ending || !kind) throw new Error(`${source}: no bundle holds this kind of file.`);
      const content = await readFile(source);
      const path = name.replace(ending, '');
      const hash = createHash('sha1').update(content).digest('hex').slice(0, 8);
      const target = `${path}.${hash}${ending.exec(name)![0]}`;
      names.set(name, target);
      index[path] ??= {};
      if (index[path][kind]) throw new Error(`${source}: the bundle has another ${kind} "${path}".`);
      index[path][kind] = target;
      // A skeleton's atlas names its picture in the first line, seen from its own folder; several may share one.
      if (kind === 'atlas')
        atlases.push([path, posix.join(posix.dirname(name), content.toString().trim().split(/\r?\n/)[0])]);
      if (!existsSync(join(folder, target))) await write(join(folder, target), content);
    }),
  );
  for (const [path, picture] of atlases) {
    if (!names.has(picture)) throw new Error(`${bundle}/${path}.atlas: there is no picture "${picture}".`);
    index[path].image = names.get(picture);
  }

  const indexFile = join(folder, 'index.json');
  const text = JSON.stringify(Object.fromEntries(Object.entries(index).sort(([a], [b]) => (a < b ? -1 : 1))));
  if (existsSync(indexFile) && (await readFile(indexFile, 'utf8')) === text) return false;
  await write(indexFile, text);
  const used = new Set(['index.json', ...names.values()]);
  await Promise.all((await filesIn(folder)).map((name) => used.has(name) || rm(join(folder, name), { force: true })));
  return true;
}

let written = 0;

/** In one piece: servers may be reading the file, and another build may be writing it. */
async function write(file: string, content: string | Buffer) {
  await mkdir(dirname(file), { recursive: true });
  const fresh = join(project, `.cache/${process.pid}-${++written}.new`);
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
