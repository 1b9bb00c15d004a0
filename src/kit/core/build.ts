import type { ScrollPane } from '../content/scroll';
import type { ChildData, ChildKind, ComponentData, ComponentKind, ComponentRef, ScrollData, UseData } from '../data';
import { Component, type ViewClass } from './component';
import { Controller } from './controller';
import { Follower, type Frame } from './follow';
import { Group } from './group';
import { findByUrl, findComponent, reportMissing } from './library';
import { KitObject } from './object';
import { Steer } from './steer';
import { Transition } from './transition';

type Kind = Exclude<ChildKind, 'use'> | ComponentKind;

const kinds: { [kind in Kind]?: new () => KitObject } = { component: Component, group: Group };
const extensions = new Map<string, ViewClass>();
let createScroll: ((owner: Component, data: ScrollData) => ScrollPane) | undefined;

/** The class that the builder makes for a kind of layouts. */
export function registerKind(kind: Kind, made: new () => KitObject) {
  kinds[kind] = made;
}

export function registerScroll(create: NonNullable<typeof createScroll>) {
  createScroll = create;
}

export const UIObjectFactory = {
  /** From now on the component at this address is built as this class, wherever it stands. */
  setExtension(url: string, view: ViewClass) {
    extensions.set(url, view);
    const data = findByUrl(url);
    if (data) definePages(view.prototype, data);
  },
};

/** For each named page `c_x_to_page()` and `c_x_is_page`. */
function definePages(view: object, { controllers = [] }: ComponentData) {
  controllers.forEach(({ name, pages }, place) => {
    pages.forEach((page, index) => {
      if (!page) return;
      Object.defineProperty(view, `${name}_to_${page}`, {
        configurable: true,
        value(this: Component) {
          this._controllers[place].selectedIndex = index;
        },
      });
      Object.defineProperty(view, `${name}_is_${page}`, {
        configurable: true,
        get(this: Component) {
          return this._controllers[place].selectedIndex === index;
        },
      });
    });
  });
}

/**
 * Builds a component with all inside it, children first; `child` is what the layout says about the place where it
 * stands. Something that is missing costs one log line and leaves a plain object in its place.
 */
export function createComponent(ref: ComponentRef, child?: Partial<ChildData>): Component {
  const found = findComponent(ref);
  const made = found && (extensions.get(found.url) ?? kinds[found.data.kind]);
  if (found && !made) reportMissing(`Kind ${found.data.kind}, wanted for ${ref},`);
  const component = new (made ?? Component)() as Component;
  if (found) build(component, found.data, child?.use?.set);
  if (child) component.setup(child as ChildData);
  component.onConstruct();
  return component;
}

function createChild(child: ChildData): KitObject {
  if (child.use) return createComponent(child.use.of, child);
  const made = kinds[child.kind as Kind];
  if (!made) reportMissing(`Kind ${child.kind}, wanted for ${child.name},`);
  const object = new (made ?? KitObject)();
  object.setup(child);
  return object;
}

/**
 * The data of a child with the overrides (`set`) that its component was placed with: they hold before any logic is
 * constructed, and no page of a controller changes them.
 */
function withSettings(child: ChildData, { pages, ...own }: NonNullable<UseData['set']>[string]): ChildData {
  const steer = child.steer?.filter(({ property }) => !(property in own));
  return { ...child, ...own, steer, use: child.use && { ...child.use, pages: { ...child.use.pages, ...pages } } };
}

function build(component: Component, data: ComponentData, set: UseData['set'] = {}) {
  component._source = data;
  component._isBuilding = true;
  component.setSize(data.width, data.height);
  if (data.pivot) component.setPivot(...data.pivot);
  if (data.opaque) component.opaque = true;
  if (data.clip) component.clip = true;
  if (data.untouchable) component.touchable = false;
  if (data.scroll) component.scroll = createScroll?.(component, data.scroll);
  if (data.controllers) component._controllers = data.controllers.map((each) => new Controller(component, each));
  const children = data.children.map((child) => (set[child.name] ? withSettings(child, set[child.name]) : child));
  for (const child of children) component.addChild(createChild(child));
  children.forEach((child, index) => {
    relate(component, component.children[index], child, data);
  });
  for (const controller of component._controllers) controller._show(false);
  if (data.transitions) component._transitions = data.transitions.map((each) => new Transition(component, each));
  component._isBuilding = false;
  for (const child of component.children) if (child instanceof Group) child.memberChanged();
  component._built(data);
}

/** Resolves a child's references to its parent and siblings, once all of them exist. */
function relate(component: Component, object: KitObject, child: ChildData, data: ComponentData) {
  const { group, follow, steer, link, name } = child;
  const find = <T>(what: string, found: T | undefined) => {
    if (!found) reportMissing(`${what} in ${component._source?.name}, wanted by ${name || 'a child'},`);
    return found;
  };
  if (group) object.group = find(`Group ${group}`, component.child<Group>(group)) ?? null;
  for (const each of steer ?? []) {
    find(`Controller ${each.controller}`, component.controller(each.controller))?._steers.push(new Steer(object, each));
  }
  for (const rule of follow ?? []) {
    const target = rule.to ? find(`Child ${rule.to}`, component.child(rule.to)) : component;
    if (!target) continue;
    const isParent = target === component;
    const frame = isParent ? { ...data, x: 0, y: 0 } : frameIn(data.children[component.indexOf(target)]);
    const follower = new Follower(object, target, rule, frame);
    if (!isParent) target._followers ??= [];
    (isParent ? component._inner : target._followers!).push(follower);
  }
  const controller = link && find(`Controller ${link.controller}`, component.controller(link.controller));
  if (controller) {
    object._link = { controller, page: link.page };
    controller._buttons.push({ button: object, page: link.page });
  }
}

/** Where the layout has put a child. */
function frameIn({ x, y, w, h, pivot }: ChildData): Frame {
  const [px, py, isAnchor] = pivot ?? [0, 0];
  return { x: isAnchor ? x - px * w : x, y: isAnchor ? y - py * h : y, width: w, height: h };
}
