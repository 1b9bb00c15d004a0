/*
 * Scrolls a virtual list of 1000 rows and a bare PixiJS copy of its rows, and times both.
 * `placeAt` gives both sides the same position for the same time, and `textOf` the same texts. The
 * bare side moves its few rows on to new indices itself, as a virtual list does.
 */
import { type BitmapText, Container } from 'pixi.js';
import { startRenderer } from '../src/engine';
import { type Component, createRoot, type KitObject, List, type TextField } from '../src/kit';
import { loadGame } from '../tools/book/packages';
import { bareOf } from './bare.page';
import { frameTimes } from './turns.page';

const count = 1000;
const rowHeight = 92;
/**
 * Added per step of time, so a row of 92 passes in four steps.
 */
const speed = 23;

const texts = ['tfRank', 'tfName', 'tfValue'];
const textOf = (name: string, index: number) => `${name === 'tfName' ? '沈砚秋' : ''}${index + 1}`;

/** A thousand ranks run past: the kit's list, and rows of bare PixiJS that are used again in the same way. */
export default async function measure() {
  await loadGame();
  const screen = startRenderer();
  const root = createRoot(screen);
  const list = root.addChild(new List());
  const item = 'Common/ComRankListIItem';
  const place = { kind: 'list', name: 'list', x: 12, y: 0, w: 726, h: 1334 } as const;
  list.setup({ ...place, list: { item, flow: 'column', virtual: true, scroll: { axis: 'y' } } });
  const fieldsOf = (row: Component) => texts.map((name) => row.child<TextField>(name)!);
  list.itemRenderer = (index, row: Component) => {
    for (const field of fieldsOf(row)) field.text = textOf(field.name, index);
  };
  list.numItems = count;
  await new Promise((done) => setTimeout(done, 1000));

  const bare = new Container();
  // The copies are made from the rows that the list holds by now, hence the wait before.
  const rows = list.rows().map((row) => {
    const twins = new Map<KitObject, Container>();
    const display = bare.addChild(bareOf(row, twins));
    return { display, fields: fieldsOf(row).map((field) => twins.get(field) as BitmapText), index: -1 };
  });
  // For a list 1334 high this is 90 666. Time 3942 reaches just that, and `placeAt` starts again
  // at 0.
  const most = count * rowHeight - list.height;
  const placeAt = (time: number) => (time * speed) % most;
  return frameTimes(
    screen,
    { display: root.display, change: (time) => list.scroll!.set(0, placeAt(time)) },
    {
      display: bare,
      change: (time) => {
        bare.y = -placeAt(time);
        const first = Math.floor(placeAt(time) / rowHeight);
        for (let index = first; index < first + rows.length; index++) {
          // Neighbouring indices get different rows: with 16 rows, index 20 takes over row 4,
          // which showed index 4.
          const row = rows[index % rows.length];
          // A row that still shows its index keeps text and place, so only rows that come into
          // view cost anything. The -1 from the start makes each row be filled once.
          if (row.index === index) continue;
          row.index = index;
          row.display.y = index * rowHeight;
          texts.forEach((name, i) => {
            row.fields[i].text = textOf(name, index);
          });
        }
      },
    },
  );
}
