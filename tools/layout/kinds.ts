import type { ChildData, ListData, PictureData, ScrollData, TextData, UseData } from '../../src/kit/data.ts';
import type { Face, References } from './face.ts';
import { elements, meant } from './schema.ts';
import { edges, flag, number, numbers, tidy, words } from './values.ts';
import type { Element } from './xml.ts';

/** How a text stands in the room that the arrangement gave it. */
interface TextRoom {
  align: string;
  /** The text has no fixed width: it grows with what it says. */
  free: boolean;
}

export function scrollOf(axis?: string, pad?: string, clip?: string): ScrollData | undefined {
  if (!axis || axis === 'none') return undefined;
  return tidy({ axis: axis as 'y', padding: pad ? edges(pad) : undefined, clip: flag(clip) });
}

/** What each kind of child has beyond its place and look. */
export const kinds: Record<string, (element: Element, data: ChildData, refer: References, room: TextRoom) => void> = {
  text: addText,
  rich: addText,

  input(element, data, refer) {
    const { prompt, max, digits, multiline, align, valign } = element.attrs;
    data.text = element.text || undefined;
    data.input = tidy({ prompt, maxLength: number(max), digits: flag(digits), lines: flag(multiline) });
    data.textStyle = tidy({ ...ownStyle(element, refer), align: align as 'left', valign: valign as 'top' });
  },

  image(element, data, refer) {
    const { src = '', color, fill, flip, blend } = element.attrs;
    data.image = tidy({
      src: refer.picture(src, element),
      color: color && refer.color(color, element),
      fill: fill as PictureData['fill'],
      flip: flip as PictureData['flip'],
      blend: blend as PictureData['blend'],
    });
  },

  loader(element, data, refer) {
    const { url, mode = 'fit', align, valign } = element.attrs;
    data.loader = tidy({
      url: url && refer.picture(url, element),
      mode: mode as 'fit',
      align: align as 'left',
      valign: valign as 'top',
    });
  },

  graph(element, data, refer) {
    const { shape = 'rect', color, line, lineWidth, radius, points } = element.attrs;
    data.graph = tidy({
      shape: shape as 'rect',
      color: color && refer.color(color, element),
      line: line && refer.color(line, element),
      lineWidth: number(lineWidth),
      radius: number(radius),
      points: points ? numbers(points) : undefined,
    });
  },

  mark(_, data) {
    data.graph = { shape: 'none' };
    data.untouchable = true;
  },

  data(element, data) {
    data.text = element.text;
    data.hidden = true;
    data.textStyle = { style: 'body' };
  },

  use(element, data, refer) {
    const of = refer.component(element.attrs.of ?? '', element);
    if (!of) return;
    const { text, icon, ...use } = settings(element, refer.face(of), refer);
    Object.assign(data, tidy({ text, icon }), { use: { of, ...use } });
  },

  list(element, data, refer) {
    const { item, gap = '0', columns, select, virtual, loop, pad, align, valign } = element.attrs;
    const flow = (element.attrs.flow ?? (columns ? 'grid' : 'column')) as ListData['flow'];
    const [gapX = 0, gapY = gapX] = numbers(gap);
    const usual = item && refer.component(item, element);
    const written = element.children.filter(({ tag }) => tag !== 'when');
    const rows = written.map((row) => {
      const { of: own, name } = row.attrs;
      const of = own ? refer.component(own, row) : usual;
      if (!of && !own) refer.report(row, 'a row needs "of", or the list an "item"');
      return tidy({ of: own && of, name, ...(of && settings(row, refer.face(of), refer)) });
    });
    data.list = tidy({
      item: usual || undefined,
      flow,
      gapX: gapX || undefined,
      gapY: gapY || undefined,
      columns: number(columns),
      select: select as ListData['select'],
      virtual: flag(virtual),
      loop: flag(loop),
      scroll: scrollOf(
        element.attrs.scroll ?? (flow === 'row' || flow === 'grid-x' ? 'x' : 'y'),
        pad,
        element.attrs.clip,
      ),
      align: align as 'left',
      valign: valign as 'top',
      rows: rows.length ? rows : undefined,
    });
  },
};

function ownStyle(element: Element, refer: References): TextData {
  const { size, color } = element.attrs;
  return { style: refer.style(element).name, size: number(size), color: color && refer.color(color, element) };
}

function addText(element: Element, data: ChildData, refer: References, { align: side, free }: TextRoom) {
  const { lines, valign, maxWidth } = element.attrs;
  // A text that moves with the right edge grows to the left, and so does one that stands before a text which does.
  const { to, x } = data.follow?.[0] ?? {};
  const moves = !free || element.attrs.align ? undefined : !to ? x : x === 'left' ? 'right' : undefined;
  const align = moves === 'right' || moves === 'center' ? moves : side;
  const { lineHeight } = refer.style(element);
  const single = !element.text.includes('\n') && (lines ? lines === '1' : data.h < lineHeight * 1.9 || free);
  if (element.text) data.text = element.text;
  data.textStyle = tidy({
    ...ownStyle(element, refer),
    align: align === 'left' ? undefined : (align as 'center'),
    valign: (valign as 'top') ?? (lines && lines !== '1' ? undefined : 'middle'),
    auto: lines === 'auto' ? 'height' : free ? 'both' : 'shrink',
    single: single || undefined,
    maxWidth: free ? number(maxWidth) : undefined,
  });
}

type Settings = Omit<UseData, 'of'> & { text?: string; icon?: string };

/** What a place sets on the component that stands in it. */
function settings(element: Element, face: Face, refer: References): Settings {
  const { title, icon, selected, disabled, value, max } = element.attrs;
  const set: NonNullable<UseData['set']> = {};
  for (const { attrs, ...at } of element.children.filter(({ tag }) => tag === 'set')) {
    const { name = '', text, icon, hidden, ...pages } = attrs;
    const child = face.children[name];
    if (!child)
      refer.report(
        { ...at, attrs },
        `${element.attrs.of} has no child "${name}"${meant(name, Object.keys(face.children))}`,
      );
    const inner = child?.of ? refer.face(child.of) : undefined;
    set[name] = tidy({
      text: text?.replaceAll('\\n', '\n'),
      icon: icon && refer.picture(icon, element),
      hidden: hidden === undefined ? undefined : hidden === 'true',
      pages: pagesOf(pages, inner, { ...at, attrs }, refer),
    });
  }
  const shows = (name: 'title' | 'icon', value?: string) => {
    if (value === undefined || face.kind !== 'component') return value;
    if (face.children[name]) set[name] = { ...set[name], [name === 'title' ? 'text' : 'icon']: value };
    else refer.report(element, `${element.attrs.of} has no ${name}`);
    return undefined;
  };
  const pages = Object.fromEntries(Object.entries(element.attrs).filter(([name]) => !elements.use!.has(name)));
  return tidy({
    text: shows('title', title?.replaceAll('\\n', '\n')),
    icon: shows('icon', icon && refer.picture(icon, element)),
    pages: pagesOf(pages, face, element, refer),
    set: Object.keys(set).length ? set : undefined,
    selected: flag(selected),
    disabled: flag(disabled),
    value: number(value),
    max: number(max),
  });
}

/** Attributes that are named like a controller of the component choose its start page. */
function pagesOf(
  attrs: Record<string, string>,
  face: Face | undefined,
  at: Element,
  refer: References,
): UseData['pages'] {
  const chosen = Object.entries(attrs).map(([name, page]): [string, number | string] => {
    const controller = face?.controllers.find((each) => each.name === name);
    if (!controller) {
      const known = [...elements.use!, ...(face?.controllers.map((each) => each.name) ?? [])];
      refer.report(at, `there is neither an attribute nor a controller "${name}"${meant(name, known)}`);
    } else if (controller.pages[0] === '') {
      if (!(Number(page) < controller.pages.length))
        refer.report(at, `"${name}" has ${controller.pages.length} pages, counted from 0`);
      return [name, Number(page)];
    } else if (!controller.pages.includes(page))
      refer.report(at, `"${name}" has no page "${page}", but ${words(controller.pages.join(' ')).join(', ')}`);
    return [name, page];
  });
  return chosen.length ? Object.fromEntries(chosen) : undefined;
}
