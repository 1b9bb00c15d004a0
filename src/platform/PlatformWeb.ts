import { clock, hostEvents, openAddress } from '../engine';
import type { GamerTestAttackS2C } from '../proto';

/** Whoever stays away for so long, in ms, has had a look at the page. */
const visit = 3000;

/** What stands in for a platform's SDK in the browser. */
export class PlatformWeb {
  /** A series of fights that are counted, not shown. */
  static testFight?: { start: boolean; count(answer: GamerTestAttackS2C): void };

  /** Opens a page in a window of its own; one of the callbacks runs when the player is back. */
  static share(url: string, onSuccess = () => {}, onFailure = () => {}) {
    const left = clock.now();
    openAddress(url);
    hostEvents.once('resume', () => (clock.now() - left > visit ? onSuccess : onFailure)());
  }
}
