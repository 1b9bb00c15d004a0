import type { Done } from './files';
import { hostEvents } from './host';
import { log } from './log';
import { type WeChat, wechat } from './native';

/** A loaded sound. The library that plays it stays behind this interface. */
export interface AudioClip {
  readonly url: string;
  readonly seconds: number;
  start(volume: number, loop: boolean): PlayingSound;
  free(): void;
}

interface PlayingSound {
  setVolume(volume: number): void;
  pause(): void;
  resume(): void;
  stop(): void;
}

/** Comes with the first sound: the login is silent. */
let player: typeof import('howler') | undefined;

const gestures = ['pointerup', 'touchend', 'click', 'keydown'];

const mute = () => player?.Howler.mute(true);
const unmute = () => {
  player?.Howler.mute(false);
  wake();
};

/** Phones take the sound away for a call, and some give it back only when they are asked, or touched. */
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
  // The game is silent in the background.
  hostEvents.on('pause', mute);
  hostEvents.on('resume', unmute);
  for (const gesture of gestures) document.addEventListener(gesture, wake, true);
  const howl = new player.Howl({
    src: [url],
    onload: () => done(undefined, clip),
    onloaderror: (_, reason) => done(new Error(`${url} could not be loaded as a sound: ${reason}`)),
  });
  const clip: AudioClip = {
    url,
    get seconds() {
      return howl.duration();
    },
    start(volume, loop) {
      const id = howl.play();
      howl.volume(volume, id);
      howl.loop(loop, id);
      return {
        setVolume: (value) => howl.volume(value, id),
        pause: () => howl.pause(id),
        resume: () => howl.play(id),
        stop: () => howl.stop(id),
      };
    },
    free: () => howl.unload(),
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
    get seconds() {
      return first.duration;
    },
    start(volume, loop) {
      const sound = Object.assign(make(), { volume, loop });
      sound.onEnded(() => loop || sound.destroy());
      sound.play();
      return {
        setVolume(value) {
          sound.volume = value;
        },
        pause: () => sound.pause(),
        resume: () => sound.play(),
        stop: () => sound.destroy(),
      };
    },
    free: () => first.destroy(),
  };
}

/** A browser is silent until the player has touched the page. */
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

  get volume() {
    return this.level;
  }
  set volume(value: number) {
    this.level = value;
    this.sound?.setVolume(value);
  }

  /** Starts from the beginning, also the piece that plays. */
  play(clip: AudioClip, loop = true, volume = 1) {
    this.stop();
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

  begin() {
    if (this.clip && !this.sound && !this.paused) this.sound = this.clip.start(this.level, this.loop);
  }
}

const music = new Music();

export const audio = {
  music,

  /** An effect over the music; several may sound at once. What comes before the first touch is dropped. */
  playOneShot(clip: AudioClip, volume = 1) {
    if (silence.isBroken()) clip.start(volume, false);
  },
};
