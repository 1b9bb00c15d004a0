import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { keep, recall } from '../shelf.ts';
import { type Picture, ROOT, type Studio } from '../studio.ts';
import { SOURCE } from './figure.ts';
import type { Box } from './skeleton.ts';

/** Writing as a picture, its middle on the joint. */
interface Words {
  text: string;
  /** Brush for shouts and titles, song for numbers and labels. */
  face?: 'Brush' | 'Song';
  size: number;
  colour: string;
  /** Width and colour of the line around it; half of it shows. */
  edge?: [number, string];
  upright?: boolean;
}

/** A drawing from another folder of `art`, its middle on the joint. */
interface Drawing {
  image: string;
  width: number;
  height: number;
}

type Extra = Words | Drawing;

const extras = new Map<string, Extra>();

/** The name of a picture with this writing. */
export function say(text: string, style: Omit<Words, 'text'>) {
  const name = `${text} ${Object.values(style).join(' ')}`.replaceAll(',', ' ');
  extras.set(name, { text, ...style });
  return name;
}

/** The name of a picture that stands elsewhere in `art`. */
export function borrow(image: string, width: number, height = width) {
  const name = `${image} ${width}`;
  extras.set(name, { image, width, height });
  return name;
}

/** Files that drawings were borrowed from. */
export const lenders = () =>
  [
    ...new Set([...extras.values()].flatMap((extra) => ('image' in extra ? `art/${extra.image.split('#')[0]}` : []))),
  ].sort();

/** Soft light needs no sharp pixels. */
const soft = /shadow|halo|shaft|beams|column|cloud|bell|flash|base|rays|light|glow|beam$/;

const index: Record<string, [string, ...Box]> = JSON.parse(
  readFileSync(join(ROOT, SOURCE, 'index.json'), 'utf8'),
).pictures;

export function boxOf(name: string): Box {
  const extra = extras.get(name);
  if (extra && 'image' in extra) return [-extra.width / 2, -extra.height / 2, extra.width, extra.height];
  if (extra) {
    const { text, size, edge: [edge] = [0], upright } = extra;
    const long = Math.ceil(([...text].length * size + edge + 8) / 2) * 2;
    const high = Math.ceil((size * 1.1 + edge + 8) / 2) * 2;
    return upright ? [-high / 2, -long / 2, high, long] : [-long / 2, -high / 2, long, high];
  }
  const known = index[name];
  if (!known) throw new Error(`Nobody has drawn the picture "${name}".`);
  return known.slice(1) as Box;
}

const sheets = new Map<string, { defs: string; groups: Map<string, string> }>();

function sheet(file: string) {
  const text = readFileSync(join(ROOT, SOURCE, file), 'utf8');
  const known = sheets.get(file) ?? {
    defs: /<defs>.*?<\/defs>/s.exec(text)![0],
    // Each group stands on a line of its own, inside one that only spreads them.
    groups: new Map(
      [...text.matchAll(/^<g transform[^>]*>(<g id="([^"]+)".*<\/g>)<\/g>$/gm)].map(([, group, id]) => [id, group]),
    ),
  };
  sheets.set(file, known);
  return known;
}

function element(name: string) {
  const extra = extras.get(name);
  const [left, top, width, height] = boxOf(name);
  const size = `width="${width}" height="${height}"`;
  if (extra && 'image' in extra) return `<img data-name="${name}" ${size} src="../${extra.image}">`;
  if (extra) {
    const { text, face = 'Brush', size, colour, edge: [edge, line] = [0, ''], upright } = extra;
    const stroke = edge ? `-webkit-text-stroke:${edge}px ${line};paint-order:stroke fill;` : '';
    const lines = upright ? [...text].join('<br>') : text;
    const weight = face === 'Song' ? 900 : 400;
    return `<b data-name="${name}" style="width:${width}px;height:${height}px;font:${weight} ${size}px/${upright ? size : height}px ${face};color:${colour};${stroke}">${lines}</b>`;
  }
  const { defs, groups } = sheet(index[name][0]);
  const view = `viewBox="${left} ${top} ${width} ${height}" ${size} color-interpolation-filters="sRGB"`;
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" ${view}>${defs}${groups.get(name)}</svg>`;
  return `<img data-name="${name}" ${size} src="data:image/svg+xml,${encodeURIComponent(drawing)}">`;
}

const digests = new Map<string, string>();
function digest(file: string) {
  const known =
    digests.get(file) ??
    createHash('sha256')
      .update(readFileSync(join(ROOT, 'art', file)))
      .digest('hex');
  digests.set(file, known);
  return known;
}

/** All that decides how a picture looks. */
export function drawingOf(name: string) {
  const extra = extras.get(name);
  return `${element(name)} ${density(name)} ${extra && digest('image' in extra ? extra.image.split('#')[0] : 'look/kit.css')}`;
}

const style = `body{width:1500px;height:auto;overflow:visible;background:none;font-size:0}
[data-name]{display:inline-block;margin:0 4px 4px 0;vertical-align:top;text-align:center;white-space:nowrap}`;

/** Pixels a unit: soft light has nothing sharp in it, and what is large moves fast or is gone in a moment. */
function density(name: string) {
  const [, , width, height] = boxOf(name);
  const extra = extras.get(name);
  if (soft.test(name) && !extra) return 1;
  if (extra && 'text' in extra && extra.size > 60) return 1.5;
  return width * height > 25000 ? 1.5 : 2;
}

/** Renders pictures by name; what was rendered before is at hand. */
export async function draw(studio: Studio, names: Iterable<string>): Promise<Picture[]> {
  const all = [...names].sort();
  const kept = new Map(all.map((name) => [name, recall(name, drawingOf(name))]));
  const missing = all.filter((name) => !kept.get(name));
  for (const sharp of new Set(missing.map(density))) {
    const elements = missing.filter((name) => density(name) === sharp).map(element);
    const page = `<!doctype html><meta charset="utf-8"><link rel="stylesheet" href="../look/kit.css"><style>${style}</style>`;
    const html = page + elements.join('\n');
    for (const picture of await studio.shoot(`${SOURCE}/pictures.html`, { html, density: sharp })) {
      const { name, data } = picture;
      if (!data.some((value, i) => i % 4 === 3 && value)) throw new Error(`The picture "${name}" is empty.`);
      keep(picture, drawingOf(name));
      kept.set(name, picture);
    }
  }
  return all.map((name) => kept.get(name)!);
}
