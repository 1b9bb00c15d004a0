import { atWork, type KitObject } from '../kit';

let last: KitObject | undefined;
let answer: unknown;

/** Sends the request of a fight, unless another one is pending: its result may change who can be fought. */
export function oneFight(button: KitObject, ask: () => unknown) {
  // A row that shows somebody else by now has left its pending state: so the request itself is looked at, too.
  if (answer) return void Promise.resolve(answer).then(atWork(button));
  if (last?.isAtWork) return;
  last = button;
  const asked = ask();
  answer = asked;
  Promise.resolve(asked).then(() => {
    if (answer === asked) answer = undefined;
  });
}
