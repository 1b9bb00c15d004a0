import type { Skeleton } from '../../engine';

/**
 * Sets the one listener for the ends of clips that a figure has. It is removed at the first end on its track (on any,
 * when none is given), and calls back only if that was the end of its own clip.
 */
export function onceEnded(skeleton: Skeleton, clip: string, onEnd: () => void, track?: number) {
  skeleton.onComplete = (endedTrack, ended) => {
    if (track !== undefined && endedTrack !== track) return;
    skeleton.onComplete = undefined;
    if (ended === clip) onEnd();
  };
}
