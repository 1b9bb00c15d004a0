import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium, type Page } from 'playwright-core';
import sharp from 'sharp';

export const ROOT = fileURLToPath(new URL('../../', import.meta.url));

/** Pixels of a rendered drawing: RGBA, not premultiplied. */
export interface Picture {
  name: string;
  width: number;
  height: number;
  data: Buffer;
  /** What the page's element says in its data attributes. */
  notes: Record<string, string | undefined>;
}

const HOST = 'http://project/';
const TYPES: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
};
/** Highest strip of page pixels that Chromium photographs reliably at once. */
const STRIP = 4000;

function browserPath() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of ['chromium', 'chromium-browser', 'google-chrome']) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim();
    } catch {}
  }
  throw new Error('no Chromium on the PATH; name one in the setting CHROMIUM');
}

/** A headless browser for the game: software takes the place of a graphics card. */
export const openBrowser = () =>
  chromium.launch({
    executablePath: browserPath(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  });

/** A headless browser that sees the project's folders as a site and photographs what stands on a page. */
export class Studio {
  private browser?: Promise<Browser>;

  private async page(density: number, extra: Record<string, string>): Promise<Page> {
    this.browser ??= chromium.launch({ executablePath: browserPath() });
    const context = await (await this.browser).newContext({
      deviceScaleFactor: density,
      viewport: { width: 1600, height: 900 },
    });
    await context.route(`${HOST}**`, async (route) => {
      const path = decodeURIComponent(new URL(route.request().url()).pathname.slice(1));
      const body = extra[path] ?? (existsSync(join(ROOT, path)) ? await readFile(join(ROOT, path)) : undefined);
      if (body === undefined) console.warn(`art: ${path} is missing`);
      await route.fulfill(
        body === undefined
          ? { status: 404 }
          : { body, contentType: TYPES[extname(path)] ?? 'application/octet-stream' },
      );
    });
    return context.newPage();
  }

  /** Photographs every element with a `data-name` on a page of the project; `html` stands in for a file. */
  async shoot(path: string, { density = 2, html }: { density?: number; html?: string } = {}): Promise<Picture[]> {
    const page = await this.page(density, html === undefined ? {} : { [path]: html });
    // Many drawings at once take their time on a busy machine.
    await page.goto(HOST + path, { timeout: 300_000 });
    // On a layer of its own a drawing comes out the same wherever it stands on the page.
    await page.addStyleTag({ content: '[data-name]{will-change:transform}' });
    const boxes = await page.evaluate(async () => {
      await document.fonts.ready;
      await Promise.all([...document.images].map((image) => image.decode()));
      return [...document.querySelectorAll<HTMLElement>('[data-name]')].map((element) => {
        const { x, y, width, height } = element.getBoundingClientRect();
        return { x: x + scrollX, y: y + scrollY, width, height, notes: { ...element.dataset } };
      });
    });
    const shots: Promise<Picture>[] = [];
    const sorted = boxes.toSorted((a, b) => a.y - b.y);
    for (let i = 0; i < sorted.length; ) {
      const top = sorted[i].y;
      let next = i + 1;
      while (next < sorted.length && (sorted[next].y + sorted[next].height - top) * density < STRIP) next++;
      const row = sorted.slice(i, next);
      const clip = {
        x: 0,
        y: top,
        width: Math.max(...row.map((box) => box.x + box.width)),
        height: Math.max(...row.map((box) => box.y + box.height)) - top,
      };
      const strip = await page.screenshot({ clip, omitBackground: true, fullPage: true });
      for (const { x, y, width, height, notes } of row) {
        const region = {
          left: Math.round(x * density),
          top: Math.round((y - top) * density),
          width: Math.round(width * density),
          height: Math.round(height * density),
        };
        const cut = sharp(strip).ensureAlpha().extract(region).raw().toBuffer();
        shots.push(
          cut.then((data) => ({ name: notes.name!, width: region.width, height: region.height, data, notes })),
        );
      }
      i = next;
    }
    const pictures = await Promise.all(shots);
    await page.context().close();
    return pictures;
  }

  async close() {
    await (await this.browser)?.close();
  }
}
