import { root, theme } from './core';
import type { KitObject } from './core/object';
import { packages } from './core/packages';
import type { ChildData, ComponentData } from './data';

type Child = Partial<ChildData> & { name: string };
type Parts = Partial<Omit<ComponentData, 'children'>> & { children?: Child[] };

const plain = { font: '', size: 24, color: '#ffffff' };

/**
 * Adds a package and completes its data: components are 100 × 100, and so are children without a size. The text
 * styles "body" and "input" are there.
 */
export function addPackage(name: string, components: Record<string, Parts>) {
  theme.text = { body: plain, input: plain, ...theme.text };
  const full = Object.entries(components).map(([part, { children = [], ...data }]): [string, ComponentData] => [
    part,
    {
      id: part,
      name: part,
      kind: 'component',
      width: 100,
      height: 100,
      ...data,
      children: children.map((child) => ({ kind: child.use ? 'use' : 'graph', x: 0, y: 0, w: 100, h: 100, ...child })),
    },
  ]);
  packages.add({ id: name.toLowerCase(), name, components: Object.fromEntries(full), images: {}, pages: [] });
}

/** A finger on the screen; places are in units of the root. */
export const finger = {
  down: (x: number, y: number) => root._touch.begin(x, y),
  move: (x: number, y: number) => root._touch.move(x, y),
  up: (x: number, y: number) => root._touch.end(x, y),
  tap(x: number, y: number) {
    finger.down(x, y);
    finger.up(x, y);
  },
  /** On the middle of the object, whatever may lie above it. */
  tapOn(object: KitObject) {
    const { x, y } = object._anchor;
    const middle = object.toGlobal({ x: object.width / 2 - x, y: object.height / 2 - y });
    finger.tap(middle.x, middle.y);
  },
};
