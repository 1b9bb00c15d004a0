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

/** After a failure the next try comes this much later. */
const pause = 5000;

class Fonts {
  /** Name of the font for texts that name none. */
  default = '';
  private readonly named = new Map<string, Font>();
  private readonly files = new Map<string, FontFile>();
  private readonly faces = new Map<FontFile, FontFace>();
  /** Files that the browser does not know yet: it takes as long as a picture to read what letters they have. */
  private later: FontFile[] = [];
  /** Match texts that need none of those, by families. */
  private readonly first = new Map<string, RegExp>();

  register(name: string, font: Font) {
    this.named.set(name, font);
  }

  get(name: string) {
    return this.named.get(name);
  }

  /**
   * Makes files known to the browser. Chinese fonts come in many small ones, and each loads when a text needs it. Those
   * beyond the first screen's letters, "-first" in their names, become known when the first of their letters comes up.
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

  /** Before the browser is asked about the letters of a text: of a file that it does not know it would say that it is there. */
  know(text: string, family: string) {
    if (this.later.length && !this.first.get(family)?.test(text)) this.knowAll();
  }

  private knowAll() {
    for (const file of this.later.splice(0)) this.offer(file);
  }

  /** Loads all files with this in their names, before a text needs them: one after the other, each when `next` lets it. */
  async loadAhead(part: string, next?: () => Promise<void>) {
    this.knowAll();
    for (const [{ url }, face] of this.faces) {
      if (!url.includes(part) || face.status !== 'unloaded') continue;
      await next?.();
      await face.load().catch(() => {});
    }
  }

  /** Browsers never load a font file again that has failed, so it is registered anew. */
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
