import { hostEvents, type Pinnable, Skeleton, timer } from '../engine';
import { Component } from './core/component';
import { KitObject } from './core/object';

/** The player of an object that holds a figure. What is pinned without a parent becomes a child of the holder. */
class HeldSkeleton extends Skeleton {
  constructor(private readonly holder: KitObject) {
    super(holder.node);
    if (!holder.isDisposed) holder.display.addChildAt(this.display, 0);
  }

  override pin(bonePath: string, object: Pinnable) {
    const { holder } = this;
    if (holder instanceof Component && object instanceof KitObject && !object.parent) holder.addChild(object);
    super.pin(bonePath, object);
  }
}

const players = new WeakMap<KitObject, Skeleton>();

/** The object's own player; its figure stands on the object's point (0, 0), below all children. */
export function skeletonOf(object: KitObject): Skeleton {
  const player = players.get(object) ?? new HeldSkeleton(object);
  players.set(object, player);
  return player;
}

/** Timeout beyond the length of a clip, in ms. */
const slack = 1000;

export type PlayEnd = 'end' | 'skipped' | 'gone';

/**
 * Plays a clip once and calls `done` exactly once, never within the call: at the clip's end; "skipped" without data,
 * when another clip takes the track, or on a timeout; "gone" when the holder was disposed. The result cancels that
 * call.
 */
export function playOnce(
  holder: KitObject,
  clip: string,
  done: (how: PlayEnd) => void,
  { track = 0, timeScale = 1 } = {},
): () => void {
  const player = skeletonOf(holder);
  let wait = 0;
  const cancel = () => {
    timer.cancel(wait);
    if (entry) entry.onLeave = undefined;
  };
  const finish = (how: PlayEnd) => {
    cancel();
    entry = undefined;
    done(holder.isDisposed ? 'gone' : how);
  };
  let reached = 0;
  const skipAfter = (ms: number) => {
    timer.cancel(wait);
    wait = timer.once(ms, () => {
      // Not a timeout: on a slow device a clip that still moves takes longer than its length, and in the background it
      // stands still.
      const { isAway } = hostEvents;
      if (!entry || (entry.time === reached && !isAway)) return finish('skipped');
      reached = isAway ? -1 : entry.time;
      skipAfter(slack);
    });
  };
  player.timeScale = timeScale;
  player.paused = false;
  let entry = player.setClip(track, clip, false);
  skipAfter(entry ? (player.clipLength(clip) * 1000) / timeScale + slack : 0);
  if (entry) {
    entry.onLeave = (ended) => {
      if (ended) return finish('end');
      entry = undefined;
      skipAfter(0);
    };
  }
  return cancel;
}
