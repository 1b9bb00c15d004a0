import type { IncomingMessage, ServerResponse } from 'node:http';
import { type Browser, chromium, type Page } from 'playwright-core';
import sharp from 'sharp';
import type { PackageData } from '../../src/kit/data.ts';
import { browserPath } from '../art/studio.ts';
import type { Change } from './build.ts';
import type { book as Book } from './screen.ts';

declare const book: typeof Book;

/** Something may have stayed behind from the screens before. */
const mostPictures = 60;
const sheetWidth = 1500;

/** A browser in which the game is open, and stays open from one picture to the next. */
export class Camera {
  /** Hears what goes wrong on the pages. */
  tell = (_problem: string) => {};
  private browser?: Promise<Browser>;
  private game?: { page: Page; layout: boolean; pictures: number };
  private developed = (_picture: string) => {};

  constructor(private readonly address: string) {}

  private async open(path: string, width: number, height: number) {
    this.browser ??= chromium.launch({
      executablePath: browserPath(),
      args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
    });
    const page = await (await this.browser).newPage({ viewport: { width, height } });
    page.on('console', (message) => message.type() === 'error' && this.tell(message.text()));
    page.on('pageerror', (error) => this.tell(String(error.stack ?? error)));
    await page.goto(this.address + path);
    return page;
  }

  /** Brings what is open up to date: new layouts can be put in, for all else the game begins anew. */
  async prepare({ isLarge }: Change, packages: PackageData[]) {
    if (isLarge || (this.game?.pictures ?? 0) > mostPictures) await this.leave();
    else if (packages.length) await this.game?.page.evaluate((packages) => book.change(packages), packages);
  }

  private async leave() {
    await this.game?.page.close();
    this.game = undefined;
  }

  /** A screen on these pages, as a PNG in base 64. */
  async screen(what: string, pages: string, { height, layout = false }: { height: number; layout?: boolean }) {
    if (this.game?.layout !== layout) await this.leave();
    this.game ??= { page: await this.open(`screen.html${layout ? '?layout' : ''}`, 750, height), layout, pictures: 0 };
    const { page } = this.game;
    this.game.pictures++;
    if (page.viewportSize()!.height !== height) await page.setViewportSize({ width: 750, height });
    const picture = new Promise<string>((resolve) => {
      this.developed = resolve;
    });
    try {
      await page.evaluate(([what, pages]) => book.photograph(what, pages), [what, pages]);
    } catch (error) {
      await this.leave();
      throw error;
    }
    return picture;
  }

  pages() {
    return this.game!.page.evaluate(() => book.pages());
  }

  /** Makes a PNG of the pixels that a page has read: much faster than the browser does. */
  async develop(request: IncomingMessage, response: ServerResponse) {
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part);
    const size = new URL(request.url!, this.address).searchParams;
    const raw = { width: Number(size.get('width')), height: Number(size.get('height')), channels: 4 as const };
    const png = sharp(Buffer.concat(parts), { raw }).flip().removeAlpha().png({ compressionLevel: 3 });
    this.developed((await png.toBuffer()).toString('base64'));
    response.end();
  }

  async *sheets(show: string) {
    for (let sheet = 0, sheets = 1; sheet < sheets; sheet++) {
      const page = await this.open(`sheet.html?still&show=${show}&sheet=${sheet}`, sheetWidth, 1000);
      const root = page.locator('html');
      await page.waitForSelector('html[data-height]', { state: 'attached' });
      await page.setViewportSize({ width: sheetWidth, height: Number(await root.getAttribute('data-height')) });
      await page.waitForSelector('html[data-ready]', { state: 'attached' });
      sheets = Number(await root.getAttribute('data-sheets'));
      const picture = (await page.screenshot()).toString('base64');
      await page.close();
      yield { number: sheets > 1 ? `-${sheet + 1}` : '', picture };
    }
  }

  async close() {
    await (await this.browser)?.close();
  }
}
