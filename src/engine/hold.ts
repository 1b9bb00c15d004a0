import { picturesUnderWay } from './assets';
import { lookAhead } from './render';
import { clock, frame } from './time';

/**
 * The last picture stays on the screen while the next one is put together: until the result is called and all pictures
 * under way have come, at most for `longest` ms.
 */
export function holdPicture(longest = 300) {
  const end = clock.ticks() + longest;
  let isReady = false;
  frame.isHeld = () => {
    if (isReady) lookAhead();
    return clock.ticks() < end && (!isReady || picturesUnderWay());
  };
  return () => {
    isReady = true;
  };
}
