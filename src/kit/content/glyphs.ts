import { DOMAdapter, type GlTexture, Texture, type WebGLRenderer } from 'pixi.js';
import { allocate, clock, frame, OwnSource, timer } from '../../engine';
import { onceAllPainted, renderer, repaintAll } from './drawing';
import type { Face } from './fonts';

const pageSize = 1024;
/** With more pages than this the glyph cache is cleared: most glyphs belong to screens long closed. */
const mostPages = 12;
const shortestLife = 10_000;
/** Free pixels around a glyph, so that filtering does not pick up its neighbours. */
const margin = 1;

/** A letter on a glyph page. Its edges are in pixels, seen from the pen on the base line. */
interface Glyph {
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

/** The cached glyphs of one font in one size, plain or with an outline. */
interface Cut {
  glyphs: Map<string, Glyph | null>;
  face: Face;
  /** In pixels of the screen. */
  size: number;
  /** Width of the outline in pixels. */
  stroke: number;
}

interface Shelf {
  y: number;
  height: number;
  filled: number;
  /** Up to here the letters are uploaded to the GPU. */
  sent: number;
}

/** A texture atlas of white glyphs, drawn on a canvas; texts tint them. */
class Page extends OwnSource {
  readonly texture = new Texture({ source: this });
  readonly context = DOMAdapter.get()
    .createCanvas(pageSize, pageSize)
    .getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
  private isSent = true;
  private readonly shelves: Shelf[] = [];
  private used = 0;

  constructor() {
    super({ width: pageSize, height: pageSize });
    const { context } = this;
    context.fillStyle = context.strokeStyle = '#fff';
    context.lineJoin = 'round';
    // Without hinting letters are drawn in two thirds of the time, and in their own form.
    context.textRendering = 'geometricPrecision';
  }

  /** Shelf packing: finds room on a shelf of about this height, or adds one. */
  place(width: number, height: number) {
    const fits = ({ height: room, filled }: Shelf) =>
      room >= height && room <= height * 1.25 && filled + width <= pageSize;
    let shelf = this.shelves.find(fits);
    if (!shelf) {
      const room = Math.ceil(height / 4) * 4;
      if (this.used + room > pageSize) return;
      shelf = { y: this.used, height: room, filled: 0, sent: 0 };
      this.used += room;
      this.shelves.push(shelf);
    }
    const x = shelf.filled;
    shelf.filled += width;
    this.isSent = false;
    return { x, y: shelf.y };
  }

  override send(texture: GlTexture, gl: WebGL2RenderingContext) {
    allocate(texture, gl, pageSize, pageSize);
    for (const shelf of this.shelves) shelf.sent = 0;
    this.sendShelves(gl);
  }

  /** Uploads only the new letters to the GPU: a whole page takes as long as a frame. */
  sendNew({ gl, texture }: WebGLRenderer) {
    if (this.isSent) return;
    // What is bound already stays at a place that need not be the active one.
    texture.unbind(this.texture);
    texture.bindSource(this, 0);
    const before = gl.getParameter(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    this.sendShelves(gl);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, before);
  }

  private sendShelves(gl: WebGL2RenderingContext) {
    this.isSent = true;
    for (const shelf of this.shelves) {
      const { sent, filled, y, height } = shelf;
      if (filled === sent) continue;
      const letters = this.context.getImageData(sent, y, filled - sent, height);
      gl.texSubImage2D(gl.TEXTURE_2D, 0, sent, y, gl.RGBA, gl.UNSIGNED_BYTE, letters);
      shelf.sent = filled;
    }
  }
}

let pages: Page[] = [];
const cuts: Cut[] = [];
let limit = mostPages;
let clearedAt = -shortestLife;

/** Empties the glyph cache; what is on screen is drawn again. */
function clearGlyphs() {
  for (const { texture } of pages) texture.destroy(true);
  for (const { glyphs } of cuts) glyphs.clear();
  pages = [];
  clearedAt = clock.ticks();
  repaintAll();
}

/** Letters are drawn for exactly so many pixels a unit, so that they are sharp. */
export function cutOf(face: Face, size: number, pixels: number, outline = 0): Cut {
  const key = `${size * pixels}/${outline * pixels}`;
  let cut = face.cuts.get(key) as Cut | undefined;
  if (!cut) {
    cut = { glyphs: new Map(), face, size: size * pixels, stroke: outline * pixels };
    face.cuts.set(key, cut);
    cuts.push(cut);
  }
  return cut;
}

/** Budget of new glyphs for each frame: a screen that needs more gets its last texts later, and does not stutter. */
const mostInFrame = 24;
let inFrame = 0;

/** Whether letters that are not there yet have to wait for the next frame. */
export const mustWait = (letters: readonly string[], ...cuts: Cut[]) =>
  inFrame >= mostInFrame && !frame.isWhole && cuts.some(({ glyphs }) => letters.some((letter) => !glyphs.has(letter)));

/** The letter on its page; nothing for a space. */
export function glyphOf(cut: Cut, letter: string) {
  let glyph = cut.glyphs.get(letter);
  if (glyph === undefined) {
    glyph = engrave(cut, letter);
    cut.glyphs.set(letter, glyph);
  }
  return glyph;
}

function engrave({ face, size, stroke }: Cut, letter: string): Glyph | null {
  const box = face.boxNow(letter);
  if (box.left + box.right <= 0) return null;
  const edge = stroke / 2 + margin;
  const left = Math.floor(-box.left * size - edge);
  const top = Math.floor(-box.up * size - edge);
  const right = Math.ceil(box.right * size + edge);
  const bottom = Math.ceil(box.down * size + edge);
  const width = right - left;
  const height = bottom - top;
  if (width > pageSize || height > pageSize) return null;

  let page = pages.at(-1);
  let place = page?.place(width, height);
  if (!page || !place) {
    onceAllPainted(sendLetters);
    page = new Page();
    pages.push(page);
    place = page.place(width, height)!;
  }
  inFrame++;
  const { context, texture } = page;
  const { x, y } = place;
  context.font = face.css(size);
  if (stroke) {
    context.lineWidth = stroke;
    context.strokeText(letter, x - left, y - top);
  }
  context.fillText(letter, x - left, y - top);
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

function sendLetters() {
  inFrame = 0;
  for (const page of pages) page.sendNew(renderer as WebGLRenderer);
  if (pages.length <= limit) return;
  // Full again right after it was cleared: all of it is on screen, so the cache needs a higher limit.
  if (clock.ticks() - clearedAt < shortestLife) limit += mostPages;
  else timer.once(0, clearGlyphs);
}
