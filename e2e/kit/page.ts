import { Texture } from 'pixi.js';
import { skeletonData, startRenderer } from '../../src/engine';
import {
  type Button,
  type Component,
  createRoot,
  type List,
  packages,
  root,
  skeletonOf,
  type TextField,
  type TextInput,
  Window,
} from '../../src/kit';
import { loadGame } from '../../tools/book/packages';

/** A hook that runs to and fro. */
const hook = skeletonData(
  '',
  {
    bones: [{ name: 'root' }, { name: 'hook', parent: 'root' }],
    animations: {
      swing: {
        bones: {
          hook: {
            translate: [
              { time: 0, x: -200 },
              { time: 3, x: 200, y: 60 },
              { time: 6, x: -200 },
            ],
          },
        },
      },
    },
  },
  Texture.EMPTY,
);

function openWindow(component: string) {
  const window = new Window();
  window.content = packages.create('Kit', component);
  window.show();
  return window.content;
}

function openHome() {
  const home = openWindow('KitHome');
  const figure = home.child<Component>('comFigure')!;
  const button = figure.child<Button>('btnHit')!;
  const player = skeletonOf(figure);
  player.data = hook;
  player.setClip(0, 'swing', true);
  player.pin('root/hook', button);
  let hits = 0;
  button.on('click', () => home.child<TextField>('tfHits')!.setVars(++hits));
  home.child('btnOpen')!.on('click', () => openDialog(home.child<TextField>('tfName')!));
}

function openDialog(name: TextField) {
  const screen = openWindow('KitScreen');
  const body = screen.child<Component>('body')!;
  const list = body.child<List<Button>>('list')!;
  list.itemRenderer = (index, row) => {
    row.title = `第${index + 1}把`;
  };
  list.numItems = 1000;
  list.on('itemClick', (row) => {
    body.child('tfChosen')!.text = `选了${row.title}`;
  });
  const input = body.child<TextInput>('iptName')!;
  body.child('btnSave')!.on('click', () => {
    name.plainText = input.text;
  });
  body.child('btnClose')!.on('click', () => root.removeChild(screen.parent!));
}

const screen = startRenderer();
createRoot(screen);
await loadGame();
packages.add(await (await fetch('Kit.package.json')).json());
openHome();
