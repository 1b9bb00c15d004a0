import type { KitObject } from '../kit';

let last: KitObject | undefined;
let answer: unknown;

/** Lets a button ask for a fight, unless another is on its way: that one may change who can be fought. */
export function oneFight(button: KitObject, ask: () => unknown) {
  // A row that shows somebody else by now is at rest again.
  if (answer || last?.isAtWork) return;
  last = button;
  const asked = ask();
  answer = asked;
  Promise.resolve(asked).then(() => {
    if (answer === asked) answer = undefined;
  });
}
