import { hostEvents, timer } from '../../../engine';

/**
 * The life of one replay. Its steps wait through it, so that nothing more happens of a battle that has its result, was
 * left, or made room for the next one.
 */
export class Battle {
  isOver = false;
  /** A blow has landed. */
  hasStruck = false;
  private readonly openings: (() => void)[] = [];
  private readonly farewells: (() => void)[] = [];

  /** The same function, which waits for a player who looks elsewhere, and does nothing once the battle is over. */
  live<T extends unknown[]>(fn: (...args: T) => void) {
    const run = (...args: T) => {
      if (this.isOver) return;
      if (hostEvents.isAway) hostEvents.once('resume', () => run(...args));
      else fn(...args);
    };
    return run;
  }

  /** Runs `fn` in so many ms. */
  after(ms: number, fn: () => void) {
    timer.once(ms, this.live(fn));
  }

  /** Runs `fn` when the first blow lands. */
  atFirstBlow(fn: () => void) {
    this.openings.push(fn);
  }

  strike() {
    this.hasStruck = true;
    for (const fn of this.openings.splice(0)) fn();
  }

  /** Runs `fn` when the battle is over. */
  atEnd(fn?: () => void) {
    if (fn) this.farewells.push(fn);
  }

  end() {
    this.isOver = true;
    for (const fn of this.farewells.splice(0)) fn();
  }
}
