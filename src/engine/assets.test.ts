/*
 * Checks the loading of bundles and single files against files held in memory and a clock moved by
 * hand. `beforeEach` fills those files and wraps the text reader, so that `requests` lists the
 * texts asked for. `together` starts loads, moves the clock and hands back the answers that the
 * tests compare.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type Bundle, bundles, loadAddress, loadRemote } from '.';
import { files, useFiles } from './files';
import { type HandClock, headless, testFiles } from './testing';

let time: HandClock;
let requests: string[] = [];

beforeEach(() => {
  time = headless();
  requests = [];
  testFiles.set('bundles/test/index.json', {
    'bg/x': { image: 'bg/x.1.webp', json: 'bg/x.2.json' },
    broken: { json: 'broken.json' },
  });
  testFiles.set('bundles/test/bg/x.1.webp', '');
  testFiles.set('bundles/test/bg/x.2.json', { rows: [1] });
  testFiles.set('bundles/test/broken.json', '{');
  // Held apart before the swap, so that the wrapper passes on to the earlier reader and not to
  // itself.
  const { text } = files;
  useFiles({
    ...files,
    text(url, done) {
      requests.push(url);
      text(url, done);
    },
  });
});
afterEach(() => time.restore());

/** Starts all loads in the same moment and gives their answers. */
function together<T>(...loads: ((done: (error?: Error, asset?: T) => void) => void)[]) {
  // In order of arrival, which need not be the order of the loads; a failure stands here as its
  // message.
  const answers: (T | string | undefined)[] = [];
  for (const load of loads) load((error, asset) => answers.push(error?.message ?? asset));
  // Even a cached asset must answer through a timer, not within the call.
  expect(answers).toEqual([]);
  time.advance(10);
  return answers;
}

const load = (kind: 'json' | 'image', path = 'bg/x') => {
  return (done: (error?: Error, asset?: unknown) => void) => loadAddress(`bundle://test/${path}.jpg?h=38`, kind, done);
};

test('equal loads are joined, and values from JSON belong to their caller', () => {
  const [a, b] = together(load('json'), load('json'));
  expect(a).toEqual({ rows: [1] });
  expect(b).toEqual(a);
  expect(b).not.toBe(a);
  // Only the text is shared: two loads make one request per file, then each parses its own value.
  expect(requests).toEqual(['bundles/test/index.json', 'bundles/test/bg/x.2.json']);
});

test('every load answers, failure included', () => {
  const [missing, broken, noBundle, noFile] = together(
    load('json', 'nowhere'),
    load('json', 'broken'),
    (done) => bundles.load('none', done),
    (done) =>
      loadRemote(
        [
          { url: 'bundles/test/bg/x.2.json', ext: '.json' },
          { url: 'gone.atlas', ext: '.txt' },
        ],
        done,
      ),
  ).sort();
  // The sort sets this order, not the loads. `loadRemote` answers once, with the error, though its
  // first file exists.
  expect([missing, broken, noBundle, noFile].join('\n')).toMatch(
    /JSON.*\nThe bundle "test" has no json "nowhere"\.\nbundles\/none\/index\.json could not.*\ngone\.atlas could not/,
  );
  const [parts] = together((done) =>
    loadRemote(
      [
        { url: 'bundles/test/bg/x.2.json', ext: '.txt' },
        { url: 'bundles/test/bg/x.2.json', ext: '.json' },
      ],
      done,
    ),
  );
  expect(parts).toEqual(['{"rows":[1]}', { rows: [1] }]);
});

test('a bundle is found under its name once it is registered', () => {
  expect(bundles.get('test')).toBeUndefined();
  const [bundle] = together((done) => bundles.load('test', done)) as [Bundle];
  bundles.register('test', bundle);
  expect(bundles.get('test')).toBe(bundle);
  // A skeleton needs atlas, JSON and image, and "bg/x" has no atlas; "bg" is only part of a path.
  expect([bundle.has('bg/x', 'image'), bundle.has('bg/x', 'skeleton'), bundle.has('bg', 'image')]).toEqual([
    true,
    false,
    false,
  ]);
  expect(together((done) => bundles.load('test', done))).toEqual([bundle]);
});
