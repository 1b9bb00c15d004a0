import { root } from '../kit';

/** In seconds: nobody sees and stops his finger sooner. */
const reaction = 0.3;

/** For lists in which a tap decides about somebody: none is taken while others slide into the place of who was seen. */
export function guardRows(seen: readonly { id?: number }[], now: readonly { id?: number }[]) {
  if (seen.some(({ id }, i) => now[i] && now[i].id !== id)) root.lockClick(reaction);
}
