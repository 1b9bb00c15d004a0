/*
 * Checks controllers together with what they steer: children whose look and place depend on the
 * page, and buttons linked to a page. `create` builds one view with a controller of three pages, a
 * box that takes the steer rules of the test, and two tabs for pages 0 and 1. The tests then write
 * a page or tap a tab and read the result at once, except where an animation needs the clock to
 * move.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import { type Button, createRoot, packages, root } from '..';
import type { SteerData } from '../data';
import { addPackage, finger } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

/**
 * Index 1 is also named "1"; "c10", at index 2, has no tab.
 */
const pages = ['none', '1', 'c10'];

function create(steer: Partial<SteerData>[] = [], start = 0) {
  // Fills in the controller, so that a test names only the property and its values, one for each
  // page; a rule can still name another controller, as its own fields are spread last.
  const full = steer.map((each) => ({ controller: 'c_state', ...each }) as SteerData);
  addPackage('P', {
    Tab: { kind: 'button' },
    View: {
      controllers: [{ name: 'c_state', pages, start }],
      children: [
        { name: 'box', x: 1, steer: full, follow: [{ x: 'right' }] },
        ...[0, 1].map((page) => ({
          name: `tab${page}`,
          x: page * 100,
          y: 200,
          use: { of: 'P/Tab' },
          link: { controller: 'c_state', page },
        })),
      ],
    },
  });
  const view = root.addChild(packages.create('P', 'View'));
  const tabs = [0, 1].map((page) => view.child<Button>(`tab${page}`)!);
  return { view, state: view.controller('state')!, box: view.child('box')!, tabs };
}

describe('a controller', () => {
  test('keeps its page for an unknown name, with one warning, and takes the nearest for an index outside', () => {
    const warn = vi.spyOn(log, 'warn').mockImplementation(() => {});
    const { state } = create();
    state.page = '1';
    state.page = 'gone';
    state.page = 'gone';
    // The index stays at 1 after both writes of "gone", and the second one does not warn again.
    expect([state.selectedIndex, state.hasPage('gone'), warn.mock.calls.length]).toEqual([1, false, 1]);
    state.selectedIndex = 9;
    expect([state.page, state.previousIndex]).toEqual(['c10', 1]);
    state.selectedIndex = -3;
    expect(state.page).toBe('none');
    warn.mockRestore();
  });

  test('tells a real change once, after children and buttons, before the write returns', () => {
    const { state, box, tabs } = create([{ property: 'show', values: [false, true, true] }]);
    const heard: unknown[] = [];
    // Reads box and tabs inside the handler, which shows that they have already changed when
    // "changed" is told.
    state.on('changed', () => heard.push([state.page, box.node.activeInHierarchy, tabs.map((tab) => tab.selected)]));
    state.selectedIndex = 1;
    state.selectedIndex = 1;
    expect(heard).toEqual([['1', true, [false, true]]]);
  });

  test('may be given another page by its own listeners and by what a page hides', () => {
    const { state, box } = create([{ property: 'show', values: [true, false, true] }]);
    const heard: string[] = [];
    // Reading `node` creates it, and only an existing node is told when `_updateShown` hides the
    // box. The check for page "1" keeps the handler from writing again when the box reappears.
    box.node.on('active', () => {
      if (state.page === '1') state.page = 'c10';
    });
    state.on('changed', () => heard.push(state.page));
    state.page = '1';
    // The handler moves on to "c10" while page "1" is still being applied, so listeners hear a
    // single change, with the final page.
    expect([heard, box._shown]).toEqual([['c10'], true]);
  });
});

describe('a page', () => {
  test('steers its children from the start, and leaves alone what it has no value for', () => {
    const { state, box } = create(
      [
        { property: 'alpha', values: [1, 0.5, null] },
        { property: 'size', values: [null, [20, 30], null] },
        { property: 'touchable', values: [true, false, true] },
      ],
      1,
    );
    expect([box.alpha, box.width, box.height, box.touchable]).toEqual([0.5, 20, 30, false]);
    box.alpha = 0.7;
    state.page = 'c10';
    // Page "c10" has null for alpha and size: the 0.7 written by hand and the width of 20 from
    // page "1" stay, while `touchable` has a value and changes.
    expect([box.alpha, box.width, box.touchable]).toEqual([0.7, 20, true]);
  });

  test('hides a child as long as one of its controllers does, whatever the child itself says', () => {
    const { state, box } = create([
      { property: 'show', values: [true, false, true] },
      { property: 'show', values: [true, false, false] },
    ]);
    state.selectedIndex = 1;
    state.selectedIndex = 2;
    // On the last page the first rule shows the box and the second still hides it; `visible` stays
    // true because it holds only the box's own flag.
    expect([box.visible, box._shown]).toEqual([true, false]);
    state.selectedIndex = 0;
    expect(box._shown).toBe(true);
  });

  test('places its children where the size of the parent has moved them', () => {
    const { view, state, box } = create([{ property: 'xy', values: [[1, 0], [5, 0], null] }]);
    // The view grows by 50, and `_follow` shifts the places stored for the pages as well as the
    // box: 5 becomes 55 for page 1, and 1 becomes 51 for page 0.
    view.width = 150;
    state.selectedIndex = 1;
    expect(box.x).toBe(55);
    state.selectedIndex = 0;
    expect(box.x).toBe(51);
  });

  test('may animate its changes', () => {
    const { state, box } = create([{ property: 'xy', values: [[0, 0], [100, 0], null], move: { seconds: 1 } }]);
    state.selectedIndex = 1;
    expect(box.x).toBe(0);
    time.advance(500);
    // A precision of -1 allows a difference of less than 5, so anything between 45 and 55 passes
    // for the halfway point.
    expect(box.x).toBeCloseTo(50, -1);
    time.advance(600);
    expect(box.x).toBe(100);
  });
});

test('a linked button selects its page before its handlers run, and is selected exactly while the page is', () => {
  const { state, tabs } = create();
  const heard: string[] = [];
  state.on('changed', () => heard.push(`page ${state.page}`));
  tabs[1].on('click', () => heard.push(`click on ${state.page}`));
  finger.tapOn(tabs[1]);
  finger.tapOn(tabs[1]);
  // The second tap finds page 1 already selected, so only the click is heard, and the tab stays
  // selected.
  expect(heard).toEqual(['page 1', 'click on 1', 'click on 1']);
  expect(tabs.map((tab) => tab.selected)).toEqual([false, true]);
  state.selectedIndex = 2;
  expect(tabs.map((tab) => tab.selected)).toEqual([false, false]);
});
