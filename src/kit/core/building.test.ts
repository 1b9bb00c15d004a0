/*
 * Builds components from small layouts written in place and checks what comes out: the fields and
 * logic of a view, the settings a layout makes on a nested component, missing parts, and packages
 * loaded through a fake bundle. Before each test the headless engine, the root, the package Common
 * and the class UI_Icon are set up again, and tests add packages of their own that refer to
 * Common. UI_Icon.Logic and the set of things already reported missing outlive a test, so one test
 * can affect a later one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import { Component, createRoot, packages, UIObjectFactory } from '..';
import { addPackage } from '../testing';
import type { Controller } from './controller';

class UI_Icon extends Component {
  static URL = 'ui://commonIcon';
  /**
   * Read from the class whenever an icon is built, so a test has to set it before it calls
   * packages.create.
   */
  static Logic?: new (
    view: UI_Icon,
  ) => object;
  /**
   * `declare` keeps these fields out of the running class. A real field would exist as undefined,
   * and onConstruct skips names that are already in the object.
   */
  declare c_style: Controller;
  declare c_style_to_big: () => void;
  declare c_style_is_big: boolean;
  declare c_style_is_1day: boolean;
  declare tfId: Component;
  declare component: { seen: unknown[] };
}

beforeEach(() => {
  headless();
  createRoot();
  addPackage('Common', {
    Label: { controllers: [{ name: 'c_size', pages: ['s', 'm'] }] },
    Icon: {
      controllers: [{ name: 'c_style', pages: ['small', 'big', '1day', ''] }],
      children: [{ name: 'tfId', use: { of: 'Common/Label' } }, { name: 'title' }],
    },
  });
  UIObjectFactory.setExtension(UI_Icon.URL, UI_Icon);
});

describe('a view', () => {
  test('has its parts as fields and what the layout sets in place before its logic is made', () => {
    UI_Icon.Logic = class {
      seen: unknown[];
      constructor(view: UI_Icon) {
        // Copied inside the constructor, so the test sees the state at that moment and not what is
        // set later.
        this.seen = [view.c_style.page, view.tfId.controller('size')?.page, view.width, view.x, view.tfId.visible];
      }
    };
    // Pages can be given by name or by index: 'big' selects by name, while 1 selects the second
    // page of c_size, which is 'm'.
    addPackage('Bag', {
      Row: {
        children: [
          {
            name: 'icon1',
            x: 7,
            w: 50,
            use: {
              of: 'Common/Icon',
              pages: { c_style: 'big' },
              set: { tfId: { hidden: true, pages: { c_size: 1 } } },
            },
          },
        ],
      },
    });
    const icon = packages.create('Bag', 'Row').child<UI_Icon>('icon1')!;
    expect(icon).toBeInstanceOf(UI_Icon);
    expect(icon.component.seen).toEqual(['big', 'm', 50, 7, false]);
  });

  test('keeps the settings of its place on all pages', () => {
    const values = ['usual', 'other'];
    // The text is steered by page: 'usual' on a, 'other' on b. The row sets 'own' on the same
    // child, and that has to win on both.
    addPackage('Bag', {
      Words: {
        controllers: [{ name: 'c_kind', pages: ['a', 'b'] }],
        children: [{ name: 'tf', kind: 'text', steer: [{ controller: 'c_kind', property: 'text', values }] }],
      },
      Row: { children: [{ name: 'words', use: { of: 'Bag/Words', set: { tf: { text: 'own' } } } }] },
    });
    const words = packages.create('Bag', 'Row').child<Component>('words')!;
    words.controller('c_kind')!.page = 'b';
    expect(words.child('tf')!.text).toBe('own');
  });

  test('selects and asks for named pages by accessors of its class', () => {
    // The static keeps the class from the first test, which would otherwise be made for this icon
    // too.
    UI_Icon.Logic = undefined;
    const icon = packages.create('Common', 'Icon') as UI_Icon;
    expect(icon.c_style_is_big).toBe(false);
    icon.c_style_to_big();
    expect([icon.c_style_is_big, icon.c_style_is_1day, icon.c_style.selectedIndex]).toEqual([true, false, 1]);
  });

  test('is a plain object of its kind, without fields, when its class is not registered', () => {
    // Component has no URL, so onConstruct returns before it hands out fields; the controller is
    // still found by name.
    const label = packages.create('Common', 'Label');
    expect(label.constructor).toBe(Component);
    expect('c_size' in label).toBe(false);
    expect(label.controller('c_size')).toBeDefined();
  });
});

test('something missing costs one log line and leaves a plain object', () => {
  const errors = vi.spyOn(log, 'error').mockImplementation(() => {});
  addPackage('Mail', {
    Row: {
      children: [
        { name: 'a', use: { of: 'Gone/Icon' } },
        { name: 'b', use: { of: 'Common/Nothing' }, w: 30, follow: [{ to: 'z', x: 'left' }] },
      ],
    },
  });
  // The second round asks for the same missing things again and must add no line. Child b keeps
  // its width of 30 although its component is missing.
  for (let i = 0; i < 2; i++) expect(packages.create('Mail', 'Row').child('b')?.width).toBe(30);
  // The set behind reportMissing is not emptied between tests, so these names must not have been
  // reported earlier.
  expect(errors.mock.calls.flat()).toEqual([
    'Package Gone, wanted for Gone/Icon, is not there',
    'Component Common/Nothing is not there',
    'Child z in Row, wanted by b, is not there',
  ]);
  expect(packages.image('ui://Common/none')).toBeUndefined();
  errors.mockRestore();
});

describe('a package', () => {
  // Answers from a timer, so callers can queue up before the first answer; a path without an
  // answer gives an error.
  const bundle = (answers: Record<string, unknown>) => ({
    name: 'fgui',
    paths: [],
    has: () => true,
    load: vi.fn((path: string, _kind: string, done: (error?: Error, asset?: unknown) => void) => {
      setTimeout(() => (path in answers ? done(undefined, answers[path]) : done(new Error(`no ${path}`))));
    }),
  });
  // Resolves with whatever the callback gets: undefined after success, the error after a failure.
  // It does not reject.
  const load = (name: string, from: ReturnType<typeof bundle>) =>
    new Promise((resolve) => packages.load(name, from as never, resolve));

  test('is loaded once for several callers, and at once when it is there', async () => {
    const data = { id: 'x', name: 'Fight', components: {}, images: {}, pages: [] };
    const from = bundle({ Fight: data });
    expect(await Promise.all([load('Fight', from), load('Fight', from)])).toEqual([undefined, undefined]);
    expect(from.load).toHaveBeenCalledTimes(1);
    const done = vi.fn();
    // Nothing is awaited before the expectation, so the callback has to run within this call.
    packages.load('Fight', from as never, done);
    expect(done).toHaveBeenCalledWith();
  });

  test('that fails to load tells its caller and can be tried again', async () => {
    const data = { id: 'x', name: 'Shop', components: {}, images: {}, pages: [] };
    // The failed try must leave no entry behind, or the second call would not ask its own bundle.
    expect(await load('Shop', bundle({}))).toEqual(new Error('no Shop'));
    expect(packages.get('Shop')).toBeUndefined();
    expect(await load('Shop', bundle({ Shop: data }))).toBeUndefined();
  });

  test('may be removed under objects that still need its parts', () => {
    packages.remove('Common');
    expect(packages.get('Common')).toBeUndefined();
    // findComponent looks in the library without asking whether a package is removed, so parts can
    // still be built from it.
    expect(packages.create('Common', 'Label').controller('size')).toBeDefined();
  });
});
