/** `npm run miniGame`: builds the package of the mini-game, for the runtime's own developer tool. */
import { cp, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { build } from 'vite';
import type { settings } from '../src/app/settings.ts';
import { build as buildBundles, built } from './bundles/index.ts';
import { fontLicenses, license } from './licenses.ts';

const root = fileURLToPath(new URL('..', import.meta.url));

/** What stands on the screen before the resource host has answered. The rest comes from there. */
const inPackage = ['main', 'resources'];

const facts = { deviceOrientation: 'portrait', networkTimeout: { request: 20_000, connectSocket: 20_000 } };

/** `own`: settings of the operator in place of those in the sources. */
export async function buildMiniGame(folder = join(root, 'dist-miniGame'), own: Partial<typeof settings> = {}) {
  await buildBundles();
  await build({
    configFile: false,
    root,
    logLevel: 'warn',
    define: { 'process.env.NODE_ENV': '"production"', 'import.meta.env.DEV': 'false' },
    plugins: [
      {
        name: 'settings',
        transform: (code, file) =>
          file.endsWith('/src/app/settings.ts')
            ? `${code}\nObject.assign(settings, ${JSON.stringify(own)});`
            : undefined,
      },
      fontLicenses(),
    ],
    build: {
      outDir: folder,
      emptyOutDir: true,
      target: 'es2020',
      license,
      lib: { entry: 'src/miniGame.ts', formats: ['cjs'] },
      rolldownOptions: { output: { entryFileNames: 'game.js', chunkFileNames: 'code/[name].js' } },
    },
  });
  await Promise.all(inPackage.map((name) => cp(join(built, name), join(folder, 'bundles', name), { recursive: true })));
  await writeFile(join(folder, 'game.json'), JSON.stringify(facts));
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) await buildMiniGame();
