import { DOMAdapter } from 'pixi.js';
import { fonts, timer } from '../../engine';
import { reportMissing } from '../core/library';
import { theme } from '../core/theme';

/** Letters are measured at this size, once for all sizes. */
const measured = 100;
const firstRetry = 250;
const lastRetry = 8000;

/** A text that was drawn before all its letters had arrived. */
export interface Waiting {
  readonly letters: readonly string[];
  fontArrived(): void;
}

/** A letter seen from the pen on the base line: how far it reaches to each side, and how far the pen moves on. */
interface Box {
  advance: number;
  left: number;
  right: number;
  up: number;
  down: number;
}

/** A font face: its metrics, as shares of the size, and which of its letters are loaded. */
export class Face {
  /** Glyph cache of this font; kept by `glyphs.ts`. */
  readonly cuts = new Map<string, { glyphs: Map<string, unknown> }>();
  private readonly boxes = new Map<string, Box>();
  private edges?: { ascent: number; descent: number };
  /** Letters whose font file is not loaded yet. */
  private readonly missing = new Set<string>();
  private readonly waiting = new Set<Waiting>();
  private isKnown = false;
  private retry = 0;

  constructor(
    private readonly family: string,
    private readonly weight: number,
    /** A web font, loaded in parts. */
    private readonly fromFile: boolean,
  ) {}

  css(size: number) {
    return `${this.weight} ${size}px "${this.family}", serif`;
  }

  /** How far letters reach above and below their base line. */
  get extent() {
    if (!this.edges) {
      const { fontBoundingBoxAscent: up = 90, fontBoundingBoxDescent: down = 20 } = measure(this.css(measured), ' ');
      this.edges = { ascent: up / measured, descent: down / measured };
    }
    return this.edges;
  }

  boxOf(letter: string): Box {
    let box = this.boxes.get(letter);
    if (!box) {
      const size = measure(this.css(measured), letter);
      box = {
        advance: size.width / measured,
        left: size.actualBoundingBoxLeft / measured,
        right: size.actualBoundingBoxRight / measured,
        up: size.actualBoundingBoxAscent / measured,
        down: size.actualBoundingBoxDescent / measured,
      };
      this.boxes.set(letter, box);
      if (this.fromFile && !this.has(letter)) this.request(letter);
    }
    return box;
  }

  /** The same when the letter is drawn: its font file may have been loaded since the text was measured. */
  boxNow(letter: string): Box {
    if (this.missing.has(letter)) this.boxes.delete(letter);
    return this.boxOf(letter);
  }

  /** Calls `text.fontArrived()` when the last missing letter of the text is loaded; not if none is missing. */
  watch(text: Waiting) {
    if (this.lacks(text.letters)) this.waiting.add(text);
  }

  unwatch(text: Waiting) {
    this.waiting.delete(text);
  }

  private lacks(letters: readonly string[]) {
    return this.missing.size > 0 && letters.some((letter) => this.missing.has(letter));
  }

  private has(letters: string) {
    if (typeof document === 'undefined' || !document.fonts) return true;
    fonts.know(letters, this.family);
    this.isKnown ||= [...document.fonts].some((font) => font.family.replaceAll(/["']/g, '') === this.family);
    return this.isKnown && document.fonts.check(this.css(measured), letters);
  }

  /** Preloads the font files with these letters; `undefined` when they are loaded. */
  bring(letters: string) {
    return this.fromFile && !this.has(letters) ? document.fonts.load(this.css(measured), letters) : undefined;
  }

  private request(letter: string) {
    this.missing.add(letter);
    if (this.retry) return;
    this.retry = firstRetry;
    timer.once(0, () => this.load());
  }

  /** Loads the font files with the missing letters; retries with growing delays until all are there. */
  private async load() {
    await document.fonts.load(this.css(measured), [...this.missing].join('')).catch(() => {});
    const arrived = [...this.missing].filter((letter) => this.has(letter));
    for (const letter of arrived) {
      this.missing.delete(letter);
      this.boxes.delete(letter);
      for (const cut of this.cuts.values()) cut.glyphs.delete(letter);
    }
    this.retry = this.missing.size && Math.min(this.retry * 2, lastRetry);
    if (this.retry) timer.once(this.retry, () => this.load());
    if (!arrived.length) return;
    this.edges = undefined;
    for (const text of [...this.waiting]) {
      if (this.lacks(text.letters)) continue;
      this.waiting.delete(text);
      text.fontArrived();
    }
  }
}

let context: CanvasRenderingContext2D | undefined;
let contextFont = '';

function measure(font: string, text: string): TextMetrics {
  if (!context) {
    context = DOMAdapter.get().createCanvas(1, 1).getContext('2d') as unknown as CanvasRenderingContext2D;
    context.textRendering = 'geometricPrecision';
  }
  if (font !== contextFont) context.font = contextFont = font;
  return context.measureText(text);
}

const faces = new Map<object | string, Face>();

/** A font by its name in the theme, or by its family. */
export function faceOf(name: string) {
  const font = theme.fonts[name];
  const key = font ?? name;
  let face = faces.get(key);
  if (!face) {
    const isFamily = Object.values(theme.fonts).some(({ family }) => family === name);
    if (name && !font && !isFamily) reportMissing(`Font ${name}`);
    face = new Face(font?.family ?? name, font?.weight ?? 400, !!font);
    faces.set(key, face);
  }
  return face;
}
