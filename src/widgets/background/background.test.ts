/*
 * Shows backgrounds in a headless kit and checks which picture and skeletons they ask for. One
 * fake bundle claims to have every file; it delivers pictures at once and passes skeleton requests
 * to a function that a test can replace. Adding a view to `root` is what makes it read its key.
 */
import { Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../../config/testing';
import { type Bundle, bundles, log } from '../../engine';
import { headless } from '../../engine/testing';
import { packages, root, skeletonOf } from '../../kit';
import type { UI_ComPanelBg, UI_ComRemotBg } from '../../ui/views/Common';
import { useScreens } from '../testing';

let time: ReturnType<typeof headless>;
let asked: string[];

beforeEach(async () => {
  time = headless();
  asked = [];
  useTables({ NormalBg: { jiangHu: 'cliff-bridge' } });
  await useScreens();
  // Of a bundle that has every file, only the pictures come.
  bringBy((path) => void asked.push(path));
});
afterEach(() => {
  vi.restoreAllMocks();
  time.restore();
});

/**
 * Registers under the same name each time, so a later call replaces the bundle set up before the
 * test.
 */
function bringBy(loadSkeleton: (path: string, kind: string, done: (error?: Error, asset?: never) => void) => void) {
  const load: typeof loadSkeleton = (path, kind, done) =>
    kind === 'image' ? done(undefined, Texture.WHITE as never) : loadSkeleton(path, kind, done);
  bundles.register('localRemoteRes', { has: () => true, load } as unknown as Bundle);
}

function showBackground(key: string, page?: UI_ComRemotBg['c_default']['page']) {
  const view = packages.create('Common', 'ComRemotBg') as UI_ComRemotBg;
  if (page) view.c_default.page = page;
  if (key) view.bgKey.text = key;
  root.addChild(view);
  return view;
}

test('a key, or the page of a screen, brings its landscape', () => {
  for (const view of [showBackground('jiangHu'), showBackground('', 'jiangHu')]) {
    expect(view.ld.url).toMatch(/\/bg\/cliff-bridge\.jpg\?h=/);
    expect(view.bgKey.isDisposed).toBe(true);
  }
  // `cliff-bridge` has no layers of its own in Scenery, so the names are built from the picture's:
  // `_03`, `_02` and `_01`.
  expect(asked).toContain('spine/fightScene/cliff-bridge_03');
});

test('what a screen chooses stands, however early it does', () => {
  const view = packages.create('Common', 'ComPanelBg') as UI_ComPanelBg;
  view.bgKey.text = 'jiangHu';
  // Loading disposes the key's label, so when the view is shown afterwards it finds no key and
  // leaves the arena in place.
  view.component.loadRemot('arena');
  root.addChild(view);
  expect(view.ld.url).toContain('/bg/arena.jpg');
});

test('without a key nothing is loaded and the key may still come; an unknown one is reported', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  const view = showBackground('');
  expect([view.ld.url, view.bgKey.isDisposed]).toEqual(['', false]);

  // An unknown key uses up its label too, unlike an empty one, which leaves it to be filled later.
  expect(showBackground('atlantis').bgKey.isDisposed).toBe(true);
  expect(error).toHaveBeenCalledWith('缺少背景：', 'atlantis');
  expect(asked).toEqual([]);
});

test('a landscape that arrives after another was asked for stays away', () => {
  const arrivals: Record<string, () => void> = {};
  bringBy((path, _, done) => {
    arrivals[path] = () => done(undefined, { path, slots: [], clip: () => undefined } as never);
  });
  const view = showBackground('jiangHu');
  view.component.loadRemot('arena');
  // Only the cliff's skeletons arrive, after the arena has become the current name; Scenery
  // compares the names and puts nothing on stage.
  for (const path of Object.keys(arrivals).filter((path) => path.includes('cliff'))) arrivals[path]();
  expect(skeletonOf(view.comScenery.aniFar).data).toBeUndefined();
});
