import type { Skeleton } from '../../engine';

/**
 * A figure has one listener for the ends of its clips, and a new one takes the place of the old. It leaves at the first
 * end on its track (on any, when none is given) and calls back only if that was the end of its own clip.
 */
export function onceEnded(skeleton: Skeleton, clip: string, onEnd: () => void, track?: number) {
  skeleton.onComplete = (endedTrack, ended) => {
    if (track !== undefined && endedTrack !== track) return;
    skeleton.onComplete = undefined;
    if (ended === clip) onEnd();
  };
}
