/*
 * Checks how windows, the click lock, pop-ups and the tip layer behave on a root that is made anew
 * for each test. `Screen` notes the hooks it overrides in `heard`, so the tests can compare whole
 * sequences of calls. Touches come from `finger`, and timed locks run out through time.advance(),
 * which takes milliseconds.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { headless } from '../../engine/testing';
import { Component, createRoot, root, Window } from '..';
import { finger } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

/**
 * `slow` leaves out the base doShowAnimation(), which is what calls onShown(), so a slow screen
 * has no 'shown' in its list.
 */
class Screen extends Window {
  heard: string[] = [];
  constructor(readonly slow = false) {
    super();
    this.content = new Component();
  }
  protected override onInit() {
    this.heard.push('init');
  }
  protected override doShowAnimation() {
    this.heard.push('animation');
    if (!this.slow) super.doShowAnimation();
  }
  protected override onShown() {
    this.heard.push('shown');
  }
  protected override onHide() {
    // The child count proves the order: with a single screen it reads 0 only when the window has
    // already left.
    this.heard.push(`hide ${root.childCount}`);
  }
  protected override onDestroy() {
    this.heard.push('destroy');
  }
}

describe('a window', () => {
  test('runs its hooks within show(), and none when it is only raised', () => {
    const [a, b] = [new Screen(true), new Screen()];
    a.show();
    expect(a.heard).toEqual(['init', 'animation']);
    b.show();
    a.show();
    expect([a.heard.length, root.children]).toEqual([2, [b, a]]);
    b.hide();
    b.show();
    expect(b.heard).toEqual(['init', 'animation', 'shown', 'hide 1', 'animation', 'shown']);
  });

  // The last column holds what follows the one 'hide 0'. dispose() adds 'destroy' after it, since
  // onDestroy() is called once the base class has disposed of the window.
  test.each([
    ['hide()', (screen: Screen) => screen.hide(), []],
    ['being taken off', (screen: Screen) => root.removeChild(screen), []],
    ['another parent', (screen: Screen) => new Component().addChild(screen), []],
    ['dispose()', (screen: Screen) => screen.dispose(), ['destroy']],
  ])('hears onHide once, after it has left, for %s', (_way, leave, more) => {
    const screen = new Screen();
    screen.show();
    leave(screen);
    screen.hide();
    expect(screen.heard.slice(3)).toEqual(['hide 0', ...more]);
  });

  test('stands below the tips and fills the screen', () => {
    const tip = new Screen();
    // Set before show(), which reads it to find the place among the children.
    tip.isTip = true;
    tip.show();
    const [a, b] = [new Screen(), new Screen()];
    a.show();
    b.show();
    a.show();
    expect(root.children).toEqual([b, a, tip]);
    root.setSize(750, 1600);
    expect([a.height, a.content?.height]).toEqual([1600, 1600]);
  });
});

describe('the click lock', () => {
  test('is one state: lockClick, unlockClick and touchable', () => {
    root.lockClick();
    root.lockClick(1);
    time.advance(2000);
    expect(root.touchable).toBe(false);
    root.touchable = true;
    root.lockClick(1);
    time.advance(500);
    // This lock lasts until 2.5 s after the one before it began: at 1.5 s touches are still
    // refused, at 2.6 s they are back.
    root.lockClick(2);
    time.advance(1000);
    expect(root.touchable).toBe(false);
    time.advance(1100);
    expect(root.touchable).toBe(true);
  });

  test('refuses touches, but the root still hears what they lie on', () => {
    const box = root.addChild(new Component());
    box.setSize(100, 100);
    const clicked = vi.fn();
    box.on('click', clicked);
    const touched: unknown[] = [];
    root.on('touchBegin', (event) => touched.push(event.initiator));
    root.on('touchEnd', (event) => touched.push(event.initiator));
    root.lockClick();
    finger.tap(50, 50);
    expect([clicked.mock.calls.length, touched]).toEqual([0, [box, box]]);
    root.unlockClick();
    finger.down(50, 50);
    // Locked between down and up, the touch makes no click; root.press() still does.
    root.lockClick();
    finger.up(50, 50);
    expect(clicked).not.toHaveBeenCalled();
    root.press(box);
    expect(clicked).toHaveBeenCalledTimes(1);
  });
});

describe('a pop-up', () => {
  const box = (x: number, y: number) => {
    const object = root.addChild(new Component());
    object.setXY(x, y);
    object.setSize(100, 100);
    return object;
  };

  test('stands at its target, inside the root, and moves when it grows', () => {
    const tip = new Component();
    tip.setSize(300, 200);
    root.openPopup(tip, box(0, 100));
    // Centred under the target it would begin at 50 - 150 = -100, so it is held at the left edge;
    // y is 100 + 100.
    expect([tip.x, tip.y]).toEqual([0, 200]);
    root.openPopup(tip, box(300, 1200));
    // Here it stands above its target: x is 350 - 150 and y is 1200 - 200. With a height of 300 it
    // moves up to 900, so its lower edge stays at 1200.
    expect([tip.x, tip.y, root.children.at(-1) === tip]).toEqual([200, 1000, true]);
    tip.height = 300;
    expect(tip.y).toBe(900);
    root.closePopup(tip);
    expect([tip.parent, tip.isDisposed]).toEqual([null, false]);
  });

  test('closes on a press outside before that press does its own work', () => {
    const tip = new Component();
    tip.setSize(300, 200);
    tip.opaque = true;
    const [a, b] = [box(0, 0), box(600, 0)];
    for (const icon of [a, b]) icon.on('click', () => root.openPopup(tip, icon));
    finger.tapOn(a);
    finger.tapOn(tip);
    expect(tip.onStage).toBe(true);
    // Runs within the press on b, when the tip must be gone already; the click then opens it
    // again, held inside the right edge at 750 - 300 = 450.
    b.on('touchBegin', () => expect(tip.onStage).toBe(false));
    finger.tapOn(b);
    expect([tip.onStage, tip.x]).toEqual([true, 450]);
    finger.tap(10, 1000);
    expect(tip.onStage).toBe(false);
  });

  test('leaves with the screen that its target stands on', () => {
    const [screen, tip] = [box(0, 0), new Component()];
    root.openPopup(tip, screen.addChild(new Component()));
    // Removing an unrelated box leaves the tip; removing the parent of its target takes it off
    // without disposing it.
    box(0, 0).removeFromParent();
    expect(tip.onStage).toBe(true);
    screen.removeFromParent();
    expect([tip.onStage, tip.isDisposed]).toEqual([false, false]);
  });
});

test('tips float above windows and are none of the children of the root', () => {
  const toast = root.tipLayer.addChild(new Component());
  new Screen().show();
  expect([toast.onStage, toast.node.activeInHierarchy, root.childCount]).toEqual([true, true, 1]);
});
