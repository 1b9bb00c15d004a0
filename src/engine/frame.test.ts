/*
 * Runs the engine's events, timers, frames, tweens, nodes and text measuring without a browser.
 * Before each test `headless` gives a clock that the test moves itself with `advance` or `frames`,
 * so callbacks come at known moments. Most tests let their callbacks push words into one array and
 * compare it whole, which checks order, repeats and absence together. Afterwards the clock and the
 * spies are put back, so nothing leaks into the next test.
 */
import { Container, Text } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  ActivityNode,
  clock,
  EventBus,
  ease,
  frame,
  random,
  stopAllTweens,
  stopTweens,
  TweenGroup,
  timer,
  tween,
} from '.';
import { type HandClock, headless } from './testing';

let time: HandClock;
beforeEach(() => {
  time = headless();
});
afterEach(() => {
  time.restore();
  vi.restoreAllMocks();
});

test('a listener counts once, keeps its place, and one that fails does not stop the others', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus();
  const heard: string[] = [];
  const first = () => heard.push('first');
  const late = () => heard.push('late');
  const last = () => heard.push('last');
  bus.on('hit', first);
  // The emission walks the list as it was at its start: `last` is still in it but no longer live,
  // so it is skipped, while `late` joins a new list and is first heard in the second emission.
  bus.once('hit', () => {
    heard.push('once');
    bus.off('hit', last);
    bus.on('hit', late);
    throw new Error('broken listener');
  });
  bus.on('hit', last);
  bus.on('hit', first);
  bus.emit('hit');
  expect(heard).toEqual(['first', 'once']);
  bus.emit('hit');
  expect(heard).toEqual(['first', 'once', 'first', 'late']);

  const owner = { seen: 0 };
  function see(this: typeof owner, by: number) {
    this.seen += by;
  }
  bus.on('see', see, owner);
  bus.on('see', see, owner);
  bus.emit('see', 2);
  bus.off('see', see, owner);
  bus.emit('see', 2);
  expect(owner.seen).toBe(2);
  expect(bus.hasEventListener('see')).toBe(false);
});

test('timers, frames and wall time go together and in order', () => {
  const steps: string[] = [];
  const started = clock.now();
  const off = frame.on('draw', () => steps.push('draw'));
  frame.on('clip', () => steps.push('clip'));
  timer.once(0, () => steps.push('now'));
  const beat = timer.every(20, () => steps.push(`beat ${clock.now() - started}`));
  expect(beat).not.toBe(0);
  expect(steps).toEqual([]);
  // The frame's steps come as clip, then draw, although `draw` was subscribed first.
  time.advance(20);
  expect(steps).toEqual(['now', 'clip', 'draw', 'beat 20']);
  timer.cancel(beat);
  // Cancelling twice, or cancelling 0, must do no harm; 0 is never the id of a timer, as checked
  // above.
  timer.cancel(beat);
  timer.cancel(0);
  off();
  time.frames(2);
  expect(steps.slice(4)).toEqual(['clip', 'clip']);
  expect(clock.date().getHours()).toBe(12);

  const numbers = [random(), random()];
  // A new headless clock starts the random numbers over, so the same two come again.
  time.restore();
  time = headless();
  expect([random(), random()]).toEqual(numbers);
});

test('a chain of tweens runs its steps in time and ends exactly on its values', () => {
  const bar = { value: 0.1, x: 5 };
  const steps: string[] = [];
  let frames = 0;
  tween(bar)
    .to(0.3, { value: 0.3 }, ease.backOut)
    .call(() => steps.push(`filled ${bar.value}`))
    .by(0.1, { x: -10 })
    .wait(0.1)
    .call(() => steps.push('done'))
    .start(() => frames++);
  time.advance(150);
  // Halfway, an even pace would give 0.2; more than 0.25 shows that the easing is applied.
  expect(bar.value).toBeGreaterThan(0.25);
  time.advance(150);
  expect(steps).toEqual(['filled 0.3']);
  time.advance(100);
  expect(bar.x).toBe(-5);
  time.advance(100);
  expect(steps).toEqual(['filled 0.3', 'done']);
  expect(frames).toBeGreaterThan(29);
});

test('a stopped tween never completes; those of the kit go on when the account changes', () => {
  const done = vi.fn();
  const [a, b, c] = [{ x: 0 }, { x: 0 }, { x: 0 }];
  for (const target of [a, b]) tween(target).to(1, { x: 60 }).call(done).start();
  new TweenGroup().tween(c).to(1, { x: 60 }).start();
  time.advance(500);
  stopTweens(a);
  time.advance(250);
  stopAllTweens();
  time.advance(1000);
  // `a` stops after 500 of 1000 ms at 30, `b` after 750 ms at 45; `c` belongs to a group, which
  // `stopAllTweens` leaves alone, and reaches 60.
  expect([a.x, b.x, c.x].map(Math.round)).toEqual([30, 45, 60]);
  expect(done).not.toHaveBeenCalled();
});

test('a node tells once when it really appears or disappears, ancestors first', () => {
  const stage = new ActivityNode(true);
  const names = ['screen', 'page', 'row'];
  const [screen, page, row] = names.map(() => new ActivityNode());
  const heard: string[] = [];
  [screen, page, row].forEach((node, i) => {
    node.on('active', () => heard.push(`${names[i]} ${node.activeInHierarchy ? 'on' : 'off'}`));
  });
  row.on('destroyed', () => heard.push('row gone'));
  row.parent = page;
  page.parent = screen;
  expect(heard).toEqual([]);
  screen.parent = stage;
  page.visible = false;
  // Page and row are already off, so only the screen tells of this.
  screen.visible = false;
  row.destroy();
  row.destroy();
  expect(heard).toEqual(['screen on', 'page on', 'row on', 'page off', 'row off', 'screen off', 'row gone']);
  expect(row.valid).toBe(false);
});

test('texts can be measured without a browser', () => {
  const text = new Text({ text: '铁匠 ab', style: { fontSize: 20 } });
  new Container().addChild(text);
  // The width fits 20 for each Chinese letter and 10 for each of the other three characters: 40 +
  // 30.
  expect([text.width, text.height]).toEqual([70, 20]);
});
