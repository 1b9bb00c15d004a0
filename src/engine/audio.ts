import type { Done } from './files';
import { hostEvents } from './host';
import { log } from './log';
import { type WeChat, wechat } from './native';

/** A loaded sound. The library that plays it stays behind this interface. */
export interface AudioClip {
  readonly url: string;
  start(volume: number, loop: boolean): PlayingSound;
  /** Frees the decoded samples, which take eighty times the size of the file; the next start decodes them again. */
  free(): void;
}

interface PlayingSound {
  pause(): void;
  resume(): void;
  stop(): void;
}

/** Loaded with the first sound: the login has none. */
let player: typeof import('howler') | undefined;

const gestures = ['pointerup', 'touchend', 'click', 'keydown'];

/** Silence in the background. */
const sleep = () => {
  player?.Howler.ctx?.suspend().catch((error) => log.warn('The sound stays on:', error));
};

/** Phones suspend the audio context for a call, and some resume it only on request, or after a touch. */
function wake() {
  const context = player?.Howler.ctx;
  if (context && context.state !== 'running')
    context.resume().catch((error) => log.warn('The sound stays off:', error));
}

export async function loadClip(url: string, done: Done<AudioClip>) {
  const runtime = wechat();
  if (runtime) return loadWithRuntime(runtime, url, done);
  try {
    player ??= await import('howler');
  } catch (error) {
    return done(error as Error);
  }
  hostEvents.on('pause', sleep);
  hostEvents.on('resume', wake);
  for (const gesture of gestures) document.addEventListener(gesture, wake, true);
  const { Howl } = player;
  let howl: InstanceType<typeof Howl> | undefined;
  const make = () => {
    const made = new Howl({ src: [url] });
    // The next start tries again.
    made.once('loaderror', () => {
      if (howl === made) howl = undefined;
    });
    return made;
  };
  howl = make();
  howl.once('load', () => done(undefined, clip));
  howl.once('loaderror', (_, reason) => done(new Error(`${url} could not be loaded as a sound: ${reason}`)));
  const clip: AudioClip = {
    url,
    start(volume, loop) {
      // From the browser's cache.
      howl ??= make();
      const own = howl;
      const id = own.play();
      own.volume(volume, id);
      own.loop(loop, id);
      return {
        pause: () => own.pause(id),
        resume: () => own.play(id),
        stop: () => own.stop(id),
      };
    },
    free() {
      howl?.unload();
      howl = undefined;
    },
  };
}

/** Mini-games leave sounds to their runtime, which is silent in the background by itself. */
function loadWithRuntime(runtime: WeChat, url: string, done: Done<AudioClip>) {
  const make = () => Object.assign(runtime.createInnerAudioContext(), { src: url });
  const first = make();
  let answer: typeof done | undefined = done;
  const settle = (...result: Parameters<typeof done>) => {
    answer?.(...result);
    answer = undefined;
  };
  first.onError(({ errMsg }) => settle(new Error(`${url} could not be loaded as a sound: ${errMsg}`)));
  first.onCanplay(() => settle(undefined, clip));
  const clip: AudioClip = {
    url,
    start(volume, loop) {
      const sound = Object.assign(make(), { volume, loop });
      sound.onEnded(() => loop || sound.destroy());
      sound.play();
      return {
        pause: () => sound.pause(),
        resume: () => sound.play(),
        stop: () => sound.destroy(),
      };
    },
    free: () => first.destroy(),
  };
}

/** Autoplay policy: browsers play no sound before the first touch. */
const silence = {
  broken: false,
  listening: false,

  /** True once sounds can be heard; until then the first touch starts the music. */
  isBroken() {
    if (this.broken || this.listening) return this.broken;
    if (typeof document === 'undefined' || navigator.userActivation?.hasBeenActive) this.broken = true;
    else {
      this.listening = true;
      for (const gesture of gestures) document.addEventListener(gesture, this.end, true);
    }
    return this.broken;
  },

  end: () => {
    for (const gesture of gestures) document.removeEventListener(gesture, silence.end, true);
    silence.broken = true;
    wake();
    music.begin();
  },
};

/** The one piece of music that plays. */
class Music {
  clip?: AudioClip;
  private loop = true;
  private level = 1;
  private paused = false;
  private sound?: PlayingSound;
  /** The piece whose decoded samples are in memory. */
  private unpacked?: AudioClip;

  /** Starts from the beginning, also the piece that plays. */
  play(clip: AudioClip, loop = true, volume = 1) {
    this.stop();
    if (this.unpacked !== clip) this.unpacked?.free();
    this.unpacked = clip;
    this.clip = clip;
    this.loop = loop;
    this.level = volume;
    if (silence.isBroken()) this.begin();
  }

  stop() {
    this.sound?.stop();
    this.sound = undefined;
    this.clip = undefined;
    this.paused = false;
  }

  pause() {
    this.paused = true;
    this.sound?.pause();
  }

  resume() {
    if (!this.paused) return;
    this.paused = false;
    if (this.sound) this.sound.resume();
    else if (silence.isBroken()) this.begin();
  }

  /** In the background it waits: a start would wake the sound of the whole game. */
  begin() {
    if (hostEvents.isAway) hostEvents.once('resume', this.begin, this);
    else if (this.clip && !this.sound && !this.paused) this.sound = this.clip.start(this.level, this.loop);
  }
}

const music = new Music();

export const audio = {
  music,

  /** An effect over the music; several may sound at once. Dropped before the first touch and in the background. */
  playOneShot(clip: AudioClip, volume = 1) {
    if (silence.isBroken() && !hostEvents.isAway) clip.start(volume, false);
  },
};
