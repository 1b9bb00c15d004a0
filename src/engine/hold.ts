import { picturesUnderWay } from './assets';
import { lookAhead } from './render';
import { clock, frame } from './time';

/**
 * Keeps the last frame on the screen while the next screen is built: until the result is called and all pictures are
 * loaded, at most for `longest` ms.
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
