/*
 * Opens the home screen in the kit, has `bareOf` copy it into plain PixiJS objects and times both
 * while the same changes run on them. `twins` leads from each kit object to its copy, so that one
 * `change` can be built for either side.
 */
import type { BitmapText, Container } from 'pixi.js';
import { startRenderer } from '../src/engine';
import { Button, Component, createRoot, type KitObject, packages, TextField } from '../src/kit';
import { loadGame } from '../tools/book/packages';
import { bareOf } from './bare.page';
import { frameTimes } from './turns.page';

/**
 * Gives the object itself first, then what is inside it, depth first.
 */
function* within(object: KitObject): Generator<KitObject> {
  yield object;
  if (object instanceof Component) for (const child of object.children) yield* within(child);
}

/** Home, with buttons that float and numbers that count, as the kit and as bare PixiJS draw it. */
export default async function measure() {
  await loadGame();
  const screen = startRenderer();
  const root = createRoot(screen);
  const home = root.addChild(packages.create('Main', 'PanelMain'));
  await new Promise((done) => setTimeout(done, 1000));

  const twins = new Map<KitObject, Container>();
  const bare = bareOf(home, twins);
  const all = [...within(home)].filter((object) => object.node.activeInHierarchy);
  const buttons = all.filter((object) => object instanceof Button);
  // Digits alone count: "120" is taken, "3/10" is not.
  const numbers = all.filter((object) => object instanceof TextField && /^\d+$/.test(object.text)) as TextField[];
  const change = (floating: (KitObject | Container)[], counting: (TextField | BitmapText)[]) => (time: number) => {
    for (const object of floating) {
      // Alpha swings between 0.6 and 1; the sines added to `y` cancel out over time, so nothing
      // drifts away.
      object.alpha = 0.8 + 0.2 * Math.sin(time / 10);
      object.y += Math.sin(time / 10);
    }
    for (const number of counting) number.text = `${10000 + time}`;
  };
  const twinsOf = <T extends Container>(objects: KitObject[]) => objects.map((object) => twins.get(object) as T);
  return frameTimes(
    screen,
    { display: root.display, change: change(buttons, numbers) },
    { display: bare, change: change(twinsOf(buttons), twinsOf<BitmapText>(numbers)) },
  );
}
