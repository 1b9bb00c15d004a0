import type { KitObject } from '../kit';
import { awaitReply } from '../net';
import type { ProtoEventArgs } from '../proto';

/** How long a button waits for its answer, in ms. */
const patience = 3000;

/**
 * Sends a request for a tap. What was tapped rests until the answer is there, as it may cost something; `then` runs if it
 * was granted.
 */
export function askOnce(tapped: KitObject, reply: keyof ProtoEventArgs, send: () => void, then?: () => void) {
  tapped.touchable = false;
  const done = (message?: unknown) => {
    tapped.touchable = true;
    if (message) then?.();
  };
  awaitReply(reply, done, patience);
  send();
}
