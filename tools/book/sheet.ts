/**
 * A sheet of the picture book: components, once for every page of their controllers, and the pictures of a package with
 * their names. `?show=Package/Component,Component&sheet=0` chooses them; `Package/pictures` has only those.
 */
import { startRenderer } from '../../src/engine';
import * as kit from '../../src/kit';
import { allPackages, boot, loadPackages } from './boot';
import { fill } from './samples';

/** A component with one of its controllers on one page, or a picture. */
interface Exhibit {
  caption: string;
  width: number;
  height: number;
  /** Children stick out above: the sign of a window does. */
  above?: number;
  make(): kit.KitObject;
}
interface Place extends Exhibit {
  x: number;
  y: number;
  scale: number;
}

const gap = 24;
const captionHeight = 22;
const sheetHeight = 1900;
/** A controller that counts through a list of values need not show them all. */
const mostPages = 12;
const openingMs = 600;
/** Screens have pictures of their own. */
const isScreen = ({ width, height }: kit.ComponentData) => width === 750 && height === 1334;

const query = new URLSearchParams(location.search);
const [pack, names] = (query.get('show') ?? '').split('/');
const wanted = names?.split(',');
const width = innerWidth;

function componentExhibits(pack: string, data: kit.ComponentData): Exhibit[] {
  const above = Math.max(0, ...data.children.map(({ y, kind }) => (kind === 'image' ? -y : 0)));
  const exhibit = (caption: string, controller?: string, page = 0): Exhibit => ({
    caption,
    width: data.width,
    height: data.height,
    above,
    make() {
      const component = kit.packages.create(pack, data.name);
      if (controller) component.controller(controller)!.selectedIndex = page;
      return component;
    },
  });
  const others = (data.controllers ?? []).flatMap(({ name, pages, start = 0 }) =>
    pages.slice(0, mostPages).flatMap((page, i) => (i === start ? [] : exhibit(`${name}: ${page || i}`, name, i))),
  );
  return [exhibit(data.name), ...others];
}

function pictureExhibit(pack: string, name: string, { w, h, density = 2 }: kit.ImageData): Exhibit {
  const make = () => {
    const loader = new kit.Loader();
    loader.url = `ui://${pack}/${name}`;
    return loader;
  };
  return { caption: name, width: w / density, height: h / density, make };
}

function exhibitsOf({ name, components, images }: kit.PackageData): Exhibit[] {
  const isWanted = (component: kit.ComponentData) => (wanted ? wanted.includes(component.name) : !isScreen(component));
  return [
    ...Object.values(components).flatMap((data) => (isWanted(data) ? componentExhibits(name, data) : [])),
    ...Object.entries(images).flatMap(([image, data]) =>
      !wanted || wanted.includes('pictures') ? pictureExhibit(name, image, data) : [],
    ),
  ];
}

/** Side by side, then in the next line, then on the next sheet. Large ones among others are shown at half size. */
function arrange(all: Exhibit[]) {
  const sheets = [{ height: 0, places: [] as Place[] }];
  let [x, y, line] = [gap, gap, 0];
  for (const exhibit of all) {
    const usual = !wanted && (exhibit.width > 400 || exhibit.height > 600) ? 0.5 : 1;
    const scale = Math.min(usual, (width - 2 * gap) / exhibit.width);
    const room = Math.max(exhibit.width * scale, 140);
    const top = captionHeight + (exhibit.above ?? 0) * scale;
    const height = exhibit.height * scale + top;
    if (x + room + gap > width) [x, y, line] = [gap, y + line + gap, 0];
    if (y > gap && y + height > sheetHeight) {
      [x, y, line] = [gap, gap, 0];
      sheets.push({ height: 0, places: [] });
    }
    const sheet = sheets.at(-1)!;
    sheet.places.push({ ...exhibit, x, y: y + top, scale });
    x += room + gap;
    line = Math.max(line, height);
    sheet.height = Math.ceil(y + line + gap);
  }
  return sheets;
}

function put({ caption, x, y, above = 0, width, height, scale, make }: Place) {
  const object = make();
  object.setSize(width, height);
  object.setScale(scale, scale);
  object.setXY(x, y);
  kit.root.addChild(object);
  if (object instanceof kit.Button && !object.title) object.title = '锻造';
  fill(object);
  const label = document.body.appendChild(document.createElement('p'));
  const top = y - above * scale - captionHeight;
  label.style.cssText = `left:${x}px;top:${top}px;width:${Math.max(width * scale, 140)}px`;
  label.textContent = caption;
}

async function show() {
  const screen = startRenderer({ width, height: 100 });
  const { pass, time, ready, whole } = boot(screen, query.has('still'));
  await ready;
  const chosen = pack ? [pack] : allPackages();
  await whole(loadPackages(...chosen));
  const found = chosen.map((name) => kit.packages.get(name)!);
  const sheets = arrange(found.flatMap(exhibitsOf));
  const { height, places } = sheets[Number(query.get('sheet') ?? 0)];
  Object.assign(document.documentElement.dataset, { sheets: sheets.length, height });
  if (frameElement) (frameElement as HTMLElement).style.height = `${height}px`;
  while (innerHeight !== height) await new Promise((resolve) => setTimeout(resolve, 10));
  for (const place of places) put(place);
  await pass(openingMs);
  await time?.draw(() => {});
  document.documentElement.dataset.ready = 'true';
}

show();
