/*
 * Checks the logic attached to views, the list renderers and the object pool on a root without a
 * real display, with a clock that the tests advance by hand. The counter component writes what
 * happens to it into `life`, and the tests compare that journal with the expected order. Screens,
 * game listeners and the clock outlive a single test, so the teardown disposes or clears them
 * before the next one starts.
 */
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GameEvents } from '../app/GameEvents';
import { LongTools } from '../app/LongTools';
import { type HandClock, headless } from '../engine/testing';
import { Component, createRoot, type List, packages, root, UIObjectFactory } from '../kit';
import { addPackage } from '../kit/testing';
import { BaseComponent } from './BaseComponent';
import { BasePanel } from './BasePanel';
import { ListRender } from './ListRender';
import { ObjPool } from './ObjPool';
import { PanelEvents } from './PanelEvents';
import { PanelManager } from './PanelManager';
import { PanelNames } from './PanelNames';

let time: HandClock;
let life: string[];

class PanelMain extends BasePanel {
  static override readonly PanelKey = PanelNames.PanelMain;
}

/** Counts an item while it can be seen. */
class ComCounter extends BaseComponent {
  /**
   * Subscribes with the same function and the same listener object that `onHide` passes, so that a
   * view out of sight no longer counts.
   */
  protected override onShow() {
    life.push(`shown in ${this.panel?.panelKey}`);
    GameEvents.onItemChange(1, this.count, this);
  }
  protected override onHide() {
    life.push('hidden');
    GameEvents.offItemChange(1, this.count, this);
  }
  protected override onDestroyed() {
    life.push('destroyed');
  }
  private count() {
    life.push('counted');
  }
}

const itemChanges = () => GameEvents.emitItemChange(1, { pre: LongTools.fromInt(0), now: LongTools.fromInt(1) });

beforeEach(() => {
  time = headless();
  life = [];
  createRoot();
  addPackage('Main', { PanelMain: {} });
  vi.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  PanelManager.disposeAllPanel();
  GameEvents.eventTarget.clear();
  time.restore();
  vi.restoreAllMocks();
});

test('logic is told when its view becomes visible or hidden', () => {
  const panel = PanelMain.show();
  const page = panel.panel.addChild(new Component());
  const view = page.addChild(new Component());
  new ComCounter(view);
  // The logic starts 30 ms after its construction: 29 ms leave the journal empty, and one more
  // brings the first 'shown'.
  time.advance(29);
  expect(life).toEqual([]);
  time.advance(1);
  itemChanges();
  page.visible = false;
  itemChanges();
  // Hiding the view inside an invisible page reports nothing, nor does showing the page around a
  // hidden view. The next 'shown' comes when both are visible.
  view.visible = false;
  page.visible = true;
  view.visible = true;
  PanelMain.hide();
  PanelMain.show();
  expect(life.slice(0, 3)).toEqual(['shown in PanelMain', 'counted', 'hidden']);
  expect(life.slice(3)).toEqual(['shown in PanelMain', 'hidden', 'shown in PanelMain']);

  life = [];
  // Disposing a visible view reports 'hidden' before 'destroyed'. The item change that follows is
  // not counted, and disposing the screen adds no second report.
  view.dispose();
  itemChanges();
  PanelMain.dispose();
  expect(life).toEqual(['hidden', 'destroyed']);
});

test('a view that is hidden, moved or gone when its logic starts', () => {
  const view = new Component();
  new ComCounter(view);
  // The view is on no stage when the 30 ms are over, hence 'hidden' first. Directly under the root
  // it has no panel, and moving it into one reports nothing more.
  time.advance(30);
  root.addChild(view);
  PanelMain.show().panel.addChild(view);
  expect(life).toEqual(['hidden', 'shown in undefined']);
  // A view disposed before its logic starts gives 'destroyed' without a 'hidden', also after the
  // start time has passed.
  new ComCounter(new Component()).ui.dispose();
  time.advance(100);
  expect(life.slice(2)).toEqual(['destroyed']);
});

test('a thousand openings leave no listener, timer or object behind', async () => {
  setFlagsFromString('--expose_gc');
  // The flag set at run time puts `gc` into contexts created afterwards, so it is fetched from a
  // new one.
  const collect = runInNewContext('gc') as () => void;
  const waiting = () => (time as unknown as { waiting: object[] }).waiting.length;
  const refs: WeakRef<object>[] = [];
  const open = () => {
    const panel = PanelMain.show();
    const { ui } = new ComCounter(panel.panel.addChild(new Component()));
    panel.addStageClick(ui, () => panel.setToTop());
    panel.tick('clock', () => panel.trigTick, 50);
    // `refs` grows by two per opening, so the delays run 0, 2, 4 up to 398 ms and start over. The
    // screen is thus disposed before, during and after its opening and the start of the logic.
    time.advance(refs.length % 400);
    PanelMain.dispose();
    refs.push(new WeakRef(panel), new WeakRef(ui));
  };
  for (let i = 0; i < 1000; i++) open();
  time.advance(1000);
  expect(waiting()).toBe(0);
  expect(GameEvents.eventTarget.hasEventListener('itemChange_1')).toBe(false);
  expect(PanelEvents.eventTarget.hasEventListener('SHOW')).toBe(false);
  expect(root.children).toEqual([]);
  // A weak reference keeps its object alive until the end of the current task.
  await new Promise(setImmediate);
  collect();
  // The root may still refer to the latest screen.
  expect(refs.filter((ref) => ref.deref()).length).toBeLessThan(5);
});

test('lists are filled from an array and keep their first renderer', () => {
  const drawn: unknown[] = [];
  class UI_Icon extends Component {
    static URL = 'ui://commonIcon';
    override component = {
      setItem: (pair: unknown) => drawn.push(pair),
      // Were the second call below to replace the renderer, 'other' would appear in `drawn` in
      // place of 9.
      setItem_justID: () => drawn.push('other'),
    };
  }
  addPackage('Common', {
    Icon: {},
    Rows: { children: [{ name: 'list', kind: 'list', list: { item: 'Common/Icon', flow: 'column' } }] },
  });
  UIObjectFactory.setExtension(UI_Icon.URL, UI_Icon);
  const list = packages.create('Common', 'Rows').child<List>('list')!;
  ListRender.render_UI_ComItemIcon(list, [
    [7, 1],
    [8, 2],
  ]);
  ListRender.render_UI_ComItemIcon_new(list, [9]);
  expect(drawn).toEqual([[7, 1], [8, 2], 9]);
  expect(list.numItems).toBe(1);
});

test('a pool reuses the object that was returned last, reset', () => {
  const pool = new ObjPool<{ uses: number }>(
    () => ({ uses: 0 }),
    (object) => object.uses++,
  );
  const [a, b] = [pool.create(), pool.create()];
  pool.recover(a);
  pool.recover(b);
  // A new object has been reset once and a reused one twice. The third `create` finds the pool
  // empty and makes a new object.
  expect([pool.create(), pool.create(), pool.create()]).toEqual([{ uses: 2 }, { uses: 2 }, { uses: 1 }]);
  expect(a).not.toBe(b);
});
