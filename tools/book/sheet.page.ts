/**
 * A sheet of the picture book: components as the kit builds them, once for every page of their controllers.
 * `?show=Package/Component&sheet=0&tall=1` chooses them.
 */
import landscapes from '../../assets/resources/config/NormalBg.json';
import { frame, startRenderer } from '../../src/engine';
import * as kit from '../../src/kit';
import { loadGame } from './packages';

/** A component with one of its controllers on one page. */
interface Exhibit {
  pack: string;
  data: kit.ComponentData;
  controller?: string;
  page?: number;
}

const gap = 24;
const captionHeight = 22;
const sheetHeight = 1900;
/** A controller that counts through a list of values need not show them all. */
const mostPages = 12;
const longPhone = 1624;

const query = new URLSearchParams(location.search);
const [onlyPackage, onlyComponent] = (query.get('show') ?? '').split('/');
const width = innerWidth;

function exhibits(pack: string, data: kit.ComponentData): Exhibit[] {
  const others = (data.controllers ?? []).flatMap(({ name: controller, pages, start = 0 }) =>
    pages.slice(0, mostPages).flatMap((_, page) => (page === start ? [] : [{ pack, data, controller, page }])),
  );
  return [{ pack, data }, ...others];
}

const heightOf = ({ height }: kit.ComponentData) => (height === 1334 && query.has('tall') ? longPhone : height);

/** How far children stick out above: the sign of a window does. */
const overhang = ({ children }: kit.ComponentData) =>
  Math.max(0, ...children.map(({ y, kind }) => (kind === 'image' ? -y : 0)));

/** Side by side, then in the next line, then on the next sheet. Large ones among others are shown at half size. */
function arrange(all: Exhibit[]) {
  const sheets = [{ height: 0, places: [] as (Exhibit & { x: number; y: number; top: number; scale: number })[] }];
  let [x, y, line] = [gap, gap, 0];
  for (const exhibit of all) {
    const { data } = exhibit;
    const usual = !onlyComponent && (data.width > 400 || data.height > 600) ? 0.5 : 1;
    const scale = Math.min(usual, (width - 2 * gap) / data.width);
    const room = Math.max(data.width * scale, 140);
    const top = captionHeight + overhang(data) * scale;
    const height = heightOf(data) * scale + top;
    if (x + room + gap > width) [x, y, line] = [gap, y + line + gap, 0];
    if (y > gap && y + height > sheetHeight) {
      [x, y, line] = [gap, gap, 0];
      sheets.push({ height: 0, places: [] });
    }
    const sheet = sheets.at(-1)!;
    sheet.places.push({ ...exhibit, x, y, top, scale });
    x += room + gap;
    line = Math.max(line, height);
    sheet.height = Math.ceil(y + line + gap);
  }
  return sheets;
}

/** Where a landscape belongs, the one that the layout names. */
function landscapeOf({ parent }: kit.KitObject) {
  const name = landscapes[parent?.child('bgKey')?.text as keyof typeof landscapes];
  return name && `bundle://localRemoteRes/bg/${name}.jpg`;
}

/** Fills lists, pictures, bars and titles that are empty, as the game would. */
function fill(object: kit.KitObject, picture: string) {
  if (object instanceof kit.List && !object.childCount) object.numItems = 8;
  if (object instanceof kit.Loader && !object.url) object.url = landscapeOf(object) || picture;
  if (object instanceof kit.ProgressBar && !object.value) object.value = object.max * 0.6;
  if (object instanceof kit.Button && !object.title) object.title = '锻造';
  if (object instanceof kit.Component) for (const child of object.children) fill(child, picture);
}

async function show() {
  const found = await loadGame();
  // Files vanish while somebody builds the bundles anew.
  if (found.some(({ data }) => !kit.packages.get(data.name))) return setTimeout(() => location.reload(), 500);

  const chosen = found
    .filter(({ data }) => !onlyPackage || data.name === onlyPackage)
    .flatMap(({ data }) => Object.values(data.components).flatMap((component) => exhibits(data.name, component)))
    .filter(({ data }) => !onlyComponent || onlyComponent.split(',').includes(data.name));
  const sheets = arrange(chosen);
  const { height, places } = sheets[Number(query.get('sheet') ?? 0)];
  Object.assign(document.documentElement.dataset, { sheets: sheets.length, height });
  if (frameElement) (frameElement as HTMLElement).style.height = `${height}px`;
  await new Promise(requestAnimationFrame);

  // Nothing moves here that many new letters could stop.
  frame.on('draw', () => {
    frame.isWhole = true;
  });
  const screen = startRenderer({ width, height });
  const root = kit.createRoot(screen);
  const images = found.find(({ data }) => data.name === 'ZIcon')?.data.images ?? {};
  const picture = `ui://ZIcon/${Object.keys(images)[0]}`;
  for (const { pack, data, controller, page = 0, x, y, top, scale } of places) {
    const component = kit.packages.create(pack, data.name);
    component.setSize(data.width, heightOf(data));
    component.setScale(scale, scale);
    component.setXY(x, y + top);
    root.addChild(component);
    fill(component, picture);
    const caption = document.body.appendChild(document.createElement('p'));
    caption.style.cssText = `left:${x}px;top:${y}px;width:${Math.max(data.width * scale, 140)}px`;
    caption.textContent = controller
      ? `${controller}: ${data.controllers!.find(({ name }) => name === controller)!.pages[page] || page}`
      : data.name;
    if (controller) component.controller(controller)!.selectedIndex = page;
  }
  await screen.ready;
  await new Promise((resolve) => setTimeout(resolve, 200));
  await document.fonts.ready;
  await new Promise((resolve) => setTimeout(resolve, 200));
  document.documentElement.dataset.ready = 'true';
}

show();
