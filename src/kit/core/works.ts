import type { KitObject } from './object';

/** Objects in pending state, with the function that ends it. */
export const works = new Map<KitObject, () => void>();

/** A row or window shows something else now: ends the pending state of its controls; the requests go on. */
export function endWorkIn(whole: KitObject) {
  for (const [object, end] of works)
    for (let each: KitObject | null = object; each; each = each.parent) if (each === whole) end();
}
