/*
 * Runs screens through `BasePanel`, `PanelManager` and the package loader on a root without a real
 * display, with simulated touches and a clock advanced by hand. The test screens write their life
 * cycle hooks into `life`, and the tests compare its order with the time that has passed. The
 * manager, the event buses, the storage and the binders are shared by the module, so setup and
 * teardown reset much of that state, and some tests clean up after themselves. The last group
 * replaces the loading functions with ones that keep their callback, so that a test decides when
 * and in which order loads end.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { offer } from '../app';
import { type Bundle, type Done, EventBus, host, hostEvents, storage } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { Component, createRoot, packages, root } from '../kit';
import { addPackage, finger } from '../kit/testing';
import { BasePanel } from './BasePanel';
import { openPanel } from './openPanel';
import { PanelEvents } from './PanelEvents';
import { PanelManager } from './PanelManager';
import { PanelNames } from './PanelNames';
import { refreshPanel } from './refreshPanel';
import { registerPanels } from './registerPanels';
import { binders, UIPackages, views } from './UIPackages';

let time: HandClock;
/** What the screens did, in order. */
let life: string[];

/** A full screen, a dialog and a tip; both others have a button. */
function addMain() {
  // `opaque` lets a screen hide what lies below it, which the drawing test depends on.
  const full = { width: 750, height: 1334, opaque: true };
  const btn = (x: number, y: number) => ({ name: 'btn', x, y, w: 100, h: 50, use: { of: 'Main/Button' } });
  addPackage('Main', {
    Button: { width: 100, height: 50, opaque: true },
    Scrolls: {
      width: 600,
      height: 200,
      scroll: { axis: 'y' },
      children: [{ name: 'far', x: 20, y: 900, w: 50, h: 50, use: { of: 'Main/Button' } }],
    },
    Dialog_body: { width: 600, height: 800, opaque: true, children: [btn(250, 700)] },
    PanelMain: {
      ...full,
      controllers: [{ name: 'c_platform', pages: ['other', 'ios', 'wx'] }],
      children: [btn(300, 1200)],
    },
    PanelLevel: {
      ...full,
      children: [{ name: 'body', x: 75, y: 267, w: 600, h: 800, use: { of: 'Main/Dialog_body' } }],
    },
    PanelTupo: {
      ...full,
      children: [{ name: 'body', x: 75, y: 300, w: 600, h: 200, use: { of: 'Main/Scrolls' } }],
    },
  });
}

/**
 * Its `onInit` needs a button in the layout, either directly in the screen or in its `body`.
 */
abstract class TestPanel extends BasePanel {
  clicks = 0;
  protected override onInit() {
    super.onInit();
    life.push(`${this.panelKey} init`);
    this.addStageClick(this.button, () => this.clicks++);
  }
  /**
   * A dialog's button lies in `body`; a screen without a `body` has it as its own child.
   */
  get button() {
    const { panel } = this;
    return (panel.child<Component>('body') ?? panel).child<Component>('btn')!;
  }
  protected override onShown() {
    super.onShown();
    life.push(`${this.panelKey} shown`);
  }
  protected override onOutAniDone() {
    life.push(`${this.panelKey} grown`);
  }
  /**
   * Records the top screen as seen from inside the hook. The hidden screen has already left the
   * order by then, so the name is that of the one below, or empty if there is none.
   */
  protected override onHide() {
    super.onHide();
    life.push(`${this.panelKey} hidden, top ${PanelManager.getTopPanelKey()}`);
  }
  protected override onDestroy() {
    super.onDestroy();
    life.push(`${this.panelKey} destroyed`);
  }
}
class PanelMain extends TestPanel {
  static override readonly PanelKey = PanelNames.PanelMain;
}
class PanelLevel extends TestPanel {
  static override readonly PanelKey = PanelNames.PanelLevel;
  override update() {
    life.push('redrawn');
  }
}
/**
 * Extends `BasePanel` directly because its layout has no `btn` for `TestPanel` to listen to.
 */
class PanelTupo extends BasePanel {
  static override readonly PanelKey = PanelNames.PanelTupo;
  override isTip = true;
}

beforeEach(() => {
  time = headless();
  life = [];
  createRoot();
  addMain();
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  // The manager's state is static and would carry show counts from one test into the next.
  PanelManager.forgetAccount();
  PanelManager._todayPanelInfoMap = undefined;
});
afterEach(() => {
  // Screens are disposed while the test clock is still in place; the real one comes back further
  // down.
  PanelManager.disposeAllPanel();
  for (const key of storage.keys()) storage.remove(key);
  host.pretend();
  time.restore();
  vi.restoreAllMocks();
});

describe('the life cycle of a screen', () => {
  test('a full screen is shown after 1 ms and takes touches after 300 ms', () => {
    // The host is chosen before the screen is made, and the layout's `c_platform` controller then
    // stands on the page of that name.
    host.pretend({ kind: 'ios' });
    const panel = PanelMain.show();
    expect(life).toEqual(['PanelMain init']);
    expect(panel).toBe(PanelMain.instance());
    time.advance(1);
    expect(life.slice(1)).toEqual(['PanelMain shown']);
    expect(panel.panel.controller('platform')!.page).toBe('ios');
    time.advance(99);
    finger.tapOn(panel.button);
    // After 100 ms the touch is still blocked, and the screen does not count as shown yet.
    expect([panel.clicks, panel.showed]).toEqual([0, false]);
    time.advance(200);
    finger.tapOn(panel.button);
    // `showTm` counts from `onShown`, not from `show`: 300 ms have passed in all, and the first
    // one went by before `onShown`, which leaves 299.
    expect([panel.clicks, panel.showed, panel.showTm]).toEqual([1, true, 299]);
  });

  test('a dialog grows after 33 ms, about its middle, and takes touches when it has grown', () => {
    const panel = PanelLevel.show();
    const body = panel.uiBody!;
    // Half of the body's 600 by 800 is (300, 400). With the body at (75, 267) this point lies at
    // (375, 667) on the stage, where it has to stay while the scale changes.
    const middle = () => body.toGlobal({ x: 300, y: 400 });
    const place = { x: 375, y: 667 };
    expect(body.scaleX).toBe(0);
    time.advance(33);
    expect(life).toEqual(['PanelLevel init', 'redrawn', 'PanelLevel shown']);
    time.advance(200);
    // The growth overshoots: the scale passes 1 before it settles at exactly 1, so a value above 1
    // is expected here.
    expect(body.scaleX).toBeGreaterThan(1);
    expect(middle().x).toBeCloseTo(place.x);
    finger.tapOn(panel.button);
    expect(panel.clicks).toBe(0);
    time.advance(120);
    expect(life.at(-1)).toBe('PanelLevel grown');
    // Position and scale must return to the exact layout values, since scaling about the middle
    // moves the body's corner meanwhile.
    expect([body.scaleX, body.x, body.y]).toEqual([1, 75, 267]);
    expect(middle()).toMatchObject(place);
    finger.tapOn(panel.button);
    expect(panel.clicks).toBe(1);
  });

  test('a screen that was shown too briefly does not count as shown, nor does it when it has only just come back', () => {
    const panel = PanelMain.show();
    time.advance(50);
    panel.hide();
    time.advance(30);
    PanelMain.show();
    time.advance(50);
    // 130 ms have passed since the first show but only 50 since the second, so the time before the
    // hide is not added. With 60 ms more the screen counts as shown.
    expect(panel.showed).toBe(false);
    time.advance(60);
    expect(panel.showed).toBe(true);
    panel.hide();
    time.advance(200);
    expect(panel.showed).toBe(false);
  });

  test('the open mode decides about the opening animation', () => {
    // With the mode 'false' the dialog is shown after 1 ms in place of 33, as a full screen is.
    PanelLevel.show('false');
    time.advance(1);
    expect(life).toEqual(['PanelLevel init', 'redrawn', 'PanelLevel shown']);
  });

  test('screens cover each other, hide, come back and are disposed', () => {
    const heard: string[] = [];
    const listener = { hear: (key: string) => heard.push(key) };
    PanelEvents.onAnyPanelOpen((key) => heard.push(`any ${key}`), listener);
    PanelEvents.onPanelOpen('PanelLevel', listener.hear, listener);
    // The last argument makes this listener fire once: it hears the first close and not the one
    // that `dispose` causes later.
    PanelEvents.onPanelClose('PanelLevel', listener.hear, listener, true);
    const below = PanelMain.show();
    time.advance(400);
    const above = PanelLevel.show();
    time.advance(400);
    // The listener for one key runs before the listener for any key, although it was added later.
    expect(heard).toEqual(['any PanelMain', 'PanelLevel', 'any PanelLevel']);
    expect([below.onTop, below.topIdx, above.onTop, above.topIdx]).toEqual([false, 1, true, 0]);
    finger.tapOn(below.button);
    expect(below.clicks).toBe(0);

    PanelLevel.hide();
    expect(life.at(-1)).toBe('PanelLevel hidden, top PanelMain');
    // A hidden screen gets the largest index, so it sorts behind those on stage.
    expect([above.onTop, above.topIdx, above.showed]).toEqual([false, Number.MAX_SAFE_INTEGER, false]);
    finger.tapOn(below.button);
    expect(below.clicks).toBe(1);

    life = [];
    expect(PanelLevel.show()).toBe(above);
    // Showing a screen that is already opening does not restart its animation or repeat its hooks,
    // but it does count as a show: one before the hide and two after it make 3.
    PanelLevel.show();
    time.advance(400);
    expect(life).toEqual(['redrawn', 'PanelLevel shown', 'PanelLevel grown']);
    expect(PanelManager.getPanelShowCount('PanelLevel')).toBe(3);

    PanelLevel.dispose();
    // The second `dispose` finds no screen and leaves the journal as it is.
    PanelLevel.dispose();
    expect(life.slice(3)).toEqual(['PanelLevel hidden, top PanelMain', 'PanelLevel destroyed']);
    expect([PanelLevel.instance(), above.panel.isDisposed]).toEqual([null, true]);
    // Two openings and one close. The entries 'any PanelLevel' do not match the filter.
    expect(heard.filter((key) => key === 'PanelLevel')).toHaveLength(3);
    // The teardown does not clear this bus, so the remaining listeners would hear the screens of
    // later tests.
    PanelEvents.eventTarget.clear();
  });

  test('closing a screen before or while it opens leaves nothing behind', () => {
    const panel = PanelLevel.show();
    time.advance(20);
    // Closed at 20 ms, before the 33 ms are over. The journal stays without 'redrawn' and 'shown'
    // however long the clock runs on.
    PanelLevel.hide();
    time.advance(1000);
    expect(life).toEqual(['PanelLevel init', 'PanelLevel hidden, top ']);
    PanelLevel.show();
    time.advance(200);
    // Closes the dialog half grown and reopens it at once. It has to start again from scale 0, and
    // the broken-off growth must not report 'grown' as well.
    PanelLevel.hide();
    PanelLevel.show();
    expect(panel.uiBody!.scaleX).toBe(0);
    time.advance(400);
    finger.tapOn(panel.button);
    expect(panel.clicks).toBe(1);
    expect(life.filter((line) => line.endsWith('grown'))).toHaveLength(1);
  });

  test('an older screen does not take the mask from one that is still opening', () => {
    const below = PanelMain.show();
    time.advance(200);
    PanelLevel.show('false');
    // At 350 ms the 300 ms of the older screen are over, but the newer one opened at 200 and
    // blocks touches until 500. The first tap is therefore lost and the second, at 500, counts.
    time.advance(150);
    const above = PanelLevel.instance()!;
    finger.tapOn(above.button);
    time.advance(150);
    finger.tapOn(above.button);
    expect([below.clicks, above.clicks]).toEqual([0, 1]);
  });

  test('nothing below a full screen is drawn, and what lies there is back when that goes or fades', () => {
    const [home, road] = [PanelMain.show(), PanelLevel.show()];
    const drawn = () => {
      // Whether a screen is drawn is brought up to date as time passes, so the clock moves before
      // the values are read.
      time.advance(20);
      return [home, road].map(({ display }) => display.renderable);
    };
    expect(drawn()).toEqual([true, true]);
    time.advance(200);
    expect(drawn()).toEqual([false, true]);
    // A screen that is not fully opaque lets the one below show through, so that has to be drawn
    // again.
    road.panel.alpha = 0.5;
    expect(drawn()).toEqual([true, true]);
    road.panel.alpha = 1;
    expect(drawn()).toEqual([false, true]);
    road.hide();
    expect(drawn()[0]).toBe(true);
  });

  test('an error in onInit takes the screen away again', () => {
    // Inherits the key of `PanelLevel`, so it uses that screen's layout.
    class PanelBroken extends PanelLevel {
      protected override onInit() {
        throw new Error('broken');
      }
    }
    const below = PanelMain.show();
    time.advance(400);
    // `onInit` runs within `show`, so its error reaches the caller. Neither the screen nor its
    // touch block may stay behind, or the button below would not react.
    expect(() => PanelBroken.show()).toThrow('broken');
    time.advance(400);
    finger.tapOn(below.button);
    expect([below.clicks, PanelBroken.instance()]).toEqual([1, null]);
  });

  test('an error in onShown does not leave the game covered', () => {
    class PanelBroken extends PanelLevel {
      /**
       * Unlike `onInit`, this hook runs later from a timer, so the caller of `show` does not get
       * the error. The growth still ends at scale 1 and touches are let through.
       */
      protected override onShown() {
        throw new Error('broken');
      }
    }
    const panel = PanelBroken.show();
    time.advance(400);
    expect(panel.uiBody!.scaleX).toBe(1);
    finger.tapOn(panel.button);
    expect(panel.clicks).toBe(1);
  });
});

test('a control has one handler of each kind, and only while its screen is on stage', () => {
  const panel = PanelMain.show();
  time.advance(400);
  const heard: string[] = [];
  panel.addStageClick(panel.button, () => heard.push('first'));
  // Replaces the first handler as well as the one that `TestPanel` added in `onInit`, which is why
  // `clicks` stays 0.
  panel.addStageClick(panel.button, () => heard.push('second'));
  root.press(panel.button);
  PanelMain.hide();
  root.press(panel.button);
  PanelMain.show();
  time.advance(1);
  root.press(panel.button);
  panel.removeStageClick(panel.button);
  root.press(panel.button);
  expect(heard).toEqual(['second', 'second']);
  expect(panel.clicks).toBe(0);
});

test('listeners on an event bus are active while the screen is on stage', () => {
  const bag = new EventBus<{ items: [count: number] }>();
  const counts: number[] = [];
  PanelMain.show().addStageEvent(bag, 'items', (count) => counts.push(count));
  bag.emit('items', 1);
  PanelMain.hide();
  // What is sent while the screen is hidden is lost; it is not delivered when the screen comes
  // back.
  bag.emit('items', 2);
  PanelMain.show();
  time.advance(1);
  bag.emit('items', 3);
  expect(counts).toEqual([1, 3]);
});

test('ticks of one interval share a timer, which runs while the screen is on stage', () => {
  const runs: string[] = [];
  const panel = new PanelMain();
  // The `false` keeps a tick from running as it is added. As the screen is not on stage yet, the
  // 3000 ms do not run it either.
  panel.tick('early', () => runs.push('early'), 1000, false);
  time.advance(3000);
  expect(runs).toEqual([]);
  PanelManager.showPanel(panel);
  panel.tick('a', () => runs.push('a'));
  expect(runs).toEqual(['early', 'a']);
  panel.tick('a', () => runs.push('A'), 1000, false);
  // A tick is identified by its name and interval together: 'A' took the place of the earlier 'a'
  // at 1000 ms, while 'fast' stands beside it at 400 ms. In 1001 ms that gives 'fast' at 400 and
  // 800, then 'early' and 'A' at 1000.
  panel.tick('a', () => runs.push('fast'), 400, false);
  runs.length = 0;
  time.advance(1001);
  expect(runs).toEqual(['fast', 'fast', 'early', 'A']);
  // Removes the name at both intervals, so `trigTick` runs 'early' alone, and after the hide
  // nothing more comes.
  panel.untick('a');
  panel.trigTick();
  PanelMain.hide();
  time.advance(5000);
  expect(runs.slice(4)).toEqual(['early']);
});

test('tips stay above other screens and do not count in their order', () => {
  const tip = PanelTupo.show();
  const main = PanelMain.show();
  const level = PanelLevel.show();
  expect(root.children).toEqual([main, level, tip]);
  expect([level.onTop, level.topIdx, main.topIdx]).toEqual([true, 0, 1]);
  // Moving to the top means the place just below the tips.
  main.setToTop();
  expect(root.children).toEqual([level, main, tip]);
  // A component that is not a screen raises `topIdx` to 1 but does not take `onTop` away from the
  // highest screen.
  root.addChild(new Component());
  expect([main.onTop, main.topIdx]).toEqual([true, 1]);
  main.setToBottom();
  expect(root.children[0]).toBe(main);
});

test('a callback for the return to the foreground is cancelled when the screen closes', () => {
  const back = vi.fn();
  const panel = PanelMain.show();
  panel.onGameResume(back);
  hostEvents.emit('resume');
  // The callback serves one return, so the second event does not call it. It has to be registered
  // again for the next.
  hostEvents.emit('resume');
  panel.onGameResume(back);
  PanelMain.hide();
  hostEvents.emit('resume');
  expect(back).toHaveBeenCalledTimes(1);
});

test('only a screen on stage is redrawn', () => {
  refreshPanel('PanelLevel');
  PanelLevel.show();
  // Redraws at once. The dialog's own redraw, due after 33 ms, does not occur as the clock stands
  // still, so the single entry comes from here.
  refreshPanel('PanelLevel');
  PanelLevel.hide();
  refreshPanel('PanelLevel');
  expect(life.filter((line) => line === 'redrawn')).toHaveLength(1);
});

test('shows are counted by day and server area, also after a broken record', () => {
  offer('data', { areaId: () => 7 });
  // An unreadable record is treated as an empty one and overwritten by the next show.
  storage.set('PanelManagerPanelInfoDay_7', '{broken');
  PanelMain.show();
  PanelMain.show();
  expect(PanelManager.getPanelShowCountToday('PanelMain')).toBe(2);
  expect(JSON.parse(storage.get('PanelManagerPanelInfoDay_7')!)).toMatchObject({ areaId: 7, count: { PanelMain: 2 } });
  offer('data', { areaId: () => 8 });
  expect(PanelManager.getPanelShowCountToday('PanelMain')).toBe(0);
  offer('data', { areaId: () => 7 });
  expect(PanelManager.getPanelShowCountToday('PanelMain')).toBe(2);
  // One day later the count starts anew, so the two shows of `PanelMain` are no longer in it.
  time.advance(86_400_000);
  PanelLevel.show();
  expect(PanelManager.todayPanelInfo.count).toEqual({ PanelLevel: 1 });
});

test('a control is found by its path', () => {
  const main = PanelMain.show();
  const level = PanelLevel.show();
  time.advance(400);
  // The function is called without its class, so it must not rely on `this`.
  const find = PanelManager.getPanelTargetInfo;
  // The position adds up along the path: 75 + 250 = 325 and 267 + 700 = 967.
  expect(find('PanelLevel-panel-body-btn')).toEqual({ target: level.button, px: 325, py: 967 });
  // A number is a child's name or index, and gives its centre in place of its corner.
  expect(find('PanelMain-panel-0')).toEqual({ target: main.button, px: 250, py: 1175 });
  main.panel.setXY(0, 40);
  expect(find('GRoot-1')).toEqual({ target: level, px: -375, py: 40 - 667 });
  // A name that is not found is passed over if a later one matches; as the last part it leaves
  // `target` undefined. An index out of range or a screen that was never made gives null.
  expect(find('PanelLevel-panel-gone-body')).toEqual({ target: level.uiBody, px: 75, py: 267 });
  expect(find('PanelLevel-panel-gone')!.target).toBeUndefined();
  expect([find('PanelLevel-panel-7'), find('PanelMail-panel')]).toEqual([null, null]);
  expect(PanelManager.getTargetPanel(level.button)).toBe(level);
  // The scroll position is taken into account.
  (PanelTupo.show().panel.child('body') as Component).scroll!.y = 700;
  time.advance(400);
  // The body's 300 plus the child's 900 minus the scrolled 700 make 500; across, 75 + 20 = 95.
  expect(find('PanelTupo-panel-body-far')).toMatchObject({ px: 95, py: 500 });
});

describe('packages', () => {
  const screen = (name: string) => ({
    id: name,
    name,
    kind: 'component' as const,
    width: 750,
    height: 1334,
    children: [],
  });
  const components = { PanelMail: screen('PanelMail'), PanelMailContent: screen('PanelMailContent') };
  const mail = { id: 'm', name: 'Mail', images: {}, pages: [], components };
  class PanelMail extends BasePanel {
    static override readonly PanelKey = PanelNames.PanelMail;
  }
  class PanelMailContent extends BasePanel {
    static override readonly PanelKey = PanelNames.PanelMailContent;
  }

  test('every key belongs to one package only', () => {
    // Comparing the lists in order also fails if a key is left out or stands in another place than
    // in `PanelNames`.
    expect(Object.values(UIPackages).flatMap(({ panels }) => panels)).toEqual(Object.keys(PanelNames));
  });

  test('a failed load is reported and retried by the next tap, and the last screen unloads its package', async () => {
    const told = vi.fn();
    const askPlayer = vi.fn();
    offer('login', { toast: told, askPlayer });
    const bindAll = vi.fn();
    // With the binder already there, just the layouts have to be loaded, and `answer` ends that
    // load.
    binders.Mail = { bindAll };
    let answer: (error?: Error, asset?: unknown) => void = () => {};
    const load = (_path: string, _kind: string, done: typeof answer) => (answer = done);
    PanelManager.fguiBundle = { load, has: () => false } as unknown as Bundle;
    registerPanels({ PanelMail, PanelMailContent });
    // `show` needs the package to be loaded and throws its name otherwise, while `openPanel` loads
    // it first.
    expect(() => PanelMail.show()).toThrow('Mail');
    openPanel('PanelMail');
    answer(new Error('no network'));
    await vi.waitFor(() => expect(told).toHaveBeenCalled());
    expect([told.mock.calls.length, bindAll.mock.calls.length, PanelMail.instance()]).toEqual([1, 0, null]);
    openPanel('PanelMail');
    // After the account is forgotten, the load that is still running fails without a message, so
    // the count of toasts stays at one.
    PanelManager.forgetAccount();
    answer(new Error('no network'));
    expect(told).toHaveBeenCalledOnce();

    openPanel('PanelMail');
    // The running page carries the release '0a1b' and the fetched one '2c3d'. When a load fails
    // and the two differ, the player is asked in place of being told of an error.
    vi.stubGlobal('document', { querySelector: () => ({ content: '0a1b' }) });
    vi.stubGlobal('location', { href: 'https://game/' });
    vi.stubGlobal('fetch', async () => new Response('<meta name="release" content="2c3d">'));
    answer(new Error('gone with an update'));
    await vi.waitFor(() => expect(askPlayer).toHaveBeenCalledOnce());
    vi.unstubAllGlobals();

    const then = vi.fn();
    openPanel('PanelMail', then);
    // Joins the load that is already running, so the view classes are bound once and one show is
    // counted.
    openPanel('PanelMail');
    answer(undefined, mail);
    expect(then).toHaveBeenCalledWith(PanelMail.instance());
    expect([bindAll.mock.calls.length, PanelManager.getPanelShowCount('PanelMail')]).toEqual([1, 1]);
    openPanel('PanelMailContent');
    PanelMail.dispose();
    // A hidden screen still keeps its package; the package goes when the last of its screens is
    // disposed.
    PanelMailContent.hide();
    expect(packages.get('Mail')).toBeTruthy();
    PanelMailContent.dispose();
    expect(packages.get('Mail')).toBeUndefined();
    openPanel('PanelMail');
    answer(undefined, mail);
    // Removing the package made `UIPackage` forget what it had bound, so the reloaded one is bound
    // a second time.
    expect([bindAll.mock.calls.length, !!PanelMail.instance()]).toEqual([2, true]);
  });

  test('layouts that came before their view classes are bound when those are there', async () => {
    const bindAll = vi.fn();
    binders.Mail = undefined;
    // The first request for the view classes fails and later ones succeed, while the layouts
    // arrive each time.
    views.Mail = vi.fn().mockRejectedValueOnce(new Error('no network')).mockResolvedValue({ bindAll });
    UIPackages.Mail.remove();
    const layouts = { ...mail };
    const bundle = { load: (_: string, __: string, done: Done<unknown>) => done(undefined, layouts), has: () => false };
    const load = () => new Promise((resolve) => UIPackages.Mail.loadFromBundle(bundle as unknown as Bundle, resolve));
    expect(await load()).toBeInstanceOf(Error);
    expect(await load()).toBeUndefined();
    // The third load finds the same package object already bound, so `bindAll` is not called
    // again.
    expect(await load()).toBeUndefined();
    expect(bindAll).toHaveBeenCalledOnce();
    views.Mail = undefined;
  });

  test('a screen opens when its pictures are loaded, with an indicator meanwhile', () => {
    let arrive = () => {};
    const bring = vi.spyOn(packages, 'bring').mockImplementation((_, done) => {
      arrive = done;
    });
    const endBusy = vi.fn();
    const showBusy = vi.fn(() => endBusy);
    offer('widgets', { showBusy });
    registerPanels({ PanelMain });
    addPackage('Common', {});
    const then = vi.fn();
    openPanel('PanelMain', then);
    // A double tap is blocked until the indicator covers the screen.
    expect(root.touchable).toBe(false);
    // The indicator appears after 100 ms of waiting, so a quick load does not make it flicker.
    time.advance(99);
    expect([showBusy.mock.calls.length, PanelMain.instance()]).toEqual([0, null]);
    time.advance(1);
    // The second request waits for the same pictures: both callbacks run, but one show is counted.
    openPanel('PanelMain', then);
    // Opened while the other screen was still loading, it stays on top when that one arrives.
    const later = PanelLevel.show();
    arrive();
    expect(later.onTop).toBe(true);
    expect([showBusy, endBusy, then].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 2]);
    expect([PanelManager.getPanelShowCount('PanelMain'), bring.mock.calls[0][0]]).toEqual([1, 'Main/PanelMain']);
  });

  test('a package stays while one of its screens is loading', () => {
    const arrivals: (() => void)[] = [];
    vi.spyOn(packages, 'bring').mockImplementation((_, done) => void arrivals.push(done));
    registerPanels({ PanelMail, PanelMailContent });
    packages.add(mail, []);
    PanelMail.show();
    openPanel('PanelMailContent');
    // No screen of the package exists at this moment. The one being loaded has to keep it, or its
    // layout would be gone when the pictures arrive.
    PanelMail.dispose();
    arrivals[0]();
    expect(PanelMailContent.instance()).toBeTruthy();
    PanelMailContent.dispose();
    expect(packages.get('Mail')).toBeUndefined();
  });

  // Each row wraps its order in a further array because `test.each` spreads a row into arguments.
  // The order of the requests decides, not that of the arrivals.
  test.each([[[0, 1]], [[1, 0]]])('of two screens that load, in the order %s, the last one is on top', (order) => {
    const arrivals: (() => void)[] = [];
    vi.spyOn(packages, 'bring').mockImplementation((_, done) => void arrivals.push(done));
    registerPanels({ PanelMain, PanelLevel });
    openPanel('PanelMain');
    openPanel('PanelLevel');
    for (const i of order) arrivals[i]();
    expect(PanelLevel.instance()?.onTop).toBe(true);
  });
});
