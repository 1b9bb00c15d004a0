import type { ComponentKind, ControllerData } from '../../src/kit/data.ts';
import { type Definition, inFlow } from './expand.ts';
import { containers, definitions, remarks } from './schema.ts';
import { number, tidy, words } from './values.ts';
import type { Element } from './xml.ts';

/** What a child is; `of` is its component, `holds` are the rows of a list and the members of a group. */
export interface Part {
  kind: string;
  of?: string;
  holds?: Part[];
}

/** What others may know of a component: how to set it and how to type it. */
export interface Face {
  kind: ComponentKind;
  controllers: ControllerData[];
  children: Record<string, Part>;
  transitions: string[];
  logic?: string;
  class?: string;
}

/** What the names in a layout stand for. Unknown names are reported at the element that uses them. */
export interface References {
  /** "Package/Component". */
  component(name: string, at: Element): string | undefined;
  face(ref: string): Face;
  /** "ui://Package/image". */
  picture(name: string, at: Element): string;
  color(name: string, at: Element): string;
  /** The text style that an element has, by name or by what it stands in. */
  style(element: Element): { name: string; color: string; size: number; lineHeight: number };
  report(at: Element, reason: string): void;
}

/** What the kit builds for elements that are no kind of their own. */
export const standIns: Record<string, string> = { mark: 'graph', data: 'text' };

/** The elements of a component in drawing order, without those of the components written in place inside it. */
export function* within(element: Element): Generator<Element> {
  for (const child of element.children) {
    yield child;
    if (containers.has(child.tag)) yield* within(child);
  }
}

/** Whether a container is an object of its own, so that code and pages can show, hide and move it. */
export const isGroup = ({ attrs, children }: Element) =>
  !!(attrs.name || attrs.live || attrs.hidden || children.some(({ tag }) => tag === 'when'));

/** What stands in a container; in one that closes up, only what stands in line is a member. */
const membersOf = ({ attrs, children }: Element): Element[] =>
  children
    .filter((child) => !remarks.has(child.tag) && child.tag !== 'space' && (!attrs.live || inFlow(child)))
    .flatMap((child) => (containers.has(child.tag) && !attrs.live && !isGroup(child) ? membersOf(child) : [child]));

/** The name of the component that an element written in place defines. */
export const inPlace = (owner: string, { attrs }: Element) => attrs.as ?? `${owner}_${attrs.name}`;

export function controllersOf(root: Element): ControllerData[] {
  return [...within(root)]
    .filter(({ tag }) => tag === 'controller')
    .map(({ attrs: { name = '', count, pages: names, start, plays } }) => {
      const pages = count ? Array<string>(Number(count)).fill('') : words(names);
      const started = words(plays).map((each) => each.split(':') as [string, string]);
      return tidy({
        name,
        pages,
        start: start === undefined ? undefined : count ? number(start) : pages.indexOf(start),
        plays: plays
          ? Object.fromEntries(started.map(([page, transition]) => [pages.indexOf(page), transition]))
          : undefined,
      });
    });
}

export function faceOf({ root, name, package: pack }: Definition, refer: References): Face {
  const children: Face['children'] = {};
  const transitions: string[] = [];
  const used = (of: string | undefined, at: Element): Part => ({ kind: 'use', of: of && refer.component(of, at) });
  const partOf = (element: Element): Part => {
    const { tag, attrs } = element;
    if (definitions.has(tag)) return { kind: 'use', of: `${pack}/${inPlace(name, element)}` };
    if (tag === 'use') return used(attrs.of ?? '', element);
    if (tag === 'list') {
      const rows = element.children.filter(({ tag }) => tag === 'use');
      const kinds = new Set([attrs.item, ...rows.map((row) => row.attrs.of)].filter(Boolean));
      return { kind: 'list', holds: [...kinds].map((of) => used(of, element)) };
    }
    if (containers.has(tag)) return { kind: 'group', holds: membersOf(element).map(partOf) };
    return { kind: standIns[tag] ?? tag };
  };
  for (const element of within(root)) {
    const { tag, attrs } = element;
    if (tag === 'transition') transitions.push(attrs.name!);
    if (!attrs.name || remarks.has(tag)) continue;
    children[attrs.name] = partOf(element);
  }
  const { logic, class: view } = root.attrs;
  return {
    kind: root.tag as ComponentKind,
    controllers: controllersOf(root),
    children,
    transitions,
    logic,
    class: view,
  };
}
