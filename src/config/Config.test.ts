/*
 * Feeds small hand-made tables to `Config` and checks what its look-ups give back. Each test
 * starts from `setData` with a fresh copy and from a clock that moves only by hand. The first
 * three tests read those tables by key, by column and directly; the last one swaps the bundle
 * loader for a fake and puts new tables in through `loadFromResource`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Bundle, bundles } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { Config } from './Config';

/**
 * The uneven rows are deliberate: two share the key 7, to show which one wins, and row 8 lacks its
 * last cell.
 */
const tables = {
  Item: [
    [7, '炭', '烧的'],
    [8, '铁'],
    [7, '又一筐炭'],
  ],
  Task: [
    [1, '打铁', 1],
    [2, '修炼', 2],
    [3, '淬火', 1],
  ],
  GuideAni: [['gear', 'Fx_gear']],
  Lang: { txtJi: '级', tipStage1040: ['慢着'] },
  Sound: { click: 'click.mp3' },
};

let time: HandClock;
beforeEach(() => {
  time = headless();
  // `setData` keeps objects such as `Lang` by reference, so without the copy a write in one test
  // could reach the next.
  Config.setData(structuredClone(tables));
});
afterEach(() => {
  time.restore();
  vi.restoreAllMocks();
});

test('rows become records that everybody shares; objects stay as they are', () => {
  const coal = Config.getItem(7)!;
  expect([coal.name, coal.desc, Config.getItem(8)?.desc]).toEqual(['炭', '烧的', undefined]);
  // A short row still gets every column as a member, with undefined for the missing cell.
  expect(Object.keys(Config.getItem(8)!)).toEqual(Config.keyMap.Item);
  // The rename shows in `Config.Data` because the first read of a table stores its records;
  // building them anew at each read would lose it.
  coal.name = '好炭';
  expect(Config.Data.Item[0].name).toBe('好炭');
  expect([Config.Data.Lang.txtJi, Config.getLang('tipStage1040')]).toEqual(['级', ['慢着']]);
  // What the asset lacks is an empty table.
  expect([Config.Data.Mail, Config.getMail(1), Config.getShopItems_type(1)]).toEqual([[], null, []]);
});

test('a row is found by its key as number or text, the first one always', () => {
  const [coal] = Config.Data.Item;
  // "07" and " 7 " miss as text, then match once `Number` has turned them into 7.
  for (const key of [7, '7', '07', ' 7 ', 7]) expect(Config.getItem(key)).toBe(coal);
  // "constructor" would turn up in a plain object through its prototype; the index is a Map and
  // has no such entry.
  for (const key of [9, '', 'x', 'constructor']) expect(Config.getItem(key)).toBeNull();
  expect(Config.getGuideAni('gear')?.ani).toBe('Fx_gear');
});

test('the rows of a column value come as a list of the caller', () => {
  const first = Config.getTask_group(1);
  expect(first.map(({ id }) => id)).toEqual([1, 3]);
  // Shortens only the caller's copy; if the index handed out its own list, row 3 would be missing
  // from the next look-up.
  first.pop();
  expect(Config.getTask_group('1')).toEqual([Config.getTask(1), Config.getTask(3)]);
  expect(Config.getTask_group(5)).toEqual([]);
});

test('a failed load is tried again each second', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Counted down before it is tested: the first load sees 1 and fails, the second sees 0 and
  // succeeds.
  let failures = 2;
  const bundle = {
    load: (path: string, _kind: string, done: (error?: Error, asset?: object) => void) =>
      path === 'config/config' && --failures ? done(new Error('lost')) : done(undefined, { Item: [[1, '锤']] }),
  } as unknown as Bundle;
  vi.spyOn(bundles, 'load').mockImplementation((_, done) => done(undefined, bundle));
  const [loaded, failed] = [vi.fn(), vi.fn()];
  Config.loadFromResource(loaded, undefined, failed);
  // The retry waits 1000 ms: at 900 only the failure has been reported, at 1100 the second load
  // has run.
  time.advance(900);
  expect([loaded.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1]);
  time.advance(200);
  expect(loaded).toHaveBeenCalledOnce();
  expect(Config.getItem(1)?.name).toBe('锤');
});
