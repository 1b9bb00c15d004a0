import { fileURLToPath } from 'node:url';
import { createServer } from 'vite';
import { openBrowser } from './art/studio.ts';
import { bundles } from './vite.ts';

/** Serves the project's sources as they stand, bundles included. */
export async function serveSources(name = 'browser') {
  const server = await createServer({
    configFile: false,
    root: fileURLToPath(new URL('..', import.meta.url)),
    logLevel: 'error',
    cacheDir: `.cache/${name}`,
    // What the game needs is all that a page can ask for: one that asked for more later would be loaded anew.
    optimizeDeps: { entries: ['src/main.ts'] },
    server: { port: 0, host: '127.0.0.1', hmr: false },
    plugins: [bundles()],
  });
  await server.listen();
  return { address: server.resolvedUrls!.local[0], close: () => server.close() };
}

/**
 * Runs the default function of one of the project's modules in a real browser and gives what it returns.
 * The page has the size and density of a phone.
 */
export async function inBrowser<Result>(module: string, { width = 390, height = 844, density = 2 } = {}) {
  const server = await serveSources();
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: density });
    page.on('pageerror', (error) => console.error(error));
    // Pages that share nothing with others get the finest clock.
    const headers = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' };
    await page.route('**/empty.html', (route) =>
      route.fulfill({ contentType: 'text/html', headers, body: '<!doctype html><body style="margin:0">' }),
    );
    await page.goto(`${server.address}empty.html`);
    return await page.evaluate(async (path): Promise<Result> => (await import(path)).default(), `/${module}`);
  } finally {
    await browser.close();
    await server.close();
  }
}
