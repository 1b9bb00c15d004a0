import { atWork, type KitObject } from '../../kit';
import { ask } from '../../net';
import type { IntKvDTO } from '../../proto';

let underWay: Promise<unknown> | undefined;

/**
 * One use at a time: whoever closes a dialog over a slow line and comes back finds the old request at work, and does not
 * pay twice.
 */
function whenFree(button: KitObject, begin: () => Promise<unknown>) {
  if (underWay) {
    underWay.then(atWork(button));
    return false;
  }
  underWay = begin().finally(() => {
    underWay = undefined;
  });
  return true;
}

/** Tells whether the server was asked. */
export const use = (button: KitObject, itemId: number, count: number) =>
  whenFree(button, () => ask(button, 'itemUse', itemId, count));

/** Takes out of boxes what the player has chosen: for each place in the box, how many times. */
export const useChosen = (button: KitObject, itemId: number, chosen: IntKvDTO[]) =>
  whenFree(button, () => ask(button, 'itemUse2', itemId, chosen));
