/*
 * Exercises SpineResLoad against a fake bundle, so that no real skeleton is loaded. The fake notes
 * each requested path in `asked` and keeps the callback in `answer`; a test then ends the load
 * itself, with an error or with `data`. Waiting and retries run on a clock moved by hand. A load
 * stays pending until the bundle is registered, and the last test swaps the file source instead.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { offer } from '../app';
import { App } from '../app/App';
import { type Bundle, bundles, type Done, host, type SkeletonData } from '../engine';
import { type FileSource, useFiles } from '../engine/files';
import { type HandClock, headless } from '../engine/testing';
import { SpineData } from './SpineData';
import { SpineResLoad } from './SpineResLoad';

let time: HandClock;
let asked: string[];
/**
 * Holds the callback of the latest request only: the next `load` overwrites it, and the earlier
 * request can no longer be answered.
 */
let answer: (...result: Parameters<Done<SkeletonData>>) => void;
const data = {} as SkeletonData;

/**
 * Called by the tests and not by `beforeEach`, as one of them needs a time in which the bundle
 * does not exist yet.
 */
const register = () => {
  const load = (path: string, _kind: string, done: Done<SkeletonData>) => {
    asked.push(path);
    answer = done;
  };
  bundles.register('localRemoteRes', { load } as unknown as Bundle);
};

beforeEach(() => {
  time = headless();
  asked = [];
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  SpineResLoad.releaseAll();
  useFiles();
  host.pretend();
  time.restore();
  vi.restoreAllMocks();
});

test('the catalogue knows its clips and events', () => {
  const { Fx_ui_moli, Fx_hanzhao, Fx_buff_zi } = SpineData.instance;
  expect(Object.keys(SpineData.instance)).toHaveLength(83);
  expect([Fx_ui_moli.ani_lv1.name, Fx_ui_moli.ani_lv1.evt_hit.name]).toEqual(['lv1', 'hit']);
  expect([Fx_ui_moli.pathJt, Fx_ui_moli.nameJt]).toEqual(['spine/effect_jt', 'Fx_ui_moli_jt']);
  expect([Fx_hanzhao.pathJt, Fx_buff_zi.pathJt]).toEqual(['spine/skillEffect', '']);
});

test('a load waits for its bundle, and catalogue names lead to the catalogue’s folder and language', () => {
  const seen = vi.fn();
  SpineResLoad.loadSpine(App.spineGuidePath, 'Fx_ui_zhandoushuzi', seen);
  time.advance(250);
  expect(asked).toEqual([]);
  register();
  time.advance(100);
  // The first request went out before a language was offered and took the `_jt` variant; with
  // English the same entry leads to the plain one.
  offer('data', { language: () => 'en' });
  SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_zhandoushuzi);
  SpineResLoad.loadSpineByFullPath(`${App.resRolePath}/role1`);
  const folder = 'spine/effect';
  expect(asked).toEqual([`${folder}_jt/Fx_ui_zhandoushuzi_jt`, `${folder}/Fx_ui_zhandoushuzi`, 'spine/role/role1']);
  // This answers role1, the last of the three requests, so `seen`, which waits for the first, must
  // stay uncalled.
  answer(undefined, data);
  expect(seen).not.toHaveBeenCalled();
});

test('a failed load answers with a placeholder that plays the listed clips', () => {
  register();
  const seen: SkeletonData[] = [];
  SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_xunfang, (skeleton) => seen.push(skeleton));
  answer(new Error('gone'));
  expect(seen[0].clip('start')?.events.map(({ name }) => name)).toEqual(['show']);
});

test('loadToStay retries until the skeleton is loaded', () => {
  register();
  const seen: SkeletonData[] = [];
  SpineResLoad.loadToStay(App.resRolePath, 'smith', (skeleton) => seen.push(skeleton));
  answer(new Error('no network'));
  time.advance(5000);
  answer(new Error('no network'));
  // Two failures but one call: the placeholder is handed over once, and further retries stay
  // silent until the skeleton arrives.
  expect(seen).toHaveLength(1);
  time.advance(10_000);
  answer(undefined, data);
  expect(seen.slice(1)).toEqual([data]);
});

test('a battle releases what it has recorded, except removed keys', () => {
  register();
  for (const name of ['a', 'b']) {
    SpineResLoad.loadSpine(App.resRolePath, name);
    answer(undefined, data);
    SpineResLoad.addRecordRes2(App.resRolePath, name);
    // Recording a key again adds nothing: the list checked below holds it once.
    SpineResLoad.addRecordRes2(App.resRolePath, name);
  }
  const kept = SpineResLoad.removeRecordRes2(App.resRolePath, 'b');
  expect(SpineResLoad.recordResList).toEqual([`${App.resRolePath}/a`]);
  SpineResLoad.releaseRecordRes();
  const log = vi.mocked(console.info);
  log.mockClear();
  SpineResLoad.releaseSpineByKey(`${App.resRolePath}/a`);
  SpineResLoad.releaseSpineByKey(kept);
  // The text means "does not exist": `a` went with the recorded keys, while `b` was taken off the
  // list and is still loaded.
  expect(log.mock.calls.map(([line]) => `${line}`.includes('不存在'))).toEqual([true, false]);
});

test('the three files are requested from the network once, and a failure switches the host', () => {
  host.pretend({ kind: 'wechat' });
  const failed = vi.spyOn(App, 'onLoadRemoteError').mockImplementation(() => {});
  const text = (url: string, done: Done<string>) => {
    asked.push(url);
    done(new Error(`${url} is gone`));
  };
  useFiles({ text } as FileSource);
  const seen = vi.fn();
  SpineResLoad.loadSpine('https://res.test/spine', 'x', seen);
  time.advance(10);
  expect(asked).toEqual(['https://res.test/spine/x.atlas?h=38', 'https://res.test/spine/x.json?h=38']);
  // Both text files fail, yet the caller is answered once.
  expect(seen).toHaveBeenCalledTimes(1);
  expect(failed.mock.calls[0][0]).toMatchObject({ name: 'spine load error' });
});
