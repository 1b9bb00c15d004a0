/*
 * Checks how playOnce reports the end of a clip and how pin finds a parent, on a clock that moves
 * only by hand. The playOnce tests collect the reports in `heard` and compare them after time has
 * been advanced.
 */
import { Texture } from 'pixi.js';
import { beforeEach, expect, test, vi } from 'vitest';
import { skeletonData } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { Component, createRoot, playOnce, root, skeletonOf } from '.';

let time: HandClock;
beforeEach(() => {
  time = headless();
  createRoot();
});

/**
 * The keys only give the clips a length: 0.5 s for bow, 2 s for idle. For bow, playOnce first
 * checks for a timeout after 500 + 1000 = 1500 ms.
 */
const figure = skeletonData(
  '',
  {
    bones: [{ name: 'root' }],
    animations: { bow: { drawOrder: [{ time: 0.5 }] }, idle: { drawOrder: [{ time: 2 }] } },
  },
  Texture.EMPTY,
);

test.each<[string, (holder: Component, cancel: () => void) => void, string[]]>([
  ['at the end of the clip', () => time.advance(600), ['end']],
  ['when another clip takes its place', (holder) => skeletonOf(holder).setClip(0, 'idle', true), ['skipped']],
  [
    'when the holder is hidden too long, and not again when it is back',
    (holder) => {
      holder.visible = false;
      // The check at 1500 ms finds that the clip moved in its first 100 ms and grants 1000 ms
      // more; the one at 2500 ms finds no progress and skips.
      time.advance(4000);
      holder.visible = true;
    },
    ['skipped'],
  ],
  ['when the holder is gone', (holder) => holder.dispose(), ['gone']],
  ['never once it is cancelled', (_, cancel) => cancel(), []],
])('a caller hears once: %s', (_, happen, expected) => {
  const holder = root.addChild(new Component());
  skeletonOf(holder).data = figure;
  const heard: string[] = [];
  const cancel = playOnce(holder, 'bow', (how) => heard.push(how));
  time.advance(100);
  happen(holder, cancel);
  time.advance(10_000);
  expect(heard).toEqual(expected);
});

test('on a slow device a clip is seen to its end', () => {
  const holder = root.addChild(new Component());
  const player = skeletonOf(holder);
  player.data = figure;
  const heard: string[] = [];
  playOnce(holder, 'bow', (how) => heard.push(how));
  // Set after playOnce, which sets the scale itself. The clip now takes 500 / 0.1 = 5000 ms; the
  // checks at 1500, 2500, 3500 and 4500 ms see it moving and wait on.
  player.timeScale = 0.1;
  time.advance(4900);
  expect(heard).toEqual([]);
  time.advance(200);
  expect(heard).toEqual(['end']);
});

test('a clip does not time out while the game is in the background', () => {
  const holder = root.addChild(new Component());
  skeletonOf(holder).data = figure;
  const heard: string[] = [];
  playOnce(holder, 'bow', (how) => heard.push(how));
  time.advance(100);
  // No frame moves it on.
  holder.visible = false;
  vi.stubGlobal('document', { hidden: true });
  time.advance(20_000);
  holder.visible = true;
  vi.unstubAllGlobals();
  expect(heard).toEqual([]);
  // 400 ms of the clip remain. Checks made while away leave `reached` at -1, which no clip time
  // equals, so the first check after the return cannot skip.
  time.advance(500);
  expect(heard).toEqual(['end']);
});

test('without a figure the caller goes on soon, but not within the call', () => {
  const holder = root.addChild(new Component());
  const heard: string[] = [];
  playOnce(holder, 'bow', (how) => heard.push(how));
  expect(heard).toEqual([]);
  time.advance(20);
  expect(heard).toEqual(['skipped']);
});

test("what is pinned without a parent stands among the holder's children, on its bone", () => {
  const holder = root.addChild(new Component());
  const player = skeletonOf(holder);
  player.data = skeletonData(
    '',
    { bones: [{ name: 'root' }, { name: 'word', parent: 'root', x: 30, y: 40 }] },
    Texture.EMPTY,
  );
  const label = new Component();
  player.pin('root/word', label);
  // The bone's y points up and the screen's down, so 40 becomes -40.
  expect([label.parent, label.x, label.y]).toEqual([holder, 30, -40]);
});
