/**
 * Sheets of the picture book: components, once for every page of their controllers, and the pictures of a package with
 * their names. "Package/Component,Component" chooses them; "Package/pictures" has only those.
 */
import * as kit from '../../src/kit/index.ts';
import { fill } from './samples.ts';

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

const width = 750;
const longest = 1600;
const gap = 20;
const captionHeight = 26;
const letterWidth = 10;
/** A controller that counts through a list of values need not show them all. */
const mostPages = 12;
/** Screens have pictures of their own. */
const isScreen = ({ width, height }: kit.ComponentData) => width === 750 && height === 1334;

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

function exhibitsOf({ name, components, images }: kit.PackageData, wanted?: string[]): Exhibit[] {
  const isWanted = (component: kit.ComponentData) => (wanted ? wanted.includes(component.name) : !isScreen(component));
  return [
    ...Object.values(components).flatMap((data) => (isWanted(data) ? componentExhibits(name, data) : [])),
    ...Object.entries(images).flatMap(([image, data]) =>
      !wanted || wanted.includes('pictures') ? pictureExhibit(name, image, data) : [],
    ),
  ];
}

/** Side by side, then in the next line, then on the next sheet. Large ones among others are shown at half size. */
function arrange(all: Exhibit[], isChoice: boolean) {
  const sheets = [{ height: 0, places: [] as Place[] }];
  let [x, y, line] = [gap, gap, 0];
  for (const exhibit of all) {
    const usual = !isChoice && (exhibit.width > 400 || exhibit.height > 600) ? 0.5 : 1;
    const scale = Math.min(usual, (width - 2 * gap) / exhibit.width);
    const room = Math.max(exhibit.width * scale, exhibit.caption.length * letterWidth);
    const top = captionHeight + (exhibit.above ?? 0) * scale;
    const height = exhibit.height * scale + top;
    if (x > gap && x + room + gap > width) [x, y, line] = [gap, y + line + gap, 0];
    if (y > gap && y + height > longest) {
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

function put(board: kit.Component, { caption, x, y, above = 0, width, height, scale, make }: Place) {
  const object = make();
  object.setSize(width, height);
  object.setScale(scale, scale);
  object.setXY(x, y);
  board.addChild(object);
  if (object instanceof kit.Button && !object.title) object.title = '锻造';
  fill(object);
  const label = board.addChild(new kit.TextField());
  label.textStyle = 'small';
  label.plainText = caption;
  label.setXY(x, y - above * scale - captionHeight);
}

/** One of the sheets, and how many there are; its package must be loaded. */
export function makeSheet(show: string, number = 0) {
  const [pack, names] = show.split('/');
  const wanted = names?.split(',');
  const sheets = arrange(exhibitsOf(kit.packages.get(pack)!, wanted), !!wanted);
  const { height, places } = sheets[number];
  const board = new kit.Component();
  board.opaque = true;
  for (const place of places) put(board, place);
  return { board, height, count: sheets.length };
}
