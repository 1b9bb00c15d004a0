import type { Texture } from 'pixi.js';
import type { Picture } from '../core/library';
import type { PictureData } from '../data';
import type { Drawing, Patch } from './drawing';

/** A stretch of a picture along one axis: where it is drawn, and from where on the picture, as shares. */
interface Span {
  from: number;
  to: number;
  start: number;
  end: number;
}

export interface Look {
  fill?: PictureData['fill'];
  /** The shown share of a picture with `fill`. */
  amount?: number;
  flip?: PictureData['flip'];
  /** Cuts off what lies outside a rectangle of this size from the origin. */
  within?: Size;
}

interface Size {
  width: number;
  height: number;
}

interface Box extends Size {
  x: number;
  y: number;
}

/** Draws a picture onto a rectangle: stretched, repeated, or with its corners left whole. */
export function drawPicture(
  drawing: Drawing,
  { texture, width: ownWidth, height: ownHeight, slice, tile }: Picture,
  box: Box,
  { fill, amount = 1, flip, within }: Look = {},
) {
  const { x, y, width, height } = box;
  const share = Math.min(Math.max(amount, 0), 1);
  if (!width || !height || !ownWidth || !ownHeight || (fill && !share)) return;
  const patch = drawing.patch(texture);
  const { source } = texture;
  // The page was never loaded: the place of the picture on it can be reckoned only when its size is known.
  if (source.pixelWidth === 1) source.off('resize', drawing.repaint, drawing).once('resize', drawing.repaint, drawing);
  if (fill === 'radial' && share < 1) return drawSector(patch, texture, box, share);

  const [left, top, right, bottom] = slice ?? [0, 0, 0, 0];
  // Corners keep their form where there is too little room for them.
  const shrink = Math.min(1, width / (left + right || 1), height / (top + bottom || 1));
  let columns = tile ? repeat(width, ownWidth) : cut(width, ownWidth, left, right, shrink);
  let rows = tile ? repeat(height, ownHeight) : cut(height, ownHeight, top, bottom, shrink);
  if (fill === 'left') columns = between(columns, 0, width * share);
  if (fill === 'right') columns = between(columns, width * (1 - share), width);
  if (fill === 'top') rows = between(rows, 0, height * share);
  if (fill === 'bottom') rows = between(rows, height * (1 - share), height);
  if (flip === 'x' || flip === 'both') columns = mirror(columns, width);
  if (flip === 'y' || flip === 'both') rows = mirror(rows, height);
  if (within) {
    columns = between(columns, -x, within.width - x);
    rows = between(rows, -y, within.height - y);
  }

  const { x0, y0, x2: x1, y2: y1 } = texture.uvs;
  const u = (at: number) => x0 + (x1 - x0) * at;
  const v = (at: number) => y0 + (y1 - y0) * at;
  for (const row of rows) {
    for (const column of columns) {
      patch.rect(
        x + column.from,
        y + row.from,
        x + column.to,
        y + row.to,
        u(column.start),
        v(row.start),
        u(column.end),
        v(row.end),
      );
    }
  }
}

/** Both edges in their own size, the middle stretched. */
function cut(length: number, own: number, before: number, after: number, shrink: number): Span[] {
  const first = before * shrink;
  const last = length - after * shrink;
  const spans = [
    { from: 0, to: first, start: 0, end: before / own },
    { from: first, to: last, start: before / own, end: 1 - after / own },
    { from: last, to: length, start: 1 - after / own, end: 1 },
  ];
  return spans.filter((span) => span.to > span.from);
}

function repeat(length: number, own: number): Span[] {
  const spans: Span[] = [];
  for (let from = 0; from < length; from += own) {
    const to = Math.min(from + own, length);
    spans.push({ from, to, start: 0, end: (to - from) / own });
  }
  return spans;
}

/** What of the spans lies between two places. */
function between(spans: Span[], from: number, to: number): Span[] {
  return spans.flatMap((span) => {
    const inner = { from: Math.max(span.from, from), to: Math.min(span.to, to) };
    if (inner.from >= inner.to) return [];
    const at = (place: number) => span.start + ((span.end - span.start) * (place - span.from)) / (span.to - span.from);
    return { ...inner, start: at(inner.from), end: at(inner.to) };
  });
}

const mirror = (spans: Span[], length: number): Span[] =>
  spans.map(({ from, to, start, end }) => ({ from: length - to, to: length - from, start: end, end: start }));

const corners = new Float32Array(8);
const places = new Float32Array(8);
/** Where the corners of a picture lie, as shares of the round from the top, and its end. */
const turns = [0.125, 0.375, 0.625, 0.875, 1];

/** A share of the picture clockwise from the top, as for a cooldown. */
function drawSector(patch: Patch, texture: Texture, { x, y, width, height }: Box, share: number) {
  const { x0, y0, x2: x1, y2: y1 } = texture.uvs;
  const put = (corner: number, right: number, down: number) => {
    corners[corner] = x + right * width;
    corners[corner + 1] = y + down * height;
    places[corner] = x0 + (x1 - x0) * right;
    places[corner + 1] = y0 + (y1 - y0) * down;
  };
  /** Where the ray at this share of the round leaves the rectangle. */
  const putEdge = (corner: number, turn: number) => {
    const dx = Math.sin(turn * 2 * Math.PI);
    const dy = -Math.cos(turn * 2 * Math.PI);
    const reach = 0.5 / Math.max(Math.abs(dx), Math.abs(dy));
    put(corner, 0.5 + dx * reach, 0.5 + dy * reach);
  };
  let from = 0;
  for (const turn of turns) {
    const to = Math.min(turn, share);
    put(0, 0.5, 0.5);
    putEdge(2, from);
    putEdge(4, to);
    putEdge(6, to);
    patch.quad(corners, places);
    if (to === share) return;
    from = to;
  }
}
