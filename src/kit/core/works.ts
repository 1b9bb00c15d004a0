import type { KitObject } from './object';

/** What is at work, with what ends that. */
export const works = new Map<KitObject, () => void>();

/** The row shows something else than before: the work for that goes on unseen. */
export function endWorkIn(row: KitObject) {
  for (const [object, end] of works)
    for (let each: KitObject | null = object; each; each = each.parent) if (each === row) end();
}
