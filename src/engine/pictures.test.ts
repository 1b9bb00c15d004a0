/*
 * Checks when pictures enter and leave memory, with a stubbed file loader and a clock moved by
 * hand. `load` brings a picture in, and `tidy` runs the eviction with `seen` as the screen. The
 * pictures live in module state, so each test has to end with none in memory.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { loadAddress, log, release, textureMemory, timer, want } from '.';
import { useFiles } from './files';
import { pictureAt, tidyPictures } from './pictures';
import { type HandClock, headless } from './testing';

const megabyte = 2 ** 20;
/**
 * At 4 bytes a pixel this is 16 megabytes, so six pictures fill the budget of 96 exactly.
 */
const pixels = { width: 2048, height: 2048, close() {} } as ImageBitmap;
let time: HandClock;
/** Files that were asked for, and those that are missing. */
let asked: string[];
let missing: string[];
/** What stands on the screen. */
let seen: string[];

beforeEach(() => {
  time = headless();
  asked = [];
  missing = [];
  seen = [];
  const none = () => {};
  useFiles({
    text: none,
    bytes: none,
    audio: none,
    image(url, done) {
      asked.push(url);
      // Answers only when the clock advances, as a real load would come after the call.
      timer.once(0, () => (missing.includes(url) ? done(new Error(url)) : done(undefined, pixels)));
    },
  });
});
afterEach(() => {
  // `true` destroys the source too, which takes it out of memory.
  for (const url of inMemory()) pictureAt(url).destroy(true);
  vi.restoreAllMocks();
  time.restore();
});

const inMemory = () => textureMemory().map(({ url }) => url);
const tidy = () => tidyPictures(({ url }) => seen.includes(url));

function load(url: string) {
  const done = vi.fn();
  loadAddress(url, 'image', done);
  time.advance(1);
  return done.mock.lastCall?.[1];
}

test('a picture leaves memory when nobody has seen it for a minute, and comes back as the same texture', () => {
  const texture = load('a');
  seen = ['a'];
  time.advance(90_000);
  tidy();
  seen = [];
  time.advance(59_000);
  tidy();
  expect(textureMemory()).toEqual([{ url: 'a', bytes: 16 * megabyte }]);
  time.advance(2000);
  tidy();
  expect(inMemory()).toEqual([]);
  // The width is read before the reload: the size outlives the pixels.
  expect([texture.width, load('a') === texture, inMemory()]).toEqual([2048, true, ['a']]);
});

test('above the budget the least recently seen leave first, and none that is on screen or was just loaded', () => {
  for (const name of 'abcdefgh') {
    load(name);
    time.advance(4000);
  }
  seen = ['a'];
  tidy();
  // Eight pictures take 128 megabytes; `b` and `c` leave, and at 96 the eviction stops.
  expect(inMemory()).toEqual([...'adefgh']);
  // Now within the budget, `g` still leaves, while `a` stays because it is on screen.
  for (const name of 'ag') release(pictureAt(name));
  tidy();
  expect(inMemory()).toEqual([...'adefh']);
});

test('a failed load is logged once, and retried while the picture is on screen', () => {
  const errors = vi.spyOn(log, 'error').mockImplementation(() => {});
  missing = ['a'];
  const look = () => {
    want(pictureAt('a'));
    time.advance(1);
  };
  look();
  // Falls within the pause of 3000 ms, so it asks for nothing.
  look();
  time.advance(3000);
  look();
  expect([asked, errors.mock.calls.length]).toEqual([['a', 'a'], 1]);
  missing = [];
  time.advance(3000);
  look();
  expect(inMemory()).toEqual(['a']);
});
