import { type AudioClip, afterPictures, audio, clock, loadAddress, log } from '../engine';
import { App } from './App';
import { calls } from './calls';

/** In ms: what happened so long ago needs no sound any more. */
const longestDelay = 500;

/** Background music and effects of the whole client, obeying the player's two switches. */
export class SoundPlayer {
  private static player?: SoundPlayer;
  /** Address of the background track. It goes on when a screen with music of its own closes. */
  static _bg?: string;
  static exerciseState: 'idle' | 'qi' | 'wu' = 'idle';

  readonly soundResMap = new Map<string, AudioClip>();
  readonly audioSource = audio.music;
  /** Counts the calls that change the music: a track that has loaded plays only if none came since. */
  private order = 0;
  /** What was to be played last: the background track, or that of a screen which calls `playBg` when it closes. */
  private latest?: AudioClip | string;

  static get inst() {
    SoundPlayer.player ??= new SoundPlayer();
    return SoundPlayer.player;
  }

  /** What changes behind a battle is heard after it. */
  static setBg(address: string) {
    const isLent = SoundPlayer.inst.latest !== SoundPlayer._bg;
    SoundPlayer._bg = address;
    if (!isLent) SoundPlayer.playBg();
  }

  /** Plays the remembered track; without one, that of the exercise. Before the tables are loaded there is none. */
  static playBg() {
    const key = { idle: 'PanelMainBg', qi: 'ExerceseQi', wu: 'ExerceseWu' }[SoundPlayer.exerciseState];
    const file = calls.data?.soundFile(key);
    if (file) SoundPlayer._bg ??= App.getSoundPath(file);
    if (SoundPlayer._bg) SoundPlayer.inst.play(SoundPlayer._bg);
  }

  /** After something outside the game has taken the sound: an advertisement, or another application. */
  static playAgain() {
    const { inst } = SoundPlayer;
    if (inst.latest) inst.play(inst.latest);
    else SoundPlayer.playBg();
  }

  /** An effect by its name in the table `Sound`; the usual click without one. */
  static playEffect(name = 'click') {
    const file = calls.data?.soundFile(name);
    if (file) SoundPlayer.inst.playOneShot(App.getSoundPath(file));
  }

  /** Music from its beginning, in a loop. */
  play(sound: AudioClip | string, volume = 1) {
    this.latest = sound;
    if (!(calls.data?.musicOn() ?? true)) return;
    const order = ++this.order;
    const begin = () =>
      this.withClip(sound, (clip) => {
        if (order === this.order && (calls.data?.musicOn() ?? true)) this.audioSource.play(clip, true, volume);
        else if (clip !== this.audioSource.clip) clip.free();
      });
    if (typeof sound === 'string' && !this.soundResMap.has(sound)) afterPictures(begin);
    else begin();
  }

  /** An effect over whatever music is playing. On a slow line it may come too late to be heard. */
  playOneShot(sound: AudioClip | string, volume = 1) {
    log.info('playOneShot', sound);
    if (!(calls.data?.soundOn() ?? true)) return;
    const asked = clock.ticks();
    this.withClip(sound, (clip) => {
      if ((calls.data?.soundOn() ?? true) && clock.ticks() - asked < longestDelay) audio.playOneShot(clip, volume);
    });
  }

  /** Brings effects that will be heard soon, by their files. */
  static bringEffects(files: readonly string[]) {
    if (calls.data?.soundOn() ?? true) for (const file of files) SoundPlayer.inst.loadSoundRes(App.getSoundPath(file));
  }

  stop() {
    this.order++;
    this.audioSource.stop();
  }

  /** @contract */
  pause() {
    this.audioSource.pause();
  }

  /** @contract */
  resume() {
    if (calls.data?.musicOn() ?? true) this.audioSource.resume();
  }

  /** A sound that cannot be loaded is not heard; its next use tries again. */
  loadSoundRes(address: string, onLoaded?: () => void) {
    if (this.soundResMap.has(address)) return onLoaded?.();
    loadAddress(address, 'audio', (error, clip) => {
      if (!clip) return log.error('声音加载失败:', address, error);
      this.soundResMap.set(address, clip);
      onLoaded?.();
    });
  }

  private withClip(sound: AudioClip | string, use: (clip: AudioClip) => void) {
    if (typeof sound !== 'string') return use(sound);
    this.loadSoundRes(sound, () => use(this.soundResMap.get(sound)!));
  }
}
