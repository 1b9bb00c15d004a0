import { sayChanged } from '../../app';
import { atWork, type KitObject } from '../../kit';
import { ask } from '../../net';
import type { IntKvDTO } from '../../proto';

let underWay: Promise<boolean> | undefined;

/** Another use has to wait. */
export const isUsing = () => !!underWay;

/**
 * One use at a time: whoever closes a dialog over a slow line and comes back finds the old request at work, and does not
 * pay twice. The result tells whether the server has done what this tap wants.
 */
function whenFree(button: KitObject, begin: () => Promise<unknown>): Promise<boolean> {
  if (underWay) {
    const rest = atWork(button);
    return underWay.then(() => {
      rest();
      sayChanged();
      return false;
    });
  }
  underWay = begin().then((reply) => {
    underWay = undefined;
    return !!reply;
  });
  return underWay;
}

export const use = (button: KitObject, itemId: number, count: number) =>
  whenFree(button, () => ask(button, 'itemUse', itemId, count));

/** Takes out of boxes what the player has chosen: for each place in the box, how many times. */
export const useChosen = (button: KitObject, itemId: number, chosen: IntKvDTO[]) =>
  whenFree(button, () => ask(button, 'itemUse2', itemId, chosen));
