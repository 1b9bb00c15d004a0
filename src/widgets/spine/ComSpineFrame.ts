import { ConsoleExt, SoundPlayer } from '../../app';
import type { CharacterResRow } from '../../config';
import { clock, log, type Skeleton, type SkeletonData, type SkeletonEvent, type TrackEntry } from '../../engine';
import { type Component, type KitObject, skeletonOf } from '../../kit';
import { onceEnded } from './onceEnded';

type EventCallback = (event: SkeletonEvent) => void;

/** Throttle, in ms: a sound that several figures ask for at about the same time is played once. */
const together = 60;
const heard = new Map<string, number>();

/**
 * A figure that its screen loads and drives. Before its data is loaded and after its view is disposed, calls do
 * nothing.
 */
export class ComSpineFrame<V extends Component = Component> {
  readonly skeleton: Skeleton;
  /** Data was handed over, whether or not there was still a view to take it. */
  loaded = false;
  resConf?: CharacterResRow;
  weaponType = '';
  /** Free for callers: what the holder shows now. */
  sign: unknown;
  /** When set, the log tells what the figure does, with this text in front. */
  debugkey = '';
  eventsMap?: Map<string, { callback: EventCallback; once: boolean }>;
  private anyEvent?: (entry: TrackEntry, event: SkeletonEvent) => void = (_, { name }) => this.playSound(name);

  constructor(readonly ui: V) {
    this.skeleton = skeletonOf(ui);
    this.listen();
    ui.node.on('destroyed', () => this.removeAllEventListener());
  }

  setData(data?: SkeletonData) {
    this.loaded = true;
    if (this.ui.isDisposed) return;
    this.skeleton.data = data;
    this.setSkin();
  }

  // Looks

  setResConf(row: CharacterResRow) {
    this.resConf = row;
    this.weaponType = `${row.weaponType}`;
    this.setSkin();
  }

  /** Puts on what the role wears. */
  setSkin() {
    for (const skin of this.resConf?.useSkin ?? []) this.setSlotAttachmentBySkin(skin);
  }

  setSlotAttachmentBySkin(skin: string) {
    this.skeleton.setSkin(skin);
  }

  /** Shows one picture of a skin in a slot, whatever clips say. @contract */
  changeSlot(skin: string, slot: string, attachment: string) {
    this.skeleton.setSlotAttachment(slot, skin, attachment);
  }

  /** Channels from 0 to 1. */
  changeSlotColor(slot: string, red: number, green: number, blue: number, alpha: number) {
    this.skeleton.setSlotColor(slot, red, green, blue, alpha);
  }

  setSlotVisible(slot: string, visible: boolean) {
    log.info('setSlotVisible', slot, visible);
    this.skeleton.setSlotVisible(slot, visible);
  }

  setScale(x: number, y: number) {
    this.ui.setScale(x, y);
  }

  /** The object follows a bone, such as "root/move/role"; one without a parent becomes a child of this view. */
  addGObjectToPath(bonePath: string, object: KitObject) {
    this.skeleton.pin(bonePath, object);
  }

  // Clips

  /**
   * Plays on track 0 and returns "R", or why it did not. `onEnd` runs once, after the first pass, but not when another
   * clip ends there before; `playOnce` calls back in any case.
   */
  play(clip: string, loop: boolean, timeScale = 1, onEnd?: () => void): 'R' | 'e1' | 'e2' | 'e3' {
    const missing = this.missing;
    if (missing) {
      log.warn('骨骼无法播放:', clip, missing);
      return missing;
    }
    this.skeleton.defaultClip = clip;
    this.skeleton.paused = false;
    this.playInChan(0, clip, loop, timeScale, onEnd);
    return 'R';
  }

  playInChan(track: number, clip: string, loop: boolean, timeScale = 1, onEnd?: () => void) {
    if (this.missing) return;
    const { skeleton } = this;
    this.logStep('play', track, clip, loop, timeScale);
    skeleton.timeScale = timeScale;
    if (onEnd) {
      const ended = () => {
        this.logStep('play done', track, clip);
        onEnd();
      };
      onceEnded(skeleton, clip, ended, track);
    }
    skeleton.setClip(track, clip, loop);
  }

  stop() {
    this.logStep('stop');
    this.skeleton.clearTracks();
  }

  /** In seconds; 0 for a clip that the figure lacks. */
  getAniDuration(clip: string) {
    return this.skeleton.clipLength(clip);
  }

  /** No view, no data, data that was released. */
  private get missing() {
    if (this.ui.isDisposed) return 'e1';
    if (!this.skeleton.data) return 'e2';
    return this.skeleton.data.valid ? undefined : 'e3';
  }

  // Events of the clips

  /**
   * Called for every event, before the callback of its name. By default it plays the sound that the table `Sound`
   * names.
   */
  get onAnyEvent() {
    return this.anyEvent;
  }
  set onAnyEvent(callback) {
    this.anyEvent = callback;
    this.listen();
  }

  /** One callback for each name: a later one takes its place. */
  addEventListener(name: string, callback: EventCallback, once = true) {
    this.logStep('addEventListener', name, once);
    this.eventsMap ??= new Map();
    this.eventsMap.set(name, { callback, once });
    this.listen();
  }

  /** @contract */
  addEventListenerList(names: readonly string[], callback: EventCallback, once = true) {
    for (const name of names) this.addEventListener(name, callback, once);
  }

  removeEventListener(name: string) {
    this.logStep('removeEventListener', name);
    this.eventsMap?.delete(name);
  }

  /** @contract */
  removeEventListenerList(names: readonly string[]) {
    for (const name of names) this.removeEventListener(name);
  }

  /** Removes all callbacks, those for the ends of clips included. */
  removeAllEventListener() {
    this.logStep('removeAllEventListener');
    this.eventsMap = undefined;
    this.skeleton.onEvent = this.skeleton.onComplete = undefined;
  }

  /** A figure that is covered by another screen goes on unheard. */
  playSound(name: string) {
    if (!this.skeleton.isDrawn) return;
    const now = clock.ticks();
    if (now - (heard.get(name) ?? Number.NEGATIVE_INFINITY) > together) SoundPlayer.playEffect(name);
    heard.set(name, now);
  }

  private listen() {
    this.skeleton.onEvent = (entry, event) => {
      this.anyEvent?.(entry, event);
      const listener = this.eventsMap?.get(event.name);
      if (listener?.once) this.eventsMap!.delete(event.name);
      listener?.callback(event);
    };
  }

  private logStep(...things: unknown[]) {
    if (this.debugkey) ConsoleExt.logStepTm(this.debugkey, ...things);
  }
}
