/**
 * The game with a player who has plenty, open at any screen, or covered by a sheet of parts. With `?show=Package/PanelX`
 * or `?show=Package/pictures&sheet=0` it shows that and lives on; without, time stands still and the camera calls `book`.
 */
import { scenes } from 'book:found';
import { startRenderer } from '../../src/engine/index.ts';
import { library } from '../../src/kit/core/library.ts';
import * as kit from '../../src/kit/index.ts';
import { BasePanel, binders, type PackageName, PanelManager, PanelNames } from '../../src/ui/index.ts';
import { boot, loadPackages } from './boot.ts';
import { takeProblems } from './moment.ts';
import { fill } from './samples.ts';
import { makeSheet } from './sheet.ts';

/** Until home has appeared, and until a screen has opened and its beginning is over. */
const homeMs = 1000;
const openingMs = 1500;
/** Some pages move things to their places. */
const turningMs = 600;

const query = new URLSearchParams(location.search);
const wanted = query.get('show');
const screen = startRenderer();
const { time, pass, ready, whole } = boot(screen, wanted === null);

/** Home lies below every other screen. */
async function showHome() {
  if (PanelManager.getPanel(PanelNames.PanelMain)) return;
  PanelManager.open(PanelNames.PanelMain);
  await pass(homeMs);
}

let layout: kit.Component | undefined;

function closeOthers() {
  layout?.dispose();
  layout = undefined;
  for (const panel of [...PanelManager.panelList])
    if (panel.panelKey !== PanelNames.PanelMain) PanelManager.disposePanelByKey(panel.panelKey);
}

/** The screen as its code shows it; where there is none yet, its layout with samples. */
async function open(what: string, pages: string) {
  const [pack, name] = what.split('/');
  closeOthers();
  await showHome();
  for (const { panel } of PanelManager.panelList) panel.visible = true;
  const key = name as keyof typeof PanelNames;
  if (!query.has('layout') && PanelManager.knows(key)) {
    // The screens of the login lie in bundles of their own.
    if (!PanelManager.fguiBundle?.has(pack, 'package')) await whole(loadPackages(pack));
    const scene = scenes.find(({ scenes }) => scenes[name])?.scenes[name];
    if (scene) scene();
    else if (key !== PanelNames.PanelMain) PanelManager.open(key);
  } else {
    await whole(loadPackages(pack));
    layout = kit.packages.create(pack, name);
    kit.root.addChild(layout);
    kit.root.fillRoot(layout);
    fill(layout);
  }
  await pass(openingMs);
  if (!pages) return;
  turnTo(pages);
  await pass(turningMs);
}

/** Parts and pictures, over everything else. */
async function openSheet(show: string, number: number) {
  closeOthers();
  await whole(loadPackages(show.split('/')[0]));
  const { board, height, count } = makeSheet(show, number);
  layout = board;
  kit.root.addChild(board);
  kit.root.fillRoot(board);
  for (const { panel } of PanelManager.panelList) panel.visible = false;
  await pass(turningMs);
  return { height, count };
}

/** The view that is open. */
function view(): kit.Component {
  const top = kit.root.children.at(-1);
  return layout ?? (top instanceof BasePanel ? top.panel : kit.root);
}

/** "c_state:full,c_tab:2" */
function turnTo(pages: string) {
  for (const each of pages.split(',').filter(Boolean)) {
    const [name, page] = each.split(':');
    const controller = find(view(), name);
    if (controller) controller._select(/^\d+$/.test(page) && !controller.hasPage(page) ? Number(page) : page);
    else console.error(`${view().name}: there is no controller "${name}"`);
  }
}

function find(object: kit.KitObject, name: string): kit.Controller | undefined {
  if (!(object instanceof kit.Component)) return undefined;
  const own = object.controller(name);
  if (own) return own;
  for (const child of object.children) {
    const found = find(child, name);
    if (found) return found;
  }
  return undefined;
}

export const book = {
  /** Puts changed layouts in the place of the old ones. */
  change(packages: kit.PackageData[]) {
    for (const data of packages) {
      const before = library.get(data.name);
      if (!before) continue;
      kit.packages.add(data, before.pages);
      binders[data.name as PackageName]?.bindAll();
    }
  },

  /** The pages on which the open screen does not stand, of its own controllers and those of its dialog: "c_state:full". */
  pages() {
    return [view(), view().child<kit.Component>('body')].flatMap((part) =>
      (part?._source?.controllers ?? []).flatMap(({ name, pages }) => {
        const shown = part!.controller(name)!.selectedIndex;
        return pages.flatMap((page, i) => (i === shown ? [] : `${name}:${page || i}`));
      }),
    );
  },

  /** Sends the picture of a screen away, or that of a sheet by its number. */
  async photograph(what: string, pages: string, sheet?: number) {
    await ready;
    const { canvas } = screen;
    const { width } = canvas;
    let { height } = canvas;
    let count = 1;
    if (sheet === undefined) await open(what, pages);
    else ({ height, count } = await openSheet(what, sheet));
    const gl = canvas.getContext('webgl2')!;
    const pixels = await time!.draw(() => {
      const pixels = new Uint8Array(width * height * 4);
      gl.readPixels(0, canvas.height - height, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
      return pixels;
    });
    const told = new URLSearchParams({ width: `${width}`, height: `${height}`, count: `${count}` });
    for (const problem of takeProblems()) told.append('problem', problem);
    await fetch(`pixels?${told}`, { method: 'POST', body: pixels });
  },
};

Object.assign(globalThis, { book });
if (wanted)
  ready.then(async () => {
    const sheet = query.get('sheet');
    if (sheet === null) return open(wanted, query.get('pages') ?? '');
    const { height, count } = await openSheet(wanted, Number(sheet));
    if (frameElement) (frameElement as HTMLElement).style.height = `${Math.max(height, 1334)}px`;
    document.documentElement.dataset.sheets = `${count}`;
  });
