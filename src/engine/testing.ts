import './testing-setup';
import { existsSync, readFileSync } from 'node:fs';
import { DOMAdapter } from 'pixi.js';
import { forgetAssets } from './assets';
import type { AudioClip } from './audio';
import { type Done, type FileSource, useFiles } from './files';
import { host } from './host';
import { storage } from './storage';
import { seedRandom, type TimeSource, timer, useTime } from './time';
import { stopAllTweens } from './tween';

const frameMs = 1000 / 60;
/** Tolerance for rounding errors in sums of frame times. */
const rounding = 1e-6;
/** More timers than this at one moment are an endless loop. */
const mostAtOnce = 100_000;

let clocks = 0;

interface Waiting {
  at: number;
  period: number;
  fn: () => void;
}

/** The clock that a test turns by hand: timers, frames, tweens, clips and wall time together. */
export class HandClock implements TimeSource {
  private waiting: Waiting[] = [];
  private frame?: (seconds: number) => void;
  private passed = 0;
  private framesRun = 0;

  /** Each clock begins a day after the one before: what remembers ticks outlives a test. */
  private readonly began = 86_400_000 * clocks++;

  constructor(private startsAt: number) {}

  now() {
    return Math.round(this.startsAt + this.passed);
  }

  ticks() {
    return this.began + this.passed;
  }

  after(ms: number, repeat: boolean, fn: () => void) {
    const entry = { at: this.passed + Math.max(ms || 0, 0), period: repeat ? ms : 0, fn };
    this.waiting.push(entry);
    return () => {
      this.waiting = this.waiting.filter((other) => other !== entry);
    };
  }

  eachFrame(fn: (seconds: number) => void) {
    this.frame = fn;
    return () => {
      this.frame = undefined;
    };
  }

  /** Lets time pass: due timers and frames run in the order of their moments. */
  advance(ms: number) {
    const end = this.passed + ms;
    if (!Number.isFinite(end)) throw new Error(`The clock cannot be turned by ${ms} ms`);
    let [moment, atOnce] = [this.passed, 0];
    for (;;) {
      if (this.passed > moment) [moment, atOnce] = [this.passed, 0];
      else if (++atOnce > mostAtOnce) throw new Error(`Timers start each other for ever at ${moment} ms`);
      const due = this.waiting.reduce<Waiting | undefined>((a, b) => (a && a.at <= b.at ? a : b), undefined);
      const frameAt = (this.framesRun + 1) * frameMs;
      if (Math.min(due?.at ?? frameAt, frameAt) > end + rounding) break;
      if (due && due.at <= frameAt) this.runTimer(due);
      else {
        this.passed = Math.max(this.passed, frameAt);
        this.framesRun++;
        this.frame?.(frameMs / 1000);
      }
    }
    this.passed = Math.max(this.passed, end);
  }

  /** Lets time pass in steps until it is so; "what" says what a test waits for if that never comes. */
  until(what: string, isSo: () => unknown, { most = 60_000, step = 50 } = {}) {
    const end = this.passed + most;
    while (!isSo()) {
      if (this.passed >= end) throw new Error(`Not within ${most / 1000} s: ${what}`);
      this.advance(step);
    }
  }

  /** The device sleeps, or its clock is set: only wall time moves, and timers are late. */
  sleep(ms: number) {
    this.startsAt += ms;
  }

  /** Lets `count` frames pass. */
  frames(count = 1) {
    this.advance((this.framesRun + count) * frameMs - this.passed);
  }

  /** Restores the real clock, files and random numbers. */
  restore() {
    useTime();
    useFiles();
    seedRandom();
  }

  private runTimer(timer: Waiting) {
    this.passed = Math.max(this.passed, timer.at);
    this.waiting = this.waiting.filter((other) => other !== timer);
    if (timer.period) {
      timer.at += timer.period;
      this.waiting.push(timer);
    }
    timer.fn();
  }
}

/** A test's own files by address, texts or values for JSON. They come before the built bundles. */
export const testFiles = new Map<string, unknown>();

/** Files of a test: its own, else the built bundles. They arrive as soon as the clock is turned. */
const testSource: FileSource = {
  text: (url, done) => arrive(url, asText, done),
  bytes: (url, done) => arrive(url, (file) => new TextEncoder().encode(asText(file)).buffer, done),
  image: (url, done) => arrive(url, () => ({ width: 100, height: 100, close() {} }), done),
  audio: (url, done) => arrive(url, () => silentClip(url), done),
};

const asText = (file: unknown) => {
  if (file instanceof URL) return readFileSync(file, 'utf8');
  return typeof file === 'string' ? file : JSON.stringify(file);
};

function arrive<T>(url: string, read: (file: unknown) => T, done: Done<T>) {
  const built = new URL(`../../.cache/${url}`, import.meta.url);
  timer.once(0, () => {
    const file = testFiles.get(url) ?? (existsSync(built) ? built : undefined);
    if (file === undefined) done(new Error(`${url} could not be loaded: there is no such file`));
    else done(undefined, read(file));
  });
}

const silentClip = (url: string): AudioClip => ({
  url,
  start: () => ({ pause() {}, resume() {}, stop() {} }),
  free() {},
});

/**
 * For tests in Node, in `beforeEach`: a fake canvas that measures texts, a clock that only the test advances, seeded
 * random numbers, and an empty storage.
 */
export function headless(startsAt = new Date(2024, 5, 3, 12).getTime()) {
  DOMAdapter.set({ ...DOMAdapter.get(), createCanvas, getCanvasRenderingContext2D: () => TextContext as never });
  stopAllTweens();
  seedRandom(1);
  const time = new HandClock(startsAt);
  useTime(time);
  useFiles(testSource);
  forgetAssets();
  testFiles.clear();
  host.pretend();
  for (const key of storage.keys()) storage.remove(key);
  return time;
}

/** Measures like a plain font: 1 em for a Chinese character, half an em for others, 1 em high. */
class TextContext {
  font = '16px sans-serif';

  measureText(text: string) {
    const size = Number(/([\d.]+)px/.exec(this.font)?.[1] ?? 16);
    let width = 0;
    for (const letter of text) width += letter >= '\u2e80' ? size : size / 2;
    return {
      width,
      actualBoundingBoxLeft: 0,
      actualBoundingBoxRight: width,
      actualBoundingBoxAscent: size * 0.8,
      actualBoundingBoxDescent: size * 0.2,
      fontBoundingBoxAscent: size * 0.8,
      fontBoundingBoxDescent: size * 0.2,
    };
  }
}

function createCanvas(width = 0, height = 0) {
  const context = new Proxy(new TextContext(), {
    // Drawing calls do nothing: nobody sees this canvas.
    get: (target, name) => (name in target ? target[name as keyof TextContext] : () => {}),
  });
  return {
    width,
    height,
    style: {},
    getContext: () => context,
    addEventListener() {},
    removeEventListener() {},
  } as never;
}
