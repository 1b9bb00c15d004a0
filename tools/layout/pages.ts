import type { ChildData, ControllerData, SteerData, SteeredProperty } from '../../src/kit/data.ts';
import type { References } from './face.ts';
import { isText } from './flex.ts';
import { meant } from './schema.ts';
import { number, point, tidy, words } from './values.ts';
import type { Element } from './xml.ts';

type Change = [property: SteeredProperty, usual: unknown, value: unknown];

/** What the pages of a component's controllers do to its children. */
export class Pages {
  constructor(
    private readonly controllers: ControllerData[],
    private readonly refer: References,
  ) {}

  /** Indexes of the pages that "list,full" or "!empty" names; pages without names are counted from 0. */
  find(name: string, text: string, at: Element): number[] {
    const controller = this.controllers.find((each) => each.name === name);
    if (!controller) {
      const names = this.controllers.map((each) => each.name);
      this.refer.report(at, `there is no controller "${name}"${meant(name, names)}`);
      return [];
    }
    const { pages } = controller;
    const found = words(text.replace('!', '')).map((page) => {
      const index = pages[0] === '' && Number(page) < pages.length ? Number(page) : pages.indexOf(page);
      if (index < 0) this.refer.report(at, `"${name}" has no page "${page}", but ${pages.join(', ')}`);
      return index;
    });
    return text.startsWith('!') ? pages.map((_, i) => i).filter((i) => !found.includes(i)) : found;
  }

  /** "c_state:list,full c_hint:yes": shown while all of these hold. */
  shown(element: Element): SteerData[] {
    const conditions = element.attrs.show?.match(/\S+/g) ?? [];
    return conditions.map((condition) => {
      const [controller = '', pages = ''] = condition.split(':');
      const on = this.find(controller, pages, element);
      return { controller, property: 'show', values: this.count(controller).map((i) => on.includes(i)) };
    });
  }

  /** The `when`s in an element; on all other pages a property has its usual value. */
  changed(element: Element, data: ChildData): SteerData[] {
    const found = new Map<SteeredProperty, SteerData>();
    for (const when of element.children.filter(({ tag }) => tag === 'when')) {
      const [controller = '', pages = ''] = (when.attrs.page ?? '').split(':');
      const on = this.find(controller, pages, when);
      const { seconds, ease } = when.attrs;
      for (const [property, usual, value] of this.changes(element, when, data)) {
        const steer = found.get(property) ?? { controller, property, values: this.count(controller).map(() => usual) };
        found.set(property, steer);
        if (steer.controller !== controller)
          this.refer.report(when, `"${steer.controller}" steers the ${property} already`);
        else for (const page of on) steer.values[page] = value;
        if (seconds) steer.move = tidy({ seconds: Number(seconds), ease });
      }
    }
    return [...found.values()];
  }

  private count(name: string) {
    return (this.controllers.find((each) => each.name === name)?.pages ?? []).map((_, i) => i);
  }

  private changes(element: Element, when: Element, { x, y, w, h }: ChildData): Change[] {
    const { refer } = this;
    const { attrs: own } = element;
    const { attrs: set } = when;
    const style = isText(element) ? refer.style(element) : undefined;
    const color = own.color ? refer.color(own.color, element) : (style?.color ?? '#ffffff');
    const picture = own.src ?? own.icon ?? own.url;
    const changes: Change[] = [];
    const change = (attributes: string, property: SteeredProperty, usual: unknown, value: () => unknown) => {
      if (words(attributes).some((name) => set[name] !== undefined)) changes.push([property, usual, value()]);
    };
    change('x y dx dy', 'xy', [x, y], () => [
      Number(set.x ?? x) + Number(set.dx ?? 0),
      Number(set.y ?? y) + Number(set.dy ?? 0),
    ]);
    change('width height', 'size', [w, h], () => [Number(set.width ?? w), Number(set.height ?? h)]);
    change('scale', 'scale', point(own.scale ?? '1'), () => point(set.scale!));
    change('rotation', 'rotation', number(own.rotation) ?? 0, () => Number(set.rotation));
    change('alpha', 'alpha', number(own.alpha) ?? 1, () => Number(set.alpha));
    change('grey', 'grey', own.grey === 'true', () => set.grey === 'true');
    change('touch', 'touchable', own.touch !== 'false', () => set.touch !== 'false');
    change('text', 'text', element.text || (own.title ?? ''), () => set.text!.replaceAll('\\n', '\n'));
    change('src icon', 'icon', picture ? refer.picture(picture, element) : '', () =>
      refer.picture((set.src ?? set.icon)!, when),
    );
    change('color', 'color', color, () => refer.color(set.color!, when));
    change('style', 'textStyle', style?.name, () => refer.style(when).name);
    change('size', 'fontSize', number(own.size) ?? style?.size, () => Number(set.size));
    return changes;
  }
}
