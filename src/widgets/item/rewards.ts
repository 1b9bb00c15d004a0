import { LongTools } from '../../app';
import type { ItemDTO, RewardDTO } from '../../proto';

/** An item that was won; `id_2` is what it turns into in the animation. */
export interface RewardEntry {
  id: number;
  num: number;
  id_2?: number;
  num_2?: number;
}

export const entryOf = ({ tplId = 0, count, tplId2 = 0, count2 }: ItemDTO): RewardEntry => ({
  id: tplId,
  num: LongTools.toNumber(count),
  id_2: tplId2,
  num_2: LongTools.toNumber(count2),
});

/**
 * All items of the rewards in their order; equal ones stand together where the first one came, unless `merge` is off.
 */
export function entriesOf(rewards: readonly RewardDTO[] = [], merge = true) {
  const entries: RewardEntry[] = [];
  for (const entry of rewards.flatMap(({ items = [] }) => items.map(entryOf))) {
    const known = merge && entries.find(({ id }) => id === entry.id);
    if (known) known.num += entry.num;
    else if (entry.num) entries.push(entry);
  }
  return entries;
}
