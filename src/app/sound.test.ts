/*
 * Follows what `SoundPlayer` sends to the audio source when tracks load late, fail, or are
 * overtaken by other wishes. Loads never finish by themselves: a false bundle keeps their
 * callbacks in `loads`, and `arrive` completes one when the test chooses. What reaches the source
 * is written to `heard` in order, together with clips that are given up. The player is a single
 * object for all tests, so its track and its loaded clips are cleared before each.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type AudioClip, audio, type Bundle, bundles, type Done } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { App } from './App';
import { offer } from './calls';
import { SoundPlayer } from './SoundPlayer';

let time: HandClock;
/** What the source was told, by the clips' addresses. */
let heard: string[];
/** Loads under way, by path. */
let loads: Map<string, Done<AudioClip>>;
/**
 * Read anew at every question, so a test can flip a switch while a load is under way.
 */
const on = { music: true, sound: true };

beforeEach(() => {
  time = headless();
  heard = [];
  loads = new Map();
  Object.assign(on, { music: true, sound: true });
  for (const level of ['info', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  // The replacement does not set the source's `clip`, so a track that comes too late is not taken
  // for the playing one and is freed.
  vi.spyOn(audio.music, 'play').mockImplementation((clip) => heard.push(`music ${clip.url}`));
  vi.spyOn(audio.music, 'stop').mockImplementation(() => heard.push('stop'));
  vi.spyOn(audio, 'playOneShot').mockImplementation((clip) => heard.push(`effect ${clip.url}`));
  offer('data', { musicOn: () => on.music, soundOn: () => on.sound, soundFile: (key) => `${key}.mp3` });
  const load = (path: string, _kind: string, done: Done<AudioClip>) => loads.set(path, done);
  // The name has to be that of the bundle in the addresses from `App.getSoundPath`; otherwise no
  // load would arrive here.
  bundles.register('localRemoteRes', { load } as unknown as Bundle);
  SoundPlayer._bg = undefined;
  SoundPlayer.inst.soundResMap.clear();
});
afterEach(() => {
  time.restore();
  vi.restoreAllMocks();
});

const arrive = (name: string) => {
  // The clock moves before the callback is fetched: the load of a new track goes through
  // `afterPictures` and need not have begun when `play` returns. 50 ms is well within the 500 that
  // an effect may take.
  time.advance(50);
  loads.get(`sound/${name}`)!(undefined, {
    url: name,
    free: () => heard.push(`${name} leaves`),
  } as unknown as AudioClip);
};

// The fight track is asked for second, which makes the background track outdated before either has
// loaded. It is freed on arrival but stays in `soundResMap`, so the later calls play it without a
// new load.
test('a track that loads late starts only if it is still the latest wish', () => {
  offer('data', { soundFile: () => undefined });
  SoundPlayer.playBg();
  expect(loads.size).toBe(0);
  offer('data', { soundFile: (key) => `${key}.mp3` });
  SoundPlayer.playBg();
  expect(SoundPlayer._bg).toBe(App.getSoundPath('PanelMainBg.mp3'));
  SoundPlayer.inst.play(App.getSoundPath('fight.mp3'));
  arrive('fight');
  arrive('PanelMainBg');
  expect(heard).toEqual(['music fight', 'PanelMainBg leaves']);
  SoundPlayer.playBg();
  SoundPlayer.playBg();
  expect(heard.slice(2)).toEqual(['music PanelMainBg', 'music PanelMainBg']);

  heard = [];
  SoundPlayer.inst.play(App.getSoundPath('late.mp3'));
  // `stop` counts as a newer wish too, so the track still loading is given up.
  SoundPlayer.inst.stop();
  arrive('late');
  SoundPlayer.inst.play(App.getSoundPath('later.mp3'));
  on.music = false;
  arrive('later');
  expect(heard).toEqual(['stop', 'late leaves', 'later leaves']);
});

// `setBg` keeps the address while the music is off, and `playBg` later starts "wu", not the
// default track.
test('the switches decide what is heard, and the track is remembered without music', () => {
  on.music = on.sound = false;
  SoundPlayer.setBg(App.getSoundPath('wu.mp3'));
  SoundPlayer.inst.playOneShot(App.getSoundPath('hit.mp3'));
  expect(loads.size).toBe(0);
  on.music = on.sound = true;
  SoundPlayer.playBg();
  SoundPlayer.inst.playOneShot(App.getSoundPath('hit.mp3'));
  arrive('wu');
  // A failed load leaves nothing in the map, so the next request loads again and is heard.
  loads.get('sound/hit')!(new Error('gone'));
  SoundPlayer.inst.playOneShot(App.getSoundPath('hit.mp3'));
  arrive('hit');
  expect(heard).toEqual(['music wu', 'effect hit']);
  // On a slow line the blow is long over.
  SoundPlayer.inst.playOneShot(App.getSoundPath('fall.mp3'));
  // With the 50 ms in `arrive`, the effect comes 550 ms after it was asked for, beyond the limit
  // of 500.
  time.advance(500);
  arrive('fall');
  expect(heard).toHaveLength(2);
});

test('neither the smith who stops behind a battle nor a look at another application ends its music', () => {
  SoundPlayer.playBg();
  arrive('PanelMainBg');
  // The background track was played last, so the new one starts at once. During the fight, the
  // same call only stores the address.
  SoundPlayer.setBg(App.getSoundPath('wu.mp3'));
  arrive('wu');
  SoundPlayer.inst.play(App.getSoundPath('fight.mp3'));
  arrive('fight');
  SoundPlayer.setBg(App.getSoundPath('PanelMainBg.mp3'));
  // Repeats the fight, which was played last. Only `playBg` returns to the stored track, and from
  // then on `playAgain` repeats that one.
  SoundPlayer.playAgain();
  SoundPlayer.playBg();
  SoundPlayer.playAgain();
  expect(heard.map((track) => track.slice(6))).toEqual([
    'PanelMainBg',
    'wu',
    'fight',
    'fight',
    'PanelMainBg',
    'PanelMainBg',
  ]);
});
