import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type BuildContext, context, type Plugin } from 'esbuild';
import { build as buildBundles } from '../bundles/index.ts';
import { LayoutBuild } from '../layout/index.ts';
import { build as buildTables } from '../tables/index.ts';

export const root = fileURLToPath(new URL('../../', import.meta.url));

/** Code that exports the modules of a folder as a list. */
function listOf(name: string, folder: string, wanted: RegExp) {
  const files = readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => wanted.test(file));
  const imports = files.map((file, i) => `import * as ${name}${i} from './${folder}/${file}';\n`);
  return `${imports.join('')}export const ${name} = [${files.map((_, i) => `${name}${i}`)}];\n`;
}

/** The game's code, and its small server, for a page: what only Node has stays away. */
const forPage: Plugin = {
  name: 'book',
  setup(build) {
    build.onResolve({ filter: /^book:found$/ }, ({ path }) => ({ path, namespace: 'found' }));
    build.onLoad({ filter: /.*/, namespace: 'found' }, () => ({
      resolveDir: root,
      contents: listOf('handlers', 'standin/handlers', /(?<!\.test)\.ts$/) + listOf('scenes', 'src', /(^|\/)book\.ts$/),
    }));
    build.onResolve({ filter: /^\.\.?\/tables$/ }, ({ importer }) =>
      importer.startsWith(join(root, 'standin')) ? { path: join(root, 'src/config/Config.ts') } : undefined,
    );
    // Pictures are decoded by the page itself: time stands still until it has them.
    build.onResolve({ filter: /\?worker/ }, ({ path }) => ({ path, namespace: 'worker' }));
    build.onLoad({ filter: /.*/, namespace: 'worker' }, () => ({ contents: 'export default class {}' }));
    build.onResolve({ filter: /^(node:.*|ws)$/ }, ({ path }) => ({ path, namespace: 'node' }));
    build.onLoad({ filter: /.*/, namespace: 'node' }, ({ path }) => ({
      contents: path === 'node:crypto' ? 'exports.randomUUID = () => crypto.randomUUID();' : '',
    }));
  },
};

export interface Change {
  /** Paths of the changed scripts, or anything else that only a new page shows. */
  isLarge: boolean;
  /** Packages of which only the layouts are new. */
  packages: string[];
  problems: string[];
}

/** Everything that the book's pages load, made anew where something has changed. */
export class Build {
  readonly scripts = new Map<string, string>();
  private readonly layouts = new LayoutBuild();
  private code?: BuildContext;
  private stamps = new Map<string, string>();

  async run(): Promise<Change> {
    const change: Change = { isLarge: false, packages: [], problems: [] };
    const isNew = (...folders: string[]) => folders.map((folder) => this.isNew(folder)).includes(true);
    const tables = isNew('assets/resources/config', 'src/config');
    const assets = isNew('assets');
    if (tables) change.problems.push(...buildTables().problems);
    if (assets) {
      const { changed, problems } = this.layouts.run();
      change.packages = changed;
      for (const { file, line, reason } of problems) change.problems.push(`${file}:${line}: ${reason}`);
      const bundles = await buildBundles();
      change.isLarge ||= tables || (bundles.length > 0 && !changed.length);
    }
    if (isNew('src', 'standin', 'tools/book')) change.isLarge = (await this.compile()) || change.isLarge;
    return change;
  }

  private async compile() {
    this.code ??= await context({
      entryPoints: ['screen', 'menu'].map((name) => join(root, `tools/book/${name}.ts`)),
      bundle: true,
      format: 'esm',
      outdir: '/',
      write: false,
      logLevel: 'silent',
      define: { 'import.meta.env': '{}' },
      plugins: [forPage],
    });
    let isNew = false;
    for (const { path, text } of (await this.code.rebuild()).outputFiles!) {
      isNew ||= this.scripts.get(path) !== text;
      this.scripts.set(path, text);
    }
    return isNew;
  }

  /** Whether something in the folder has changed since the last call. */
  private isNew(folder: string) {
    let newest = 0;
    let count = 0;
    for (const entry of readdirSync(join(root, folder), { recursive: true, withFileTypes: true })) {
      const file = join(entry.parentPath, entry.name);
      if (!entry.isFile() || !existsSync(file)) continue;
      newest = Math.max(newest, statSync(file).mtimeMs);
      count++;
    }
    const stamp = `${newest} ${count}`;
    const before = this.stamps.get(folder);
    this.stamps.set(folder, stamp);
    return stamp !== before;
  }
}
