/** Draws moments of clips side by side, each row a clip, as the game shows them. The rows come in the address. */
import { Assets, type Container, Text, type Texture } from 'pixi.js';
import {
  type ActivityNode,
  frame,
  Skeleton,
  type SkeletonData,
  skeletonData,
  startRenderer,
} from '../../src/engine/index.ts';
import type { Row } from './strip.ts';

const gap = 8;
const { rows, width }: { rows: Row[]; width: number } = JSON.parse(decodeURIComponent(location.search.slice(1)));
const node = { on() {}, off() {}, activeInHierarchy: false } as unknown as ActivityNode;

async function load(path: string): Promise<SkeletonData> {
  const folder = '/assets/localRemoteRes/spine/';
  const text = (end: string) => fetch(`${folder}${path}.${end}`).then((answer) => answer.text());
  const [atlas, json] = await Promise.all([text('atlas'), text('json')]);
  const texture: Texture = await Assets.load(new URL(atlas.split('\n')[0], `${location.origin}${folder}${path}`).href);
  return skeletonData(atlas, json, texture);
}

/** The figure at a moment of its clip. */
function moment(data: SkeletonData, { skin, clip }: Row, seconds: number) {
  const skeleton = new Skeleton(node);
  skeleton.data = data;
  if (skin) skeleton.setSkin(skin);
  skeleton.setClip(0, clip, false);
  skeleton.advance(seconds);
  return skeleton.display;
}

/** What all moments of a row cover: left, top, right, bottom. */
function bounds(displays: { elements: { positions: Float32Array }[] }[]) {
  const box = [0, 0, 0, 0];
  for (const { elements } of displays)
    for (const { positions } of elements)
      for (let i = 0; i < positions.length; i += 2) {
        const [x, y] = [positions[i], positions[i + 1]];
        box[0] = Math.min(box[0], x);
        box[1] = Math.min(box[1], y);
        box[2] = Math.max(box[2], x);
        box[3] = Math.max(box[3], y);
      }
  return box;
}

const stage: Container[] = [];
let y = gap;
/** Single moments stand side by side. */
const line = rows[0].frames > 1 ? 1 : Math.min(rows.length, 8);
for (let first = 0; first < rows.length; first += line) {
  let highest = 0;
  for (const [place, row] of rows.slice(first, first + line).entries()) {
    const data = await load(row.path);
    const length = data.clip(row.clip)?.seconds ?? 0;
    const displays = Array.from({ length: row.frames }, (_, i) => {
      const share = row.frames > 1 ? i / (row.frames - 1) : 0;
      return moment(data, row, row.from + share * ((row.to || length) - row.from));
    });
    const [left, top, right, bottom] = bounds(displays);
    const cell = (width - gap) / row.frames / line;
    const scale = Math.min(row.scale, (cell - gap) / (right - left), 900 / (bottom - top));
    displays.forEach((display, i) => {
      display.scale.set(scale);
      display.position.set(gap + (i + place) * cell - left * scale, y - top * scale);
      stage.push(display);
    });
    const text = `${row.path}${row.skin && '@'}${row.skin} ${row.clip} ${length.toFixed(2)}`;
    const title = new Text({ text, style: { fontSize: 13, fill: '#ffe0b0', fontFamily: 'sans-serif' } });
    title.position.set(gap + place * cell, y - gap / 2);
    stage.push(title);
    highest = Math.max(highest, (bottom - top) * scale);
  }
  y += highest + 2 * gap;
}
document.documentElement.dataset.height = `${Math.ceil(y)}`;
await new Promise((resolve) => setTimeout(resolve, 50));
const screen = startRenderer({ width, height: Math.ceil(y), background: '#5a2c1c' });
screen.stage.addChild(...stage);
frame.on('draw', () => {
  frame.isWhole = true;
});
await screen.ready;
await new Promise((resolve) => setTimeout(resolve, 400));
document.documentElement.dataset.ready = 'true';
