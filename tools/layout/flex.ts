import Yoga, {
  Align,
  Edge,
  FlexDirection,
  Gutter,
  Justify,
  MeasureMode,
  type Node,
  Overflow,
  PositionType,
  Wrap,
} from 'yoga-layout';
import { holds, inFlow } from './expand.ts';
import { definitions, remarks, roomless } from './schema.ts';
import { edges, number } from './values.ts';
import type { Element } from './xml.ts';

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** Where everything stands. */
export interface Layout {
  width: number;
  height: number;
  boxes: Map<Element, Place>;
  /** What finds no room in its row or column, with what is missing. */
  cramped: [element: Element, missing: string][];
}

export interface Place {
  at: Box;
  /** The same when the component has grown by `growth` both ways. */
  grown: Box;
  /** Where texts in it stand. */
  align: string;
  /** Nothing holds its width: it comes from what is in it. */
  free: boolean;
}

export const growth = 240;

/** What the arrangement needs to know about the things that it places. */
export interface Measures {
  /** Natural size of a component, a picture or a list, and whether it rather takes all the room there is. */
  size(element: Element): { w?: number; h?: number; wide?: boolean; high?: boolean };
  /** The lines of a text: their widths, whether they can be broken, and the height of one. */
  text(element: Element): { lines: { width: number; breaks: boolean }[]; height: number };
}

type Flow = 'row' | 'column' | 'stack' | 'grid';

const config = Yoga.Config.create();
config.setPointScaleFactor(1);

const justify: Record<string, Justify> = {
  left: Justify.FlexStart,
  top: Justify.FlexStart,
  center: Justify.Center,
  middle: Justify.Center,
  right: Justify.FlexEnd,
  bottom: Justify.FlexEnd,
  between: Justify.SpaceBetween,
  around: Justify.SpaceAround,
};
const aligned: Record<string, Align> = {
  left: Align.FlexStart,
  top: Align.FlexStart,
  center: Align.Center,
  middle: Align.Center,
  right: Align.FlexEnd,
  bottom: Align.FlexEnd,
  stretch: Align.Stretch,
};

export function flowOf({ tag, attrs }: Element): Flow {
  if (tag === 'row' || tag === 'column' || tag === 'grid' || tag === 'stack') return tag;
  const usual = tag === 'button' || tag === 'label' ? 'row' : tag === 'bar' || tag === 'slider' ? 'stack' : 'column';
  return (attrs.flow as Flow) ?? usual;
}

const sides = [Edge.Left, Edge.Top, Edge.Right, Edge.Bottom];
/** A number, or a share of the parent such as "50%". */
const length = (text: string) => (text.endsWith('%') ? (text as `${number}%`) : Number(text));

/** A node of the flexbox engine with the element that it stands for. */
interface Item {
  node: Node;
  element?: Element;
  items: Item[];
  align?: string;
  free?: boolean;
  /** Its height is that of its lines. */
  lined?: boolean;
}

/** Arranges a component. A size that is not given follows from what the component holds. */
export function arrange(
  root: Element,
  width: number | undefined,
  height: number | undefined,
  measures: Measures,
): Layout {
  const top = container(root, centred(root) ? 'center' : 'left');
  const { node } = top;
  if (width === undefined) node.setMinWidth(number(root.attrs.minWidth));
  if (height === undefined) node.setMinHeight(number(root.attrs.minHeight));
  node.setWidth(width);
  node.setHeight(height);
  node.calculateLayout(undefined, undefined);
  const size = { width: node.getComputedWidth(), height: node.getComputedHeight() };
  const at = read();
  keepLines(top);
  node.setWidth(size.width + growth);
  node.setHeight(size.height + growth);
  node.calculateLayout(undefined, undefined);
  const grown = read();
  node.freeRecursive();
  const boxes = new Map<Element, Place>();
  for (const [item, box] of at)
    if (item.element)
      boxes.set(item.element, { at: box, grown: grown.get(item)!, align: item.align ?? 'left', free: !!item.free });
  return { ...size, boxes, cramped: cramped(top, at) };

  /** Texts must not need fewer lines only because the component is tried out wider. */
  function keepLines({ items }: Item) {
    for (const item of items) {
      if (item.lined) item.node.setHeight(item.node.getComputedHeight());
      keepLines(item);
    }
  }

  function read() {
    const boxes = new Map<Item, Box>();
    const walk = (item: Item, x: number, y: number) => {
      const { left, top, width: w, height: h } = item.node.getComputedLayout();
      const { dx = 0, dy = 0 } = item.element?.attrs ?? {};
      const box = { x: x + left + Number(dx), y: y + top + Number(dy), w, h };
      boxes.set(item, box);
      for (const inner of item.items) walk(inner, box.x, box.y);
    };
    walk(top, 0, 0);
    return boxes;
  }

  /** A node for a container and everything in it. */
  function container(element: Element, inherited: string): Item {
    const node = Yoga.Node.create(config);
    const { attrs } = element;
    const flow = flowOf(element);
    const align = attrs.align ?? (flow === 'stack' && !attrs.shared ? 'center' : inherited);
    const passed = align === 'between' || align === 'around' ? 'left' : align;
    const valign = attrs.valign ?? (flow === 'column' || flow === 'grid' ? 'top' : 'middle');
    edges(attrs.pad).forEach((space, i) => void node.setPadding(sides[i]!, space));
    const gap = (attrs.gap ?? '0').split(' ').map(Number);
    node.setGap(Gutter.Column, gap[0]!);
    node.setGap(Gutter.Row, gap[1] ?? gap[0]!);
    const across = flow === 'row';
    node.setFlexDirection(across ? FlexDirection.Row : FlexDirection.Column);
    node.setJustifyContent(justify[across ? align : valign] ?? Justify.FlexStart);
    node.setAlignItems(aligned[across ? valign : align] ?? Align.FlexStart);
    if (attrs.wrap === 'true') node.setFlexWrap(Wrap.Wrap);
    if (attrs.scroll) node.setOverflow(Overflow.Scroll);
    const children = element.children.filter(({ tag }) => !remarks.has(tag) && !roomless.has(tag));
    const item: Item = { node, element, items: [], align: passed };
    if (flow === 'grid') cells(item, element, children, passed);
    else {
      if (flow === 'stack') widen(item, element, children, passed);
      const alone = flow === 'row' && children.filter(inFlow).length === 1;
      for (const child of children) add(item, place(child, flow, passed, { alone, pad: edges(attrs.pad) }));
    }
    return item;
  }

  function add(parent: Item, child: Item) {
    parent.node.insertChild(child.node, parent.node.getChildCount());
    parent.items.push(child);
  }

  /** Equal columns, row by row. */
  function cells(item: Item, { attrs }: Element, children: Element[], align: string) {
    const columns = Number(attrs.columns ?? 2);
    const flowing = children.filter(inFlow);
    for (let start = 0; start < flowing.length; start += columns) {
      const row: Item = { node: Yoga.Node.create(config), items: [] };
      row.node.setFlexDirection(FlexDirection.Row);
      row.node.setGap(Gutter.Column, Number((attrs.gap ?? '0').split(' ')[0]));
      row.node.setAlignSelf(Align.Stretch);
      for (let i = start; i < start + columns; i++) {
        const cell: Item = { node: Yoga.Node.create(config), items: [] };
        cell.node.setFlexGrow(1);
        cell.node.setFlexShrink(1);
        cell.node.setFlexBasis(0);
        cell.node.setAlignItems(aligned[align]!);
        if (flowing[i]) add(cell, place(flowing[i]!, 'column', align));
        add(row, cell);
      }
      add(item, row);
    }
    for (const child of children) if (!inFlow(child)) add(item, place(child, 'column', align));
  }

  /** A stack is at least as large as the largest thing in it. */
  function widen({ node }: Item, { attrs }: Element, children: Element[], align: string) {
    if (attrs.width && attrs.height) return;
    const [left, top, right, bottom] = edges(attrs.pad);
    let w = 0;
    let h = 0;
    for (const child of children.filter(inFlow)) {
      const alone = place(child, 'row', align);
      alone.node.calculateLayout(undefined, undefined);
      w = Math.max(w, alone.node.getComputedWidth());
      h = Math.max(h, alone.node.getComputedHeight());
      alone.node.freeRecursive();
    }
    if (!attrs.width) node.setMinWidth(Math.max(w + left + right, Number(attrs.minWidth ?? 0)));
    if (!attrs.height) node.setMinHeight(Math.max(h + top + bottom, Number(attrs.minHeight ?? 0)));
  }

  /** A node for a child, with its place in the flow of its parent. */
  function place(element: Element, flow: Flow, align: string, { alone = false, pad = [0, 0, 0, 0] } = {}): Item {
    const { attrs } = element;
    const item = holds(element) ? container(element, centred(element) ? 'center' : align) : leaf(element);
    const { node } = item;
    const text = isText(element);
    const own = holds(element) ? { wide: true, high: true } : measures.size(element);
    // What has no size of its own takes the room that there is.
    const fillsX = !attrs.width && (text || own.wide || own.w === undefined);
    const fillsY =
      !attrs.height &&
      (text || own.high || own.h === undefined) &&
      (!holds(element) || flow === 'stack' || growsDown(element));

    // In a stack, or out of the flow, the edges of the parent hold it; in a row or a column its neighbours do.
    const isInLine = inFlow(element) && flow !== 'stack';
    const distances = distancesOf(element);
    if (inFlow(element) && flow === 'stack') {
      if (fillsX) [distances[0], distances[2]] = [pad[0], pad[2]];
      if (fillsY) [distances[1], distances[3]] = [pad[1], pad[3]];
    }
    distances.forEach((distance, i) => void node.setPosition(sides[i], distance));
    if (!isInLine) node.setPositionType(PositionType.Absolute);
    const [left, top, right, bottom] = distances.map((distance) => distance !== undefined);

    const self = attrs.self ?? ((flow === 'column' ? fillsX : fillsY && !text) ? 'stretch' : undefined);
    const isStretched = isInLine && self === 'stretch';
    if (isInLine && self) node.setAlignSelf(aligned[self]);
    const grow = isInLine ? growthOf(element, alone) : 0;
    if (grow) {
      node.setFlexGrow(grow);
      node.setFlexShrink(1);
      node.setFlexBasis(0);
    }

    // A size that comes from the place needs none of its own.
    const isHeldX = (left && right) || (isStretched && flow === 'column');
    const isHeldY = (top && bottom) || (isStretched && flow === 'row');
    if (attrs.width) node.setWidth(length(attrs.width));
    else if (!isHeldX) node.setWidth(own.w);
    if (attrs.height) node.setHeight(length(attrs.height));
    else if (!isHeldY) node.setHeight(own.h);
    // A stack keeps the least size that `widen` gave it, unless the edges of the parent hold it.
    if (attrs.minWidth || (left && right)) node.setMinWidth(number(attrs.minWidth));
    if (attrs.minHeight || (top && bottom)) node.setMinHeight(number(attrs.minHeight));
    if (attrs.margin) edges(attrs.margin).forEach((space, i) => void node.setMargin(sides[i], space));

    item.align ??= attrs.align ?? align;
    item.free = !attrs.width && !isHeldX && !(grow && flow === 'row');
    item.lined = text && !attrs.height && !isHeldY && !(grow && flow === 'column');
    return item;
  }

  /** Whether something in the element takes the height that is left. */
  function growsDown(element: Element): boolean {
    const flow = flowOf(element);
    return element.children.some(
      (child) =>
        inFlow(child) &&
        ((flow === 'column' && !!child.attrs.grow) ||
          child.tag === 'list' ||
          (holds(child) && !child.attrs.height && growsDown(child))),
    );
  }

  function leaf(element: Element): Item {
    const node = Yoga.Node.create(config);
    if (isText(element)) {
      const { lines, height } = measures.text(element);
      const wanted = Number(element.attrs.lines) || 0;
      const widest = Math.max(...lines.map((line) => line.width));
      node.setMeasureFunc((room, mode) => {
        const width =
          mode === MeasureMode.Undefined ? widest : mode === MeasureMode.Exactly ? room : Math.min(room, widest);
        // The widths are estimates: what misses by a hair will fit.
        const needed = lines.reduce(
          (sum, line) => sum + (line.breaks ? Math.ceil(line.width / width - 0.05) || 1 : 1),
          0,
        );
        return { width, height: (wanted || needed) * height };
      });
    }
    return { node, element, items: [] };
  }
}

/** Less than this may come from estimated widths of letters. */
const tolerance = 6;

function cramped(item: Item, boxes: Map<Item, Box>): Layout['cramped'] {
  const { element, items } = item;
  const { x, y, w, h } = boxes.get(item)!;
  const lines = element && holds(element) && flowOf(element) !== 'stack' && !element.attrs.scroll;
  return items.flatMap((inner) => {
    const box = boxes.get(inner)!;
    const [right, below] = [box.x + box.w - x - w, box.y + box.h - y - h];
    const missing = right > tolerance ? `${right} too wide` : `${below} too high`;
    const isOut = lines && inner.element && inFlow(inner.element) && Math.max(right, below) > tolerance;
    return [...(isOut ? [[inner.element!, missing] as [Element, string]] : []), ...cramped(inner, boxes)];
  });
}

/** How far it stands from the left, the top, the right and the bottom of its parent, where it says so. */
function distancesOf({ attrs: { x, y, right, bottom, inset } }: Element) {
  const all = inset === undefined ? [] : edges(inset);
  return [x, y, right, bottom].map((side, i) => number(side) ?? all[i]);
}

/** How much of the room that is left it takes in a row or a column; a text alone in its row takes all, as a gap does. */
function growthOf(element: Element, isAlone: boolean) {
  const { grow, width, height } = element.attrs;
  if (grow !== undefined) return Number(grow);
  const isGap = element.tag === 'space' && !width && !height;
  return isGap || (isAlone && isText(element) && !width) ? 1 : 0;
}

/** Buttons and the like keep what they hold in their middle. */
const centred = ({ tag }: Element) => definitions.has(tag) && tag !== 'component';

export const isText = ({ tag }: Element) => tag === 'text' || tag === 'rich';
