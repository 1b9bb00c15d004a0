/*
 * Plays the transitions of a small component against a headless clock and checks what its child
 * shows at given times. create() registers a package whose `Box` has a controller, a child `tip`
 * at y 100 and a transition `t0`, and returns the parts the tests look at. time.advance() takes
 * milliseconds, while steps count in seconds. A transition moves on only while the view is on the
 * root.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { headless } from '../../engine/testing';
import { createRoot, packages, root } from '..';
import type { TransitionData } from '../data';
import { addPackage } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

function create(data: Partial<TransitionData>) {
  addPackage('T', {
    Box: {
      controllers: [{ name: 'c_x', pages: ['a', 'b'] }],
      children: [{ name: 'tip', y: 100, follow: [{ y: 'bottom' }] }],
      transitions: [{ name: 't0', steps: [], ...data }],
    },
  });
  const view = packages.create('T', 'Box');
  return { view, tip: view.child('tip')!, t0: view.transition('t0')! };
}

test('steps run in time, and the end comes once, never within the call', () => {
  const { view, tip, t0 } = create({
    steps: [
      { at: 0.2, property: 'page', to: 'c_x:b' },
      { target: 'tip', at: 0.2, seconds: 0.4, property: 'alpha', from: 0, to: 1 },
      { target: 'tip', at: 0, seconds: 0.4, property: 'move', from: [0, 0], to: [0, -40] },
    ],
  });
  root.addChild(view);
  const done = vi.fn();
  t0.play(done);
  // The alpha is 0 already, though its step begins at 0.2 s: play() writes start values at once.
  expect([tip.alpha, t0.playing]).toEqual([0, true]);
  time.advance(200);
  const shownAt = () => tip.toGlobal({ x: 0, y: 0 }).y;
  expect(shownAt()).toBeCloseTo(80, 0);
  time.advance(200);
  expect(view.controller('x')!.page).toBe('b');
  // `move` shifts what is shown and leaves `y` alone: 100 - 40 = 60 on the stage, while tip.y
  // stays 100.
  expect([shownAt(), tip.y]).toEqual([60, 100]);
  expect(tip.alpha).toBeCloseTo(0.5, 1);
  expect(done).not.toHaveBeenCalled();
  time.advance(300);
  expect([tip.alpha, t0.playing, done.mock.calls.length]).toEqual([1, false, 1]);
  t0.play();
  expect(shownAt()).toBe(100);
});

test('an empty one ends on a later frame', () => {
  const { view, t0 } = create({});
  root.addChild(view);
  const done = vi.fn();
  t0.play(done);
  expect(done).not.toHaveBeenCalled();
  time.frames(1);
  expect(done).toHaveBeenCalledTimes(1);
});

test('it repeats, without end for -1, stands still off the stage and ends silently', () => {
  const { view, tip, t0 } = create({
    steps: [{ target: 'tip', at: 0, seconds: 1, property: 'rotation', from: 0, to: 90 }],
  });
  root.addChild(view);
  const done = vi.fn();
  t0.play(done, 2);
  time.advance(1500);
  // 1.5 s is half way through the second run; precision -1 allows a difference of 5.
  expect(tip.rotation).toBeCloseTo(45, -1);
  time.advance(600);
  expect(done).toHaveBeenCalledTimes(1);
  t0.play(done, -1);
  // Ends half way through a run, so the 100 ms added later raise the rotation and do not wrap it.
  time.advance(60_500);
  const { rotation } = tip;
  view.removeFromParent();
  time.advance(300);
  expect([tip.rotation, t0.playing]).toEqual([rotation, true]);
  root.addChild(view);
  time.advance(100);
  expect(tip.rotation).toBeGreaterThan(rotation);
  t0.stop();
  view.dispose();
  time.advance(5000);
  expect(done).toHaveBeenCalledTimes(1);
});

test('an automatic one starts each time its component comes on stage', () => {
  const { view, tip, t0 } = create({
    auto: true,
    steps: [{ target: 'tip', at: 0, seconds: 0.1, property: 'alpha', from: 0, to: 1 }],
  });
  expect(t0.playing).toBe(false);
  for (let i = 0; i < 2; i++) {
    root.addChild(view);
    expect([t0.playing, tip.alpha]).toEqual([true, 0]);
    time.advance(200);
    expect(t0.playing).toBe(false);
    view.removeFromParent();
  }
});

test('places go along when the parent has grown', () => {
  const { view, tip, t0 } = create({
    steps: [{ target: 'tip', at: 0, seconds: 0.1, property: 'xy', from: [0, 100], to: [0, 50] }],
  });
  root.addChild(view);
  t0.play();
  // The step's end of 50 shifts by 100 with the parent's bottom edge, which gives 150. play()
  // comes first because it builds the steps, and only a built step takes shifts.
  view.height = 200;
  time.advance(200);
  expect(tip.y).toBe(150);
});
