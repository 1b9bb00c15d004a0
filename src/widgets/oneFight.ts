import type { KitObject } from '../kit';

let last: KitObject | undefined;

/** Lets a button ask for a fight, unless another is on its way: that one may change who can be fought. */
export function oneFight(button: KitObject, ask: () => unknown) {
  if (last?.isAtWork) return;
  last = button;
  ask();
}
