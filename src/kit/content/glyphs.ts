import { CanvasSource, DOMAdapter, Texture } from 'pixi.js';
import { clock, timer } from '../../engine';
import { density, repaintAll } from './drawing';
import { type Face, measure } from './fonts';

const pageSize = 1024;
/** Past this many pages the letters are gathered anew: most belong to screens long closed. */
const mostPages = 12;
const shortestLife = 10_000;
/** Free pixels around a glyph, so that no neighbour shines in. */
const margin = 1;

/** A letter on a glyph page. Its edges are in pixels, seen from the pen on the base line. */
export interface Glyph {
  texture: Texture;
  left: number;
  top: number;
  right: number;
  bottom: number;
  u0: number;
  v0: number;
  u1: number;
  v1: number;
  /** Has colours of its own, as emoji do. */
  colored: boolean;
}

/** The letters of one font in one size, plain or with the edge of their outline. */
interface Cut {
  glyphs: Map<string, Glyph | null>;
  font: string;
  /** Width of the outline in pixels. */
  stroke: number;
}

interface Shelf {
  y: number;
  height: number;
  filled: number;
}

/** A canvas full of white letters; texts colour them when they are drawn. */
class Page {
  readonly canvas = DOMAdapter.get().createCanvas(pageSize, pageSize);
  readonly texture = new Texture({ source: new CanvasSource({ resource: this.canvas, resolution: 1 }) });
  readonly context = this.canvas.getContext('2d') as unknown as CanvasRenderingContext2D;
  changed = false;
  private readonly shelves: Shelf[] = [];
  private used = 0;

  constructor() {
    const { context } = this;
    context.fillStyle = context.strokeStyle = '#fff';
    context.lineJoin = 'round';
  }

  /** Finds room on a shelf of about this height, or puts up a new one. */
  place(width: number, height: number) {
    const fits = ({ height: room, filled }: Shelf) =>
      room >= height && room <= height * 1.25 && filled + width <= pageSize;
    let shelf = this.shelves.find(fits);
    if (!shelf) {
      const room = Math.ceil(height / 4) * 4;
      if (this.used + room > pageSize) return;
      shelf = { y: this.used, height: room, filled: 0 };
      this.used += room;
      this.shelves.push(shelf);
    }
    const x = shelf.filled;
    shelf.filled += width;
    return { x, y: shelf.y };
  }
}

let pages: Page[] = [];
const cuts: Cut[] = [];
let limit = mostPages;
let clearedAt = 0;

/** Drops all letters; what is on screen is drawn again. */
function clearGlyphs() {
  for (const { texture } of pages) texture.destroy(true);
  for (const { glyphs } of cuts) glyphs.clear();
  pages = [];
  clearedAt = clock.now();
  repaintAll();
}

/** Letters are drawn for exactly the density of the screen, so that they are sharp. */
export function cutOf(face: Face, size: number, outline = 0): Cut {
  const pixels = density();
  const font = face.css(size * pixels);
  const key = `${font}/${outline}`;
  let cut = face.cuts.get(key) as Cut | undefined;
  if (!cut) {
    cut = { glyphs: new Map(), font, stroke: outline * pixels };
    face.cuts.set(key, cut);
    cuts.push(cut);
  }
  return cut;
}

/** The letter on its page; nothing for a space. */
export function glyphOf(cut: Cut, letter: string) {
  let glyph = cut.glyphs.get(letter);
  if (glyph === undefined) {
    glyph = engrave(cut, letter);
    cut.glyphs.set(letter, glyph);
  }
  return glyph;
}

function engrave({ font, stroke }: Cut, letter: string): Glyph | null {
  const box = measure(font, letter);
  const edge = stroke / 2 + margin;
  const left = Math.floor(-box.actualBoundingBoxLeft - edge);
  const top = Math.floor(-box.actualBoundingBoxAscent - edge);
  const right = Math.ceil(box.actualBoundingBoxRight + edge);
  const bottom = Math.ceil(box.actualBoundingBoxDescent + edge);
  const isBlank = box.actualBoundingBoxRight + box.actualBoundingBoxLeft <= 0;
  const width = right - left;
  const height = bottom - top;
  if (isBlank || width > pageSize || height > pageSize) return null;

  let page = pages.at(-1);
  let place = page?.place(width, height);
  if (!page || !place) {
    page = new Page();
    pages.push(page);
    place = page.place(width, height)!;
  }
  const { context, texture } = page;
  const { x, y } = place;
  context.font = font;
  if (stroke) {
    context.lineWidth = stroke;
    context.strokeText(letter, x - left, y - top);
  }
  context.fillText(letter, x - left, y - top);
  page.changed = true;
  return {
    texture,
    left,
    top,
    right,
    bottom,
    u0: x / pageSize,
    v0: y / pageSize,
    u1: (x + width) / pageSize,
    v1: (y + height) / pageSize,
    colored: /\p{Emoji_Presentation}|\ufe0f/u.test(letter),
  };
}

/** Sends new letters to the graphics card: a page lets go of its copy there and is sent when it is next drawn from. */
export function publishGlyphs() {
  for (const page of pages) {
    if (!page.changed) continue;
    page.changed = false;
    page.texture.source.unload();
  }
  if (pages.length <= limit) return;
  // What fills the pages again right after they were cleared is all on screen.
  if (clock.now() - clearedAt < shortestLife) limit += mostPages;
  else timer.once(0, clearGlyphs);
}
