import { expect, test, vi } from 'vitest';
import { type AudioClip, audio, hostEvents } from '.';
import { loadClip } from './audio';

const context = { state: 'running', resume: vi.fn(async () => Object.assign(context, { state: 'running' })) };
// Vitest lifts this call above the imports, but the factory runs only when `loadClip` imports
// Howler, and by then `context` is set.
vi.mock('howler', () => ({
  Howler: { ctx: context, mute() {} },
  Howl: class {
    isLost = line.isDown;
    once(event: string, fn: () => void) {
      // Answers later, as `loadClip` declares its `clip` only after it has registered these
      // listeners.
      if (event === (this.isLost ? 'loaderror' : 'load')) setTimeout(fn);
    }
    play() {
      if (!this.isLost) heard.push('howl');
    }
    volume() {}
    loop() {}
    unload() {}
  },
}));
const line = { isDown: false };

const heard: string[] = [];

const clip = (url: string): AudioClip => ({
  url,
  free: () => heard.push(`${url} leaves`),
  start(volume, loop) {
    heard.push(`${url} ${volume}${loop ? ' on' : ''}`);
    return {
      pause: () => heard.push(`${url} pauses`),
      resume: () => heard.push(`${url} goes on`),
      stop: () => heard.push(`${url} stops`),
    };
  },
});

test('the first touch starts the latest music; effects from before it are lost', () => {
  const page = new EventTarget();
  vi.stubGlobal('document', page);
  const { music } = audio;
  music.play(clip('login'));
  const home = clip('home');
  music.play(home, true, 0.5);
  audio.playOneShot(clip('hit'));
  // "login" never started, yet its samples are freed when "home" takes its place.
  expect(heard.splice(0)).toEqual(['login leaves']);
  page.dispatchEvent(new Event('pointerup'));
  page.dispatchEvent(new Event('click'));
  audio.playOneShot(clip('hit'), 0.3);
  expect(heard.splice(0)).toEqual(['home 0.5 on', 'hit 0.3']);

  music.pause();
  music.resume();
  music.play(home);
  music.stop();
  music.resume();
  // Playing "home" again stops and restarts it at volume 1 without freeing it. The last `resume`
  // does nothing, because `stop` also ends the pause.
  expect(heard).toEqual(['home pauses', 'home goes on', 'home stops', 'home 1 on', 'home stops']);
  vi.unstubAllGlobals();
});

test('music that comes while the player looks elsewhere waits for him', () => {
  vi.stubGlobal('document', Object.assign(new EventTarget(), { hidden: true }));
  audio.music.play(clip('login'));
  // Drops what the test before left, and the freeing of its "home".
  heard.length = 0;
  audio.music.play(clip('home'));
  expect(heard.splice(0)).toEqual(['login leaves']);
  vi.stubGlobal('document', new EventTarget());
  hostEvents.emit('resume');
  expect(heard).toEqual(['home 1 on']);
  audio.music.stop();
  vi.unstubAllGlobals();
});

test('after a phone call the next touch resumes the sound', async () => {
  const page = new EventTarget();
  vi.stubGlobal('document', page);
  await new Promise((done) => loadClip('music', done));
  page.dispatchEvent(new Event('pointerup'));
  expect(context.resume).not.toHaveBeenCalled();
  context.state = 'interrupted';
  page.dispatchEvent(new Event('pointerup'));
  // Holds without waiting: the mocked `resume` sets the state before its promise is returned.
  expect(context.state).toBe('running');
  vi.unstubAllGlobals();
});

test('music that could not be had again is loaded anew with the next start', async () => {
  vi.stubGlobal('document', new EventTarget());
  const music = await new Promise<AudioClip>((done) => loadClip('music', (_, clip) => done(clip!)));
  heard.length = 0;
  music.free();
  for (const isDown of [true, false]) {
    line.isDown = isDown;
    music.start(1, true);
    // Lets the "loaderror" of the first round arrive, which makes the clip forget its lost Howl;
    // otherwise the second start would reuse it and stay silent.
    await new Promise((done) => setTimeout(done));
  }
  expect(heard).toEqual(['howl']);
  vi.unstubAllGlobals();
});
