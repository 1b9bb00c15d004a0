import { log } from './log';
import { timer } from './time';

export interface Font {
  family: string;
}

/** One file of a font: its letters of some ranges in one weight. */
export interface FontFile {
  family: string;
  weight: number;
  url: string;
  /** "U+4e00-4e2f, U+3001"; a file without it has all letters. */
  unicodeRange?: string;
}

/** Delay of the retry after a failure, in ms. */
const pause = 5000;

class Fonts {
  private readonly files = new Map<string, FontFile>();
  private readonly faces = new Map<FontFile, FontFace>();
  /** Files that are not registered with the browser yet: parsing their ranges takes as long as a frame. */
  private later: FontFile[] = [];
  /** By family, matches texts that need none of those files. */
  private readonly first = new Map<string, RegExp>();

  /**
   * Registers font files with the browser. Chinese fonts are split into many small ones, each loaded on demand. Those
   * with "-first" in their names hold the letters of the first screen; the others are registered when one of theirs is
   * needed.
   */
  add(list: FontFile[]) {
    if (typeof FontFace === 'undefined') return;
    const added = list.filter(({ family, url }) => !this.files.has(`${family} ${url}`));
    for (const file of added) this.files.set(`${file.family} ${file.url}`, file);
    const first = added.filter(({ url, unicodeRange }) => unicodeRange && url.includes('-first'));
    this.later.push(...added.filter((file) => !first.includes(file)));
    for (const file of first) this.offer(file);
    for (const family of new Set(first.map(({ family }) => family)))
      this.first.set(family, textsOf(first.flatMap((file) => (file.family === family ? file.unicodeRange! : []))));
    if (!first.length) this.knowAll();
  }

  /** Call before `document.fonts.check`, which is true for letters whose file is not registered. */
  know(text: string, family: string) {
    if (this.later.length && !this.first.get(family)?.test(text)) this.knowAll();
  }

  private knowAll() {
    for (const file of this.later.splice(0)) this.offer(file);
  }

  /** Prefetches all files with this in their names, one after the other; each waits for `next`. */
  async loadAhead(part: string, next?: () => Promise<void>) {
    this.knowAll();
    for (const [{ url }, face] of this.faces) {
      if (!url.includes(part) || face.status !== 'unloaded') continue;
      await next?.();
      await face.load().catch(() => {});
    }
  }

  /** Browsers never retry a font file that has failed, so it is registered again. */
  private offer(file: FontFile, isFirst = true) {
    const { family, weight, url, unicodeRange } = file;
    const face = new FontFace(family, `url("${url}")`, { weight: String(weight), unicodeRange });
    document.fonts.add(face);
    this.faces.set(file, face);
    face.loaded.catch((error) => {
      if (isFirst) log.warn(`The font file ${url} is missing:`, error);
      timer.once(pause, () => {
        document.fonts.delete(face);
        this.offer(file, false);
      });
    });
  }
}

/** Matches texts of letters in these ranges: "U+4e00-4e2f,U+3001". */
function textsOf(ranges: string[]) {
  const letters = ranges.join().replaceAll(/U\+(\w+)(?:-(\w+))?,?/g, (_, from, to = from) => `\\u{${from}}-\\u{${to}}`);
  return new RegExp(`^[${letters}]*$`, 'u');
}

export const fonts = new Fonts();
