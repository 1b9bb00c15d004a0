import { containers, definitions, elements, meant, placing, remarks, roomless, wrongValue } from './schema.ts';
import type { Element } from './xml.ts';

/** A component as its file describes it, with repeats, parts and frames written out. */
export interface Definition {
  /** "Package/Component". */
  ref: string;
  package: string;
  name: string;
  root: Element;
  /** The component that it stands in, when it is written in place. */
  inside?: string;
}

interface Surroundings {
  package: string;
  template(name: string): Element | undefined;
  templates(): string[];
  report(element: Element, reason: string): void;
}

/** Finds the components of a file; those written in place inside others are listed too. */
export function expand(file: Element[], around: Surroundings): Definition[] {
  const { report } = around;
  const found: Definition[] = [];
  for (const element of file) {
    if (!definitions.has(element.tag)) {
      report(element, `<${element.tag}> cannot stand alone: a file holds components (${[...definitions].join(', ')})`);
      continue;
    }
    const name = element.attrs.name;
    if (!name) {
      report(element, `<${element.tag}> needs a name`);
      continue;
    }
    for (const root of unfold(element, around)) {
      for (const attribute in root.attrs)
        if (placing.has(attribute)) report(root, `"${attribute}" belongs to the place where ${name} stands`);
      collect(root, name, around, found);
    }
    const screen = element.attrs.screen;
    if (screen) {
      const body = {
        ...element,
        tag: 'use',
        attrs: { name: 'body', of: name, anchor: 'center', ...pick(element.attrs, ['grow']) },
      };
      const view = {
        ...element,
        tag: 'component',
        attrs: { name: screen, frame: 'panel' },
        children: [{ ...body, children: [] }],
      };
      for (const root of unfold(view, around)) collect(root, screen, around, found);
    }
  }
  return found;
}

/** Lists a component and those written in place inside it. */
function collect(root: Element, name: string, around: Surroundings, found: Definition[], inside?: string) {
  const ref = `${around.package}/${name}`;
  found.push({ ref, package: around.package, name, root, inside });
  const walk = (element: Element) => {
    for (const child of element.children) {
      if (!definitions.has(child.tag)) walk(child);
      else if (child.attrs.as || child.attrs.name)
        collect(child, child.attrs.as ?? `${name}_${child.attrs.name}`, around, found, ref);
      else around.report(child, `<${child.tag}> needs a name`);
    }
  };
  walk(root);
}

/** Writes an element out: none when its condition fails, several when it repeats. */
function unfold(element: Element, around: Surroundings): Element[] {
  const { report } = around;
  const known = elements[element.tag];
  if (!known) {
    report(element, `unknown element <${element.tag}>${meant(element.tag, Object.keys(elements))}`);
    return [];
  }
  const { if: condition, repeat, ...attrs } = element.attrs;
  if (condition === '' || condition === 'false') return [];
  if (repeat) return numbers(repeat).flatMap((n) => unfold(fill({ ...element, attrs }, { n: String(n) }), around));
  if (element.tag === 'part') return part(element, around);
  if (attrs.frame) return framed({ ...element, attrs }, around);
  for (const [name, value] of Object.entries(attrs)) {
    const wrong = element.tag === 'step' ? undefined : wrongValue(name, value);
    if (wrong) report(element, wrong);
    else if (!known.has(name) && element.tag !== 'use' && element.tag !== 'set')
      report(element, `<${element.tag}> has no attribute "${name}"${meant(name, known)}`);
  }
  const children = element.children.flatMap((child) => unfold(child, around));
  return [{ ...element, attrs, children: lines(element) ? shareRoom(children) : children }];
}

/** Whether the element puts its children one after another. */
function lines({ tag, attrs }: Element) {
  return tag === 'row' || tag === 'column' || ((definitions.has(tag) || tag === 'slot') && attrs.flow !== 'stack');
}

/** "5" counts from 1, "0-4" from 0 to 4. */
function numbers(range: string) {
  const [from, to] = range.includes('-') ? range.split('-').map(Number) : [1, Number(range)];
  return Array.from({ length: to! - from! + 1 || 0 }, (_, i) => from! + i);
}

/** A copy in which `{name}` is replaced in all texts and attributes. */
function fill(element: Element, values: Record<string, string>): Element {
  const put = (text: string) => text.replace(/\{(\w+)\}/g, (whole, name) => values[name] ?? whole);
  const attrs = Object.fromEntries(Object.entries(element.attrs).map(([key, value]) => [key, put(value)]));
  return { ...element, attrs, text: put(element.text), children: element.children.map((child) => fill(child, values)) };
}

/** The template with its parameters filled from the attributes of the element that asks for it. */
function filled(name: string, element: Element, around: Surroundings) {
  const template = around.template(name);
  if (!template) {
    around.report(element, `unknown template "${name}"${meant(name, around.templates())}`);
    return;
  }
  const values: Record<string, string> = {};
  for (const { tag, attrs } of template.children)
    if (tag === 'param' && attrs.name) values[attrs.name] = element.attrs[attrs.name] ?? attrs.default ?? '';
  const children = template.children.filter(({ tag }) => tag !== 'param');
  return { template: fill({ ...template, children }, values), values };
}

function part(element: Element, around: Surroundings) {
  const { of = '', ...attrs } = element.attrs;
  const found = filled(of, element, around);
  if (!found) return [];
  for (const name of Object.keys(attrs))
    if (!(name in found.values) && name !== 'if')
      around.report(element, `the template "${of}" has no "${name}"${meant(name, Object.keys(found.values))}`);
  return found.template.children.flatMap((child) => unfold(child, around));
}

const arranging = ['gap', 'pad', 'align', 'valign', 'flow', 'wrap', 'columns', 'bg'];

/** Puts the component's children into the slot of its frame. */
function framed(element: Element, around: Surroundings): Element[] {
  const { frame, ...attrs } = element.attrs;
  const found = filled(frame!, element, around);
  const bare = { ...element, attrs };
  if (!found) return unfold(bare, around);
  const { template, values } = found;
  const slot = search(template, 'slot');
  if (!slot) {
    around.report(element, `the template "${frame}" has no slot: it is a part, not a frame`);
    return unfold(bare, around);
  }
  Object.assign(slot.attrs, pick(attrs, arranging));
  slot.children = element.children.filter(({ tag }) => !remarks.has(tag));
  const own = Object.entries(attrs).filter(([name]) => !arranging.includes(name) && !(name in values));
  return unfold(
    {
      ...element,
      attrs: { ...template.attrs, ...Object.fromEntries(own) },
      children: [...element.children.filter(({ tag }) => remarks.has(tag)), ...template.children],
    },
    around,
  );
}

function search(element: Element, tag: string): Element | undefined {
  for (const child of element.children) {
    const found = child.tag === tag ? child : search(child, tag);
    if (found) return found;
  }
}

function pick(attrs: Record<string, string>, names: string[]) {
  return Object.fromEntries(names.flatMap((name) => (attrs[name] === undefined ? [] : [[name, attrs[name]]])));
}

/** Neighbours that are never shown on the same page take the same room. */
function shareRoom(children: Element[]): Element[] {
  const result: Element[] = [];
  let run: Element[] = [];
  let taken = new Set<string>();
  let controller = '';
  const close = () => {
    if (run.length > 1) {
      const grow = Math.max(...run.map(({ attrs }) => Number(attrs.grow ?? 0)));
      const attrs: Record<string, string> = { shared: 'true', ...(grow ? { grow: String(grow) } : {}) };
      result.push({ ...run[0]!, tag: 'stack', attrs, children: run, text: '' });
    } else result.push(...run);
    run = [];
    taken = new Set();
  };
  for (const child of children) {
    const [name = '', pages] = inFlow(child) ? (child.attrs.show ?? '').split(':') : [];
    const own = pages?.includes(' ') ? [] : (pages?.split(',') ?? []);
    if (!own.length || pages!.startsWith('!') || name !== controller || own.some((page) => taken.has(page))) close();
    if (own.length) {
      run.push(child);
      for (const page of own) taken.add(page);
      controller = name;
    } else result.push(child);
  }
  close();
  return result;
}

/** Whether the element takes part in the row or column that it stands in. */
export function inFlow({ tag, attrs }: Element) {
  if (remarks.has(tag) || roomless.has(tag)) return false;
  return !(attrs.x ?? attrs.y ?? attrs.right ?? attrs.bottom ?? attrs.inset);
}

/** Whether the element arranges children, or is a component written in place. */
export const holds = (element: Element) => containers.has(element.tag) || definitions.has(element.tag);
