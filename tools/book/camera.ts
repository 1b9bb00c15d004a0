import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import type { PackageData } from '../../src/kit/data.ts';
import { openBrowser } from '../art/studio.ts';
import type { Change } from './build.ts';
import type { book as Book } from './screen.ts';

declare const book: typeof Book;

/** Something may have stayed behind from the screens before. */
const mostPictures = 60;
/** As high as the longest sheet. */
const sheetHeight = 1640;

interface Options {
  height: number;
  layout?: boolean;
  sheet?: number;
}

interface Picture {
  /** A PNG in base 64. */
  picture: string;
  /** How many sheets there are. */
  count: number;
}

/** A browser in which the game is open, and stays open from one picture to the next. */
export class Camera {
  /** Gets each error of the pages. */
  tell = (_problem: string) => {};
  private browser?: Promise<Browser>;
  private game?: { page: Page; layout: boolean; pictures: number };
  private developed = (_picture: Picture) => {};

  constructor(private readonly address: string) {}

  /** Starts the browser, which takes a while. */
  warmUp() {
    this.browser ??= openBrowser();
    return this.browser;
  }

  private async open(path: string, width: number, height: number) {
    const page = await (await this.warmUp()).newPage({ viewport: { width, height } });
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

  /** A screen on these pages, or the sheet of this number. */
  async screen(what: string, pages: string, { height, layout = false, sheet }: Options) {
    if (this.game?.layout !== layout) await this.leave();
    this.game ??= { page: await this.open(`screen.html${layout ? '?layout' : ''}`, 750, height), layout, pictures: 0 };
    const { page } = this.game;
    this.game.pictures++;
    if (page.viewportSize()!.height !== height) await page.setViewportSize({ width: 750, height });
    try {
      // The picture is here long before a busy browser says that it is done.
      return await new Promise<Picture>((resolve, reject) => {
        this.developed = resolve;
        page
          .evaluate(([what, pages, sheet]) => book.photograph(what, pages, sheet), [what, pages, sheet] as const)
          .catch(reject);
      });
    } catch (error) {
      await this.leave();
      throw error;
    }
  }

  pages() {
    return this.game!.page.evaluate(() => book.pages());
  }

  /** Makes a PNG of the pixels that a page has read: much faster than the browser does. */
  async develop(request: IncomingMessage, response: ServerResponse) {
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part);
    const told = new URL(request.url!, this.address).searchParams;
    const raw = { width: Number(told.get('width')), height: Number(told.get('height')), channels: 4 as const };
    for (const problem of told.getAll('problem')) this.tell(problem);
    const png = sharp(Buffer.concat(parts), { raw }).flip().removeAlpha().png({ compressionLevel: 3 });
    this.developed({ picture: (await png.toBuffer()).toString('base64'), count: Number(told.get('count')) });
    response.end();
  }

  async *sheets(show: string) {
    for (let sheet = 0, count = 1; sheet < count; sheet++) {
      const shown = await this.screen(show, '', { height: sheetHeight, sheet });
      count = shown.count;
      yield { number: count > 1 ? `-${sheet + 1}` : '', picture: shown.picture };
    }
  }

  async close() {
    await (await this.browser)?.close();
  }
}
