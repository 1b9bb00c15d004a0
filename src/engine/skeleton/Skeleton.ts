import { log } from '../log';
import { type ActivityNode, isDrawn } from '../node';
import { frame } from '../time';
import type { Attachment } from './attachment';
import type { Clip, SkeletonEvent } from './clip';
import type { SkeletonData } from './data';
import { type Pin, type Pinnable, putOn } from './pin';
import { Pose } from './pose';
import { SkeletonView } from './view';

/** A clip on its track. */
export interface TrackEntry {
  readonly track: number;
  readonly clip: string;
  readonly loop: boolean;
  /** Seconds into the present pass. */
  time: number;
  /** Called once: when its first pass has ended, or when it left its track before that. */
  onLeave?: (ended: boolean) => void;
}

interface Seen {
  time: number;
  /** The clip that is drawn; when the skeleton lacks the one asked for, the one before it. */
  shown: Clip | undefined;
  shownAt?: number | undefined;
  over?: boolean;
  /** Seconds since then. */
  rested?: number;
}

interface Playing extends TrackEntry, Seen {
  time: number;
  /** Length of a pass. */
  seconds: number;
  /** Number of the clip's events that were emitted in this pass. */
  told: number;
  over: boolean;
  rested: number;
}

/**
 * Length in seconds of a clip that does not exist or has none: callers that restart at its end must not loop endlessly.
 */
const shortestPass = 0.1;

/**
 * Plays a figure: clips on tracks that lie over each other, changed slots, and objects that follow its bones.
 * It stands still while its node is inactive, and is gone with it.
 */
export class Skeleton {
  readonly display = new SkeletonView();
  /** Called at the end of every pass of every clip, loops included; never for a clip that was replaced or cleared. */
  onComplete?: (track: number, clip: string) => void;
  onEvent?: (entry: TrackEntry, event: SkeletonEvent) => void;
  /** For all tracks. */
  timeScale = 1;
  paused = false;
  /** Seconds in which the pose of one clip runs into the next one; a new figure begins with 0. */
  blend = 0;
  /** The bones where the last clip has left them, and for how long they still matter. */
  private past = new Float32Array();
  private pastLeft = 0;
  /** Loops as soon as data with this clip is set. */
  defaultClip = '';
  private own?: SkeletonData;
  private pose?: Pose;
  private tracks: (Playing | undefined)[] = [];
  /** The pose while no clip plays. */
  private stance?: Seen;
  private attachments: (Attachment | undefined)[] = [];
  private readonly names: (string | null | undefined)[] = [];
  /** By slot, the four channels of a changed colour; NaN leaves the clip's. */
  private colours = new Float32Array();
  private readonly skins: (string | undefined)[] = [];
  /** By slot, the name of the one picture that it shows. */
  private readonly fixed: (string | undefined)[] = [];
  private readonly pins: Pin[] = [];
  private readonly missing = new Set<string>();

  constructor(private readonly node: ActivityNode) {
    node.on('active', this.followNode, this);
    node.on('destroyed', this.destroy, this);
    this.followNode();
  }

  get data(): SkeletonData | undefined {
    return this.own;
  }
  /** Shows another figure at once. Listeners and pinned objects stay; clips and changed slots go. */
  set data(data: SkeletonData | undefined) {
    this.clearTracks();
    this.own = data;
    this.pose = data && new Pose(data);
    this.blend = this.pastLeft = 0;
    this.names.length = this.skins.length = this.fixed.length = 0;
    this.attachments = data?.slots.map(() => undefined) ?? [];
    this.colours = new Float32Array((data?.slots.length ?? 0) * 4).fill(Number.NaN);
    this.missing.clear();
    for (const pin of this.pins) pin.bone = data?.boneIndex(pin.name) ?? -1;
    this.display.setData(data);
    this.stance = { time: 0, shown: data?.clips.values().next().value };
    if (data?.clip(this.defaultClip)) this.setClip(0, this.defaultClip, true);
    else this.show();
  }

  /** Name of the clip on track 0. */
  get animation() {
    return this.tracks[0]?.clip ?? '';
  }

  /** Neither hidden nor below another screen. */
  get isDrawn() {
    return isDrawn(this.display);
  }

  /** Seconds until the clip on track 0 has ended, a loop its present pass. */
  get timeLeft() {
    const { seconds = 0, time = 0 } = this.tracks[0] ?? {};
    return (seconds - time) / this.timeScale;
  }

  /** Starts a clip on a track, also when it runs there already. */
  setClip(track: number, clip: string, loop: boolean): TrackEntry | undefined {
    const { own } = this;
    if (!own) return undefined;
    const found = own.clip(clip);
    if (!found && !this.missing.has(clip)) {
      this.missing.add(clip);
      log.warn(`A skeleton lacks the clip "${clip}".`);
    }
    const before = this.tracks[track];
    const entry: Playing = {
      track,
      clip,
      loop,
      time: 0,
      shown: found ?? before?.shown,
      shownAt: found ? undefined : (before?.shownAt ?? before?.time),
      seconds: found?.seconds || shortestPass,
      told: 0,
      over: false,
      rested: 0,
    };
    this.tracks[track] = entry;
    if (!track && this.blend) {
      this.past = this.pose!.bones.slice();
      this.pastLeft = this.blend;
    }
    this.show();
    leave(before);
    return entry;
  }

  /** Without any clip the figure keeps the pose of the last one. */
  clearTrack(track: number) {
    const entry = this.tracks[track];
    this.tracks[track] = undefined;
    if (entry) this.stance = entry;
    leave(entry);
  }

  clearTracks() {
    const { tracks } = this;
    this.tracks = [];
    this.stance = tracks.find((entry) => entry) ?? this.stance;
    for (const entry of tracks) leave(entry);
  }

  /** In seconds; 0 for a clip that does not exist. */
  clipLength(clip: string) {
    return this.own?.clip(clip)?.seconds ?? 0;
  }

  /** Channels from 0 to 1, whatever clips say. */
  setSlotColor(slot: string, red: number, green: number, blue: number, alpha: number) {
    const index = this.own?.slotIndex(slot) ?? -1;
    if (index >= 0) this.colours.set([red, green, blue, alpha], index * 4);
  }

  /** A slot that is shown still fades where its clip says so; a hidden one stays hidden. */
  setSlotVisible(slot: string, visible: boolean) {
    const index = this.own?.slotIndex(slot) ?? -1;
    if (index < 0) return;
    this.colours[index * 4 + 3] = visible ? Number.NaN : 0;
    if (visible) this.pose!.restColours[index * 4 + 3] = 1;
  }

  /** The slot takes its pictures from this skin; clips go on choosing among them, unless one is named here. */
  setSlotAttachment(slot: string, skin: string, picture?: string) {
    const index = this.own?.slotIndex(slot) ?? -1;
    if (!this.own?.skins.get(skin)?.has(index)) return;
    this.skins[index] = skin;
    this.fixed[index] = picture;
    this.names[index] = undefined;
  }

  /** All slots that the skin has pictures for take them from it. */
  setSkin(skin: string) {
    for (const slot of this.own?.skins.get(skin)?.keys() ?? [])
      this.setSlotAttachment(this.own!.slots[slot].name, skin);
  }

  /**
   * The object follows the bone with place, turn and scale, its pivot on the bone. It stays where it is if there is
   * none.
   */
  pin(bonePath: string, object: Pinnable) {
    this.unpin(object);
    const name = bonePath.slice(bonePath.lastIndexOf('/') + 1);
    const pin = { name, bone: this.own?.boneIndex(name) ?? -1, object };
    this.pins.push(pin);
    if (this.pose) putOn(pin, this.pose.world, this.display);
  }

  unpin(object: Pinnable) {
    const index = this.pins.findIndex((pin) => pin.object === object);
    if (index >= 0) this.pins.splice(index, 1);
  }

  /** Advances by so many seconds: emits events and ends in their order, then poses. */
  advance(seconds: number) {
    if (this.paused || !this.own) return;
    for (let i = 0; i < this.tracks.length; i++) {
      const entry = this.tracks[i];
      if (entry?.over) entry.rested += seconds * this.timeScale;
      else if (entry) this.run(entry, seconds * this.timeScale);
    }
    this.pastLeft = Math.max(0, this.pastLeft - seconds * this.timeScale);
    // Objects pinned to its bones may be visible elsewhere.
    if (this.pins.length || this.isDrawn) this.show();
  }

  destroy() {
    this.node.off('active', this.followNode, this);
    this.node.off('destroyed', this.destroy, this);
    stop(this);
    this.clearTracks();
    this.own = this.pose = this.onComplete = this.onEvent = undefined;
    this.pins.length = 0;
    if (!this.display.destroyed) this.display.destroy();
  }

  private followNode() {
    if (this.node.activeInHierarchy) start(this);
    else stop(this);
  }

  /** Ends early when a listener takes the clip off its track. */
  private run(entry: Playing, passed: number) {
    entry.time += passed;
    while (this.tellEvents(entry) && entry.time >= entry.seconds) {
      entry.over = !entry.loop;
      entry.time = entry.loop ? entry.time - entry.seconds : entry.seconds;
      entry.told = 0;
      const { onLeave } = entry;
      entry.onLeave = undefined;
      this.onComplete?.(entry.track, entry.clip);
      onLeave?.(true);
      if (entry.over || this.tracks[entry.track] !== entry) return;
    }
  }

  private tellEvents(entry: Playing) {
    if (entry.shownAt !== undefined || !entry.shown) return true;
    const { events } = entry.shown;
    while (events[entry.told]?.time <= entry.time) {
      const event = events[entry.told++];
      this.onEvent?.(entry, event);
      if (this.tracks[entry.track] !== entry) return false;
    }
    return true;
  }

  /** Brings the figure into the pose of its tracks. */
  private show() {
    const { pose } = this;
    if (!pose) return;
    pose.reset();
    let moved = false;
    for (const entry of this.tracks) {
      if (!entry?.shown) continue;
      apply(pose, entry, entry.shown);
      moved = true;
    }
    if (!moved && this.stance?.shown) apply(pose, this.stance, this.stance.shown);
    for (let i = 0; i < this.colours.length; i++) {
      if (!Number.isNaN(this.colours[i])) pose.colours[i] = this.colours[i];
    }
    if (this.pastLeft) pose.keep(this.past, this.pastLeft / this.blend);
    pose.solve();
    for (let i = 0; i < pose.shown.length; i++) {
      if (pose.shown[i] === this.names[i]) continue;
      this.names[i] = pose.shown[i];
      this.attachments[i] = this.picture(i, pose.shown[i]);
    }
    this.display.show(pose, this.attachments);
    for (const pin of this.pins) putOn(pin, pose.world, this.display);
  }

  private picture(slot: number, name: string | null) {
    const { skins } = this.own!;
    const own = skins.get(this.skins[slot] ?? '')?.get(slot);
    const fixed = own?.get(this.fixed[slot] ?? '');
    if (fixed || name === null) return fixed;
    const usual = skins.get('default')?.get(slot);
    return own?.has(name) ? own.get(name) : usual?.has(name) ? usual.get(name) : own?.values().next().value;
  }
}

function apply(pose: Pose, { time, shownAt, over, rested = 0 }: Seen, clip: Clip) {
  const next = over && clip.next ? pose.data.clip(clip.next) : undefined;
  if (next) pose.apply(next, rested % next.seconds);
  else pose.apply(clip, shownAt ?? time);
}

/** The clip is off its track before its end. */
function leave(entry: Playing | undefined) {
  const onLeave = entry?.onLeave;
  if (entry) entry.onLeave = undefined;
  onLeave?.(false);
}

/** All figures that are seen. The list is replaced, not changed, so a frame runs through it undisturbed. */
let seen: readonly Skeleton[] = [];
let stopFrames: (() => void) | undefined;

function start(skeleton: Skeleton) {
  if (seen.includes(skeleton)) return;
  seen = [...seen, skeleton];
  stopFrames ??= frame.on('clip', advanceAll);
}

function stop(skeleton: Skeleton) {
  if (!seen.includes(skeleton)) return;
  seen = seen.filter((other) => other !== skeleton);
  if (seen.length) return;
  stopFrames?.();
  stopFrames = undefined;
}

function advanceAll(seconds: number) {
  const now = seen;
  for (const skeleton of now) {
    if (seen !== now && !seen.includes(skeleton)) continue;
    try {
      skeleton.advance(seconds);
    } catch (error) {
      log.error(`The clip "${skeleton.animation}" failed:`, error);
    }
  }
}
