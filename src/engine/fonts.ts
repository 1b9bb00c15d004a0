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

  register(name: string, font: Font) {
    this.named.set(name, font);
  }

  get(name: string) {
    return this.named.get(name);
  }

  /** Makes files known to the browser. Chinese fonts come in many small ones, and each loads when a text needs it. */
  add(list: FontFile[]) {
    if (typeof FontFace === 'undefined') return;
    for (const file of list) {
      const key = `${file.family} ${file.url}`;
      if (this.files.has(key)) continue;
      this.files.set(key, file);
      this.offer(file);
    }
  }

  /** Loads all files with this in their names, one after the other, before a text needs them. */
  async loadAhead(part: string) {
    for (const [{ url }, face] of this.faces) if (url.includes(part)) await face.load().catch(() => {});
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

export const fonts = new Fonts();
