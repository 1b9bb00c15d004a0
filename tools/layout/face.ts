import type { ComponentKind, ControllerData } from '../../src/kit/data';
import type { Definition } from './expand';
import { containers, definitions, remarks } from './schema';
import { number, tidy, words } from './values';
import type { Element } from './xml';

/** What others may know of a component: how to set it and how to type it. */
export interface Face {
  kind: ComponentKind;
  controllers: ControllerData[];
  children: Record<string, { kind: string; of?: string }>;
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
  for (const element of within(root)) {
    const { tag, attrs } = element;
    if (tag === 'transition') transitions.push(attrs.name!);
    if (!attrs.name || remarks.has(tag)) continue;
    if (definitions.has(tag)) children[attrs.name] = { kind: 'use', of: `${pack}/${inPlace(name, element)}` };
    else if (tag === 'use') children[attrs.name] = { kind: 'use', of: refer.component(attrs.of ?? '', element) };
    else children[attrs.name] = { kind: containers.has(tag) ? 'group' : (standIns[tag] ?? tag) };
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
