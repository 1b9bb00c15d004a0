/** Serves the bundles while developing, rebuilt at every change, and puts them beside the built page. */
import { createReadStream, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { cp } from 'node:fs/promises';
import { extname, join, normalize, resolve } from 'node:path';
import type { Plugin, ViteDevServer } from 'vite';
import type { BundleIndex } from '../src/engine/assets.ts';
import { build, built, sources } from './bundles/index.ts';
import { watch as watchLayouts } from './layout/index.ts';
import { build as buildTables } from './tables/index.ts';

/** Changes come in swarms: one rebuild answers them all. */
const quiet = 100;

const types: Record<string, string> = {
  '.json': 'application/json',
  '.txt': 'text/plain; charset=utf-8',
  '.atlas': 'text/plain; charset=utf-8',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
};

export function bundles(): Plugin {
  let output = '';
  return {
    name: 'bundles',
    configResolved({ root, build }) {
      output = resolve(root, build.outDir, 'bundles');
    },
    async configureServer(server) {
      serve(server);
      await watch(server);
    },
    async writeBundle(_, files) {
      await build();
      await cp(built, output, { recursive: true });
      if ('index.html' in files) await announce(resolve(output, '../index.html'));
    },
  };
}

/** What the first screen needs comes beside the code, not after it. */
async function announce(page: string) {
  const links = ['main', 'fguiFirstLogin', 'font'].flatMap((name) => {
    const index: BundleIndex = JSON.parse(readFileSync(join(built, name, 'index.json'), 'utf8'));
    const files = Object.entries(index).flatMap(([path, kinds]) =>
      kinds.font && !path.endsWith('-first') ? [] : Object.values(kinds),
    );
    return ['index.json', ...files].map((file) => {
      const kind = file.endsWith('.woff2') ? 'font' : 'fetch';
      return `<link rel="preload" as="${kind}" crossorigin href="./bundles/${name}/${file}">`;
    });
  });
  const html = readFileSync(page, 'utf8');
  writeFileSync(page, html.replace('</head>', `  ${links.join('\n    ')}\n  </head>`));
}
