import { log } from './log';

/** Where time comes from: the device, or a test that turns the clock by hand. */
export interface TimeSource {
  /** Wall time in ms since 1970. */
  now(): number;
  /** Ms that have passed since some moment. */
  ticks(): number;
  /** Runs `fn` after `ms`, or every `ms`; the result ends that. */
  after(ms: number, repeat: boolean, fn: () => void): () => void;
  /** Runs `fn` for each frame with the seconds since the one before; the result ends that. */
  eachFrame(fn: (seconds: number) => void): () => void;
}

/** Screens of 120 frames a second draw every other one. */
const shortestFrame = 10;
/** Frame times are capped, in ms: after a pause animations go on where they stood. */
const longestFrame = 250;
/** Limit of `setTimeout`: 24 days. */
const longestWait = 2 ** 31 - 1;

const device: TimeSource = {
  now: () => Date.now(),
  ticks: () => performance.now(),
  after(ms, repeat, fn) {
    const wait = Math.min(ms, longestWait);
    const handle = repeat ? setInterval(fn, wait) : setTimeout(fn, wait);
    return () => clearTimeout(handle);
  },
  eachFrame(fn) {
    if (typeof requestAnimationFrame === 'undefined') return () => {};
    let last = performance.now();
    const run = (now: number) => {
      handle = requestAnimationFrame(run);
      const passed = now - last;
      if (passed < shortestFrame) return;
      last = now;
      fn(Math.min(passed, longestFrame) / 1000);
    };
    let handle = requestAnimationFrame(run);
    return () => cancelAnimationFrame(handle);
  },
};

let source = device;

/** Replaces the source of time; without one it is the device again. Pending timers are dropped. */
export function useTime(next: TimeSource = device) {
  for (const stop of timers.values()) stop();
  timers.clear();
  stopFrames?.();
  source = next;
  stopFrames &&= source.eachFrame(runFrame);
}

export const clock = {
  now: () => source.now(),
  /** Monotonic time in ms, for durations: the player may set the device's clock meanwhile. */
  ticks: () => source.ticks(),
  /** The device's local date of a time, by default of now. */
  date: (ms = source.now()) => new Date(ms),
};

const timers = new Map<number, () => void>();
let lastHandle = 0;

function startTimer(ms: number, repeat: boolean, fn: () => void) {
  const handle = ++lastHandle;
  const run = () => {
    if (!repeat) timers.delete(handle);
    fn();
  };
  timers.set(handle, source.after(ms, repeat, run));
  return handle;
}

/** Handles are never 0, so callers may store 0 for "none". */
export const timer = {
  /** Runs `fn` once, on a later turn also for 0 ms. */
  once: (ms: number, fn: () => void) => startTimer(ms, false, fn),
  /** Runs `fn` again and again; a period below a frame means once a frame. */
  every: (ms: number, fn: () => void) => startTimer(Math.max(ms, 16), true, fn),
  cancel(handle: number) {
    timers.get(handle)?.();
    timers.delete(handle);
  },
};

/** Ends after so many ms. */
export const rest = (ms: number) => new Promise<void>((resolve) => void timer.once(ms, resolve));

/** Fails when the answer does not come within so many ms. */
export const within = <Answer>(ms: number, answer: Promise<Answer>) =>
  Promise.race([answer, rest(ms).then(() => Promise.reject<never>('no answer'))]);

/** The phases of a frame, in order. */
const order = ['tween', 'clip', 'layout', 'draw'] as const;
type FramePhase = (typeof order)[number];

interface FrameStep {
  fn: (seconds: number) => void;
  live: boolean;
}

const steps: Record<FramePhase, readonly FrameStep[]> = { tween: [], clip: [], layout: [], draw: [] };
let stopFrames: (() => void) | undefined;

export const frame = {
  /** While it returns true, nothing is drawn: the last frame stays on the screen. */
  isHeld: undefined as (() => boolean) | undefined,
  /** The first frame after that: it must be complete, however long that takes. */
  isWhole: false,

  /** Runs `fn` in this phase of every frame until the result is called. */
  on(phase: FramePhase, fn: (seconds: number) => void) {
    const step = { fn, live: true };
    steps[phase] = [...steps[phase], step];
    stopFrames ??= source.eachFrame(runFrame);
    return () => {
      step.live = false;
      steps[phase] = steps[phase].filter((other) => other !== step);
    };
  },
};

function runFrame(seconds: number) {
  frame.isWhole = !!frame.isHeld && !frame.isHeld();
  if (frame.isWhole) frame.isHeld = undefined;
  for (const phase of order) {
    if (phase === 'draw' && frame.isHeld) continue;
    for (const step of steps[phase]) {
      if (!step.live) continue;
      try {
        step.fn(seconds);
      } catch (error) {
        log.error(`A step of the frame's phase "${phase}" failed:`, error);
      }
    }
  }
}

let randomState: number | undefined;

/** A random number from 0 to below 1; all random numbers of the client come from here. */
export function random() {
  if (randomState === undefined) return Math.random();
  randomState = (randomState + 0x6d2b79f5) | 0;
  let bits = Math.imul(randomState ^ (randomState >>> 15), 1 | randomState);
  bits = (bits + Math.imul(bits ^ (bits >>> 7), 61 | bits)) ^ bits;
  return ((bits ^ (bits >>> 14)) >>> 0) / 2 ** 32;
}

/** Makes `random` repeatable from this seed on; without one it is unpredictable again. */
export function seedRandom(seed?: number) {
  randomState = seed;
}
