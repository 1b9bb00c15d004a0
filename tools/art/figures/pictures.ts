import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Picture, ROOT, type Studio } from '../studio.ts';
import { SOURCE } from './figure.ts';
import type { Box } from './skeleton.ts';

/** Writing as a picture, its middle on the joint. */
export interface Words {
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
export interface Drawing {
  image: string;
  width: number;
  height: number;
}

export type Extra = Words | Drawing;

/** Soft light needs no sharp pixels. */
const soft = /halo|shaft|beams|column|cloud|bell|flash|base|rays|light|glow|beam$/;

const index: Record<string, [string, ...Box]> = JSON.parse(readFileSync(join(ROOT, SOURCE, 'index.json'), 'utf8')).pictures;

export function boxOf(name: string, extra?: Extra): Box {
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
    groups: new Map([...text.matchAll(/^<g transform[^>]*>(<g id="([^"]+)".*<\/g>)<\/g>$/gm)].map(([, group, id]) => [id, group])),
  };
  sheets.set(file, known);
  return known;
}

function element(name: string, extra: Extra | undefined) {
  const [left, top, width, height] = boxOf(name, extra);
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

const style = `body{width:1500px;height:auto;overflow:visible;background:none;font-size:0}
[data-name]{display:inline-block;margin:0 4px 4px 0;vertical-align:top;text-align:center;white-space:nowrap}`;

/** Renders pictures by name, at double density or, where nothing is sharp, at single. */
export async function draw(studio: Studio, names: Iterable<string>, extras: ReadonlyMap<string, Extra>): Promise<Picture[]> {
  const wanted = [...names].sort();
  const isSoft = (name: string) => soft.test(name) && !extras.has(name);
  const shots = [1, 2].map((density) => {
    const elements = wanted.filter((name) => isSoft(name) === (density === 1)).map((name) => element(name, extras.get(name)));
    if (!elements.length) return [];
    const html = `<!doctype html><link rel="stylesheet" href="../look/kit.css"><style>${style}</style>${elements.join('\n')}`;
    return studio.shoot(`${SOURCE}/pictures.html`, { html, density });
  });
  return (await Promise.all(shots)).flat();
}
