/** Serves the bundles while developing, rebuilt at every change, and puts them beside the built page. */
import { createHash } from 'node:crypto';
import { createReadStream, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { extname, join, normalize, resolve } from 'node:path';
import type { Plugin, ViteDevServer } from 'vite';
import type { BundleIndex } from '../src/engine/assets.ts';
import { build, built, sources } from './bundles/index.ts';
import { generate as cutFonts, hasTexts } from './fonts/index.ts';
import { follow as followLayouts } from './layout/index.ts';
import { typeOf } from './mime.ts';
import { build as buildTables } from './tables/index.ts';

/** Changes come in swarms: one rebuild answers them all. */
const quiet = 100;

/** What runs before each import in the built game; the files are named from the one that imports. */
const helper = `
const here = new Set([import.meta.url, ...Array.from(document.querySelectorAll('script,link'), ({ src, href }) => src || href)]);
export function __vitePreload(load, files = [], from) {
  const missing = files.map((file) => new URL(file, from).href).filter((file) => !here.has(file));
  return Promise.resolve(missing.length && globalThis.bringCode?.(missing)).then(load);
}
export const __vitePreloadThunk = (load, files, from) => __vitePreload(load, files, from).then((then) => then?.());`;

/** Finished screens to compare with: no player loads them. */
const forBuilders = /[\\/]fgui[\\/]Sample\b/;

export function bundles(): Plugin {
  let output = '';
  return {
    name: 'bundles',
    configResolved({ root, build }) {
      output = resolve(root, build.outDir, 'bundles');
    },
    load: { filter: { id: /vite.preload-helper/ }, handler: () => helper },
    async configureServer(server) {
      serve(server);
      await watch(server);
    },
    async writeBundle(_, files) {
      await build();
      await cp(built, output, { recursive: true, filter: (file) => !forBuilders.test(file) });
      if ('index.html' in files) await announce(resolve(output, '../index.html'));
    },
  };
}

/** Writes into the page which release it is, and what the first screen needs: that comes beside the code, not after it. */
async function announce(page: string) {
  const links = ['main', 'fguiFirstLogin', 'font'].flatMap((name) => {
    const index: BundleIndex = JSON.parse(readFileSync(join(built, name, 'index.json'), 'utf8'));
    const files = Object.entries(index).flatMap(([path, kinds]) =>
      (kinds.font && !path.endsWith('-first')) || path.endsWith('-rest') ? [] : Object.values(kinds),
    );
    return ['index.json', ...files].map((file) => {
      const kind = file.endsWith('.woff2') ? 'font' : 'fetch';
      return `<link rel="preload" as="${kind}" crossorigin href="./bundles/${name}/${file}">`;
    });
  });
  const html = readFileSync(page, 'utf8');
  const lines = [`<meta name="release" content="${releaseOf(html)}">`, ...links];
  writeFileSync(page, html.replace('</head>', `  ${lines.join('\n    ')}\n  </head>`));
}

/**
 * The version of the project, and a number that differs as soon as any file does: the page names its code, and the
 * indexes name all others, by their content.
 */
function releaseOf(html: string) {
  const { version } = JSON.parse(readFileSync(join(built, '../../package.json'), 'utf8'));
  const hash = createHash('sha1').update(html);
  for (const name of readdirSync(built).sort()) hash.update(readFileSync(join(built, name, 'index.json')));
  return `${version}.${hash.digest().readUInt32BE() % 1_000_000}`;
}

function serve(server: ViteDevServer) {
  server.middlewares.use('/bundles', (request, response) => {
    const name = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://page').pathname));
    const file = join(built, name);
    if (!extname(name) || !existsSync(file)) {
      response.statusCode = 404;
      response.end();
      return;
    }
    response.setHeader('Content-Type', typeOf(name));
    // All names but those of the indexes change with the content.
    response.setHeader('Cache-Control', name.endsWith('/index.json') ? 'no-cache' : 'max-age=31536000, immutable');
    createReadStream(file).pipe(response);
  });
}

async function watch(server: ViteDevServer) {
  let waiting: NodeJS.Timeout | undefined;
  let last = Promise.resolve();
  const buildLayouts = followLayouts();
  /** One after the other: two would write the same files. */
  const rebuild = () => {
    last = last.then(rebuildAll);
    return last;
  };
  const rebuildAll = async () => {
    try {
      buildLayouts();
      await cutFonts();
      if ((await build()).length) server.ws.send({ type: 'full-reload' });
    } catch (error) {
      server.config.logger.error(String(error));
    }
  };
  const changed = () => {
    clearTimeout(waiting);
    waiting = setTimeout(rebuild, quiet);
  };
  server.watcher.add(sources);
  server.watcher.on('all', (_, file) => {
    if (/assets.resources.config.[\w/\\]+\.json$|config.tables\.txt$/.test(file))
      for (const problem of buildTables().problems) server.config.logger.error(problem);
    if (sources.some((source) => file.startsWith(source)) || hasTexts(file)) changed();
  });
  await rebuild();
}
