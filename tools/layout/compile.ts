/*
 * Turns the element tree of one component, with the boxes already found for it, into plain data.
 * One walk in drawing order fills a flat list of children: a container becomes an object only
 * where a group is needed, and otherwise hands its pages, its group and the text to follow down to
 * what it holds. Each child gets the common part first and then what its kind adds. Two boxes for
 * each element, before and after the component grows, decide which edges it follows. Mistakes in
 * the source are reported through `refer`.
 */
import type {
  ChildData,
  ComponentData,
  ComponentKind,
  FollowData,
  SteerData,
  TransitionData,
  TransitionStep,
} from '../../src/kit/data.ts';
import { type Definition, inFlow } from './expand.ts';
import { controllersOf, inPlace, isGroup, type References, standIns, within } from './face.ts';
import { type Box, flowOf, growth, isText, type Layout } from './flex.ts';
import { kinds, scrollOf } from './kinds.ts';
import { Pages } from './pages.ts';
import { containers, definitions, meant, members, remarks } from './schema.ts';
import { flag, number, numbers, point, tidy, words } from './values.ts';
import { isOwnProperty } from './views.ts';
import type { Element } from './xml.ts';

/** What the containers around a child mean for it. */
interface Around {
  /**
   * The name of the group object to which they belong.
   */
  group?: string;
  /** Pages that show them. */
  shows: SteerData[];
  /** A group that closes up moves its members: they follow nothing by themselves. */
  held?: boolean;
  /** The text in a row beside which they stand. */
  beside?: FollowData;
}

/** Turns a component and its arrangement into what the kit builds from. */
export function compile(
  { root, name, package: pack }: Definition,
  id: string,
  layout: Layout,
  refer: References,
): ComponentData {
  const { attrs } = root;
  const controllers = controllersOf(root);
  const pages = new Pages(controllers, refer);
  // Must come before the walk, since rules for following look siblings up here, even those that
  // stand further down.
  const names = findNames(root, refer);
  const children: ChildData[] = [];
  // The functions below all push into the one `children` list, so the order of the walk is the
  // drawing order. The root has no group around it, hence two empty surroundings.
  addAll(root, { shows: [] }, { shows: [] });
  return tidy({
    id,
    name,
    kind: root.tag as ComponentKind,
    width: layout.width,
    height: layout.height,
    pivot: pivotOf(root),
    opaque: flag(attrs.opaque),
    clip: flag(attrs.clip),
    untouchable: attrs.touch === 'false' || undefined,
    scroll: scrollOf(attrs.scroll),
    controllers: controllers.length ? controllers : undefined,
    children,
    transitions: transitionsOf(root, names, refer),
    ...extras(root, refer),
  });

  /** What a container holds, in drawing order. What does not stand in line in a closing group is no member of it. */
  function addAll(container: Element, outside: Around, inside: Around) {
    const { bg, live } = container.attrs;
    if (bg) {
      const { at, grown } = layout.boxes.get(container)!;
      // The background lies under the members rather than in line with them, so a closing group
      // must not count it as one of its own.
      const { group, shows } = live ? outside : inside;
      const image = { src: refer.picture(bg, container) };
      const steer = shows.length ? shows : undefined;
      children.push(tidy({ kind: 'image', name: '', ...at, group, follow: follow(at, grown), steer, image }));
    }
    const texts = besideTexts(container);
    for (const element of container.children) {
      const { tag } = element;
      if (remarks.has(tag) || tag === 'space') continue;
      const isMember = !live || inFlow(element);
      // What this row finds for an element goes before a text that a row further out handed down.
      const around = { ...(isMember ? inside : outside), beside: texts.get(element) ?? inside.beside };
      if (!containers.has(tag)) children.push(child(element, around));
      else {
        // A plain container leaves no object that could be hidden, so its pages go down to
        // everything in it.
        const shown = { ...around, shows: [...around.shows, ...pages.shown(element)] };
        // A container in line in a closing group becomes a group as well, to be moved as one
        // piece. The call pushes the group's object before its members and gets `around`, not
        // `shown`: the object works out the container's own pages itself.
        addAll(element, shown, isGroup(element) || (live && isMember) ? group(element, around) : shown);
      }
    }
  }

  /** Adds the object that shows, hides and moves what a container holds. */
  function group(element: Element, around: Around): Around {
    // Without a name it is called after its place in the list: with three children before it,
    // "#3". The list only grows, so no two such groups share a number.
    const { live, name = `#${children.length}` } = element.attrs;
    const data = base(element, 'group', name, around);
    children.push(tidy({ ...data, groupLayout: live ? flowing(element) : undefined }));
    // The pages are on the group object now, so the members start without any. `held` stays set
    // for all that lies deeper, even in groups that do not close up.
    return { group: name, shows: [], held: around.held || !!live, beside: around.beside };
  }

  function child(element: Element, around: Around): ChildData {
    const { tag, attrs } = element;
    const kind = definitions.has(tag) ? 'use' : ((standIns[tag] ?? tag) as ChildData['kind']);
    // A group written on the element itself wins over that of its container.
    const data = base(element, kind, attrs.name ?? '', { ...around, group: attrs.group ?? around.group });
    if (definitions.has(tag)) data.use = { of: `${pack}/${inPlace(name, element)}` };
    else kinds[tag]?.(element, data, refer, layout.boxes.get(element) ?? { align: 'left', free: false });
    // Checked after the kind has had its turn with the data. A zero counts as missing: 100 by 0 is
    // reported as having no height, 0 by 0 as having no size.
    if (sized.has(tag) && !(data.w && data.h))
      refer.report(element, `<${tag}> has no ${data.w ? 'height' : data.h ? 'width' : 'size'}: give one, or grow`);
    return tidy(data);
  }

  /** Place, look and pages: what all kinds have. */
  function base(element: Element, kind: ChildData['kind'], name: string, around: Around): ChildData {
    const { attrs } = element;
    const { at, grown } = placeOf(element);
    const pivot = pivotOf(element);
    const data: ChildData = { kind, name, ...at };
    // With an anchor, x and y mean that point and not the corner: a box at 100, 40 wide and
    // anchored at 0.5, gets x 120. `data` is a copy, so `at` still holds the corner for the follow
    // rules below.
    if (pivot?.[2]) {
      data.x += pivot[0] * at.w;
      data.y += pivot[1] * at.h;
    }
    // The pages of the containers come first, then the element's own. `pages.changed` gets the
    // data after the shift to the anchor.
    const steer = [...around.shows, ...pages.shown(element), ...pages.changed(element, data)];
    // Written "controller:page". A page that is not found falls back to the first, 0.
    const [controller = '', page = ''] = attrs.link?.split(':') ?? [];
    return tidy({
      ...data,
      pivot,
      scale: attrs.scale ? point(attrs.scale) : undefined,
      rotation: number(attrs.rotation),
      alpha: number(attrs.alpha),
      hidden: flag(attrs.hidden),
      untouchable: attrs.touch === 'false' || undefined,
      grey: flag(attrs.grey),
      sample: attrs.sample,
      group: around.group,
      follow: followOf(element, at, grown, around),
      steer: steer.length ? steer : undefined,
      link: controller ? { controller, page: pages.find(controller, page, element)[0] ?? 0 } : undefined,
    });
  }

  // Written rules win over everything, even within a closing group. Next, members of such a group
  // follow nothing. Only then does a text beside the element count, and last its own boxes.
  function followOf(element: Element, at: Box, grown: Box, { held, beside }: Around) {
    const { follow: rules } = element.attrs;
    if (rules) return words(rules).map((rule) => sibling(rule, element));
    if (held) return undefined;
    const own = follow(at, grown);
    if (!beside) return own;
    // The text decides only the horizontal part: an element that would follow right and bottom
    // keeps bottom and takes x from the text.
    return own?.[0].y ? [beside, { y: own[0].y }] : [beside];
  }

  /** In a row, what stands beside a text that grows goes along with the edge of the text that moves. */
  function besideTexts(row: Element) {
    const found = new Map<Element, FollowData>();
    // Closing rows are put in line by their group, and in a row that wraps the neighbour may stand
    // on another line.
    if (flowOf(row) !== 'row' || row.attrs.live || row.attrs.wrap) return found;
    const line = row.children.filter(inFlow);
    // For each free text, the side it keeps to when the component grows: one that stays at the
    // left has a moving right edge, and the other way round. A text without a name gets no entry,
    // as a rule could not refer to it.
    const anchors = line.map((element) => {
      const place = layout.boxes.get(element);
      if (!place?.free || !isText(element) || !element.attrs.name) return undefined;
      return follow(place.at, place.grown)?.[0].x ?? 'left';
    });
    /** The next text on one side whose edge on this side moves; what grows in between takes the movement up. */
    const textFrom = (start: number, step: 1 | -1) => {
      // Stops at the first element that grows, or past either end of the row, where `line[i]` is
      // undefined. The result may be 0, the first in line, so callers compare with -1 and not by
      // truth.
      for (let i = start + step; line[i] && !line[i].attrs.grow; i += step) if (anchors[i]) return i;
      return -1;
    };
    line.forEach((element, i) => {
      if (element.attrs.grow || element.tag === 'space') return;
      const before = textFrom(i, -1);
      const after = textFrom(i, 1);
      // The text before goes first: an icon after a text "tfName" that stays at the left gets to
      // "tfName", x "right". The text after counts only if there is none before, or that one keeps
      // its right edge still.
      if (before >= 0 && anchors[before] !== 'right') found.set(element, { to: line[before].attrs.name, x: 'right' });
      else if (after >= 0 && anchors[after] !== 'left' && anchors[i] !== 'center')
        found.set(element, { to: line[after].attrs.name, x: 'left' });
    });
    return found;
  }

  /** A group that closes up is as large as what it holds. */
  function placeOf(element: Element): { at: Box; grown: Box } {
    if (!element.attrs.live) return layout.boxes.get(element) ?? { at: nowhere, grown: nowhere };
    // Only members in line count, so a picture laid beneath them does not make the group larger.
    // The empty list drops those without a box.
    const inner = element.children.flatMap((each) => (inFlow(each) ? (layout.boxes.get(each) ?? []) : []));
    return { at: around(inner.map(({ at }) => at)), grown: around(inner.map(({ grown }) => grown)) };
  }

  /** "tfName:right": goes along with the right edge of that sibling. */
  function sibling(rule: string, element: Element): FollowData {
    const [to = '', side = ''] = rule.split(':');
    if (!names.has(to)) refer.report(element, `there is no "${to}" to follow${meant(to, names.keys())}`);
    // These four words are vertical; any other side goes to x.
    return ['top', 'middle', 'bottom', 'height'].includes(side) ? { to, y: side as 'top' } : { to, x: side as 'left' };
  }

  function flowing(element: Element) {
    const across = flowOf(element) === 'row';
    // Along the line of the group: a row takes the side from its box, a column from `valign`. Left
    // and top give undefined, which leaves the alignment at the start.
    const side = across ? layout.boxes.get(element)!.align : element.attrs.valign;
    const align =
      side === 'center' || side === 'middle' ? 'center' : side === 'right' || side === 'bottom' ? 'end' : undefined;
    return tidy({
      flow: across ? ('row' as const) : ('column' as const),
      gap: number(element.attrs.gap),
      align: align as 'end',
    });
  }
}

/** Kinds that must be given room; others have their own size. */
const sized = new Set(['list', 'loader', 'input', 'graph']);

/**
 * For elements without a box. Used for both states, it shows no difference, so no follow rule
 * comes of it.
 */
const nowhere: Box = { x: 0, y: 0, w: 0, h: 0 };

/**
 * The smallest box that covers all: 10 by 10 at 0, 0 and the same at 20, 5 give 30 by 15 at 0, 0.
 */
function around(boxes: Box[]): Box {
  const x = Math.min(...boxes.map((box) => box.x));
  const y = Math.min(...boxes.map((box) => box.y));
  const right = Math.max(...boxes.map((box) => box.x + box.w));
  return { x, y, w: right - x, h: Math.max(...boxes.map((box) => box.y + box.h)) - y };
}

/**
 * An anchor wins over a pivot. The third value tells `base` that the place is that of this point.
 */
function pivotOf({ attrs: { pivot, anchor } }: Element): ChildData['pivot'] {
  return anchor ? [...point(anchor), true] : pivot ? point(pivot) : undefined;
}

/** How a child goes along when the component grows, seen from where it stands before and after. */
function follow(at: Box, grown: Box): FollowData[] | undefined {
  const x = rule(grown.x - at.x, grown.w - at.w, ['center', 'right', 'width'] as const);
  const y = rule(grown.y - at.y, grown.h - at.h, ['middle', 'bottom', 'height'] as const);
  return x || y ? [tidy({ x, y })] : undefined;
}

/**
 * Were `growth` 100, something of the same size that moved by 100 would follow the far edge and by
 * 50 the middle; something that grew by 100 would take the whole and by 50 a share. The test of
 * size comes first, so a move counts only for what did not grow.
 */
function rule<T>(moved: number, grew: number, [middle, far, whole]: readonly [T, T, T]): T | 'share' | undefined {
  // Differences of up to 2 count as none.
  const near = (value: number, target: number) => Math.abs(value - target) <= 2;
  if (near(grew, 0)) return near(moved, 0) ? undefined : moved > growth * 0.75 ? far : middle;
  return near(grew, growth) ? whole : 'share';
}

/** Everything in a component that has a name; none may have two bearers. */
function findNames(root: Element, refer: References) {
  const names = new Map<string, Element>();
  for (const element of within(root)) {
    const { tag, attrs } = element;
    // Of the remarks only controllers and transitions take part, so a child cannot share a name
    // with them either.
    if (!attrs.name || (remarks.has(tag) && tag !== 'controller' && tag !== 'transition')) continue;
    const before = names.get(attrs.name);
    if (before) refer.report(element, `the name "${attrs.name}" is taken in line ${before.line}`);
    else if (members[root.tag].has(attrs.name) && !isOwnProperty(attrs.name, root.tag))
      refer.report(element, `no child can be called "${attrs.name}": every object has something of that name`);
    names.set(attrs.name, element);
  }
  return names;
}

/** What only one kind of component has. */
function extras(root: Element, refer: References): Partial<ComponentData> {
  const { mode, keep, sound, press, shows, from, whole, popup = '', rows } = root.attrs;
  switch (root.tag) {
    case 'button': {
      const button = tidy({ mode: mode as 'check', keep: flag(keep), sound, press: press as 'none' });
      // This counts on `tidy` dropping what is undefined: a button without any of these settings
      // gets no entry at all.
      return Object.keys(button).length ? { button } : {};
    }
    case 'bar':
      return { bar: tidy({ title: shows as 'value', from: from as 'left' }) };
    case 'slider':
      // A slider is a bar too, and gets both entries.
      return { bar: tidy({ title: shows as 'value' }), slider: tidy({ whole: flag(whole) }) };
    case 'combo':
      return { combo: tidy({ popup: refer.component(popup, root) ?? '', rows: number(rows) }) };
    default:
      return {};
  }
}

type Property = TransitionStep['property'];

/** How the values of a step's properties are written. */
const stepValues: Record<Property, (text: string) => unknown> = {
  xy: numbers,
  move: numbers,
  size: numbers,
  scale: point,
  rotation: Number,
  alpha: Number,
  show: (text) => text === 'true',
  color: String,
  page: String,
  play: String,
  sound: String,
};

function transitionsOf(root: Element, names: Map<string, Element>, refer: References): TransitionData[] | undefined {
  const transitions = [...within(root)]
    .filter(({ tag }) => tag === 'transition')
    .map(({ attrs: { name = '', auto, times }, children }) =>
      tidy({ name, auto: flag(auto), times: number(times), steps: children.flatMap((step) => stepsOf(step)) }),
    );
  return transitions.length ? transitions : undefined;

  /** One step for each property: `alpha="0 to 1"` moves it, `alpha="1"` goes there from where it is. */
  function stepsOf(step: Element): TransitionStep[] {
    const { child, at, seconds, ease } = step.attrs;
    // A step may do without a child; only a name that is given must exist.
    if (child && !names.has(child)) refer.report(step, `there is no child "${child}"${meant(child, names.keys())}`);
    return (Object.keys(stepValues) as Property[]).flatMap((property) => {
      const text = step.attrs[property];
      if (text === undefined) return [];
      // "0 to 1" gives from 0 and to 1, a lone "1" only to 1. An element with both alpha and xy
      // yields two steps that share start, length and ease.
      const values = text.split(' to ').map((each) => stepValues[property](each.trim()));
      const from = values.length > 1 ? values[0] : undefined;
      return [
        tidy({ target: child, at: Number(at ?? 0), seconds: number(seconds), ease, property, from, to: values.at(-1) }),
      ];
    });
  }
}
