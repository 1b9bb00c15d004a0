/**
 * The game with a player who has plenty, open at any screen. With `?show=Package/PanelX` it shows that one and lives on;
 * without it, time stands still and the photographer calls `book`.
 */
import { scenes } from 'book:found';
import { startRenderer } from '../../src/engine';
import * as kit from '../../src/kit';
import { library } from '../../src/kit/core/library';
import { BasePanel, binders, type PackageName, PanelManager, PanelNames } from '../../src/ui';
import { boot, loadPackages } from './boot';
import { fill } from './samples';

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
  const key = name as keyof typeof PanelNames;
  if (!query.has('layout') && PanelManager.knows(key)) {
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

  /** Sends the finished picture away, as the pixels of the canvas from the bottom up. */
  async photograph(what: string, pages: string) {
    await ready;
    await open(what, pages);
    const gl = screen.canvas.getContext('webgl2')!;
    const { width, height } = screen.canvas;
    const pixels = await time!.draw(() => {
      const pixels = new Uint8Array(width * height * 4);
      gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
      return pixels;
    });
    await fetch(`pixels?width=${width}&height=${height}`, { method: 'POST', body: pixels });
  },
};

Object.assign(globalThis, { book });
if (wanted) ready.then(() => open(wanted, query.get('pages') ?? ''));
