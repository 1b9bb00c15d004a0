import type { Config, KungFuRow } from '../config';
import { log } from '../engine/log';
import type { KungfuEntry } from './DatasExtKungfu';

/** How much a kungfu adds in each place. Its row has two amounts: for main places and for secondary ones. */
function kungfuTerm({ skillIdWl1, skillIdWl2 }: KungFuRow, slot: number, level: number) {
  const amount = ([start = 0, growth = 0]: readonly number[]) => (start + growth * level) / 10000;
  if (slot === 1 || slot === 4) return amount(skillIdWl1) / 5;
  if (slot === 5 || slot === 6) return amount(skillIdWl1);
  return [2, 3, 7, 8].includes(slot) ? amount(skillIdWl2) : 0;
}

/** What the arts in use add to the combat power; arts that are in no table add nothing. */
export function kungfuPower(list: readonly KungfuEntry[], config: Pick<typeof Config, 'Data' | 'getKungFu'>) {
  let power = 0;
  const used = new Map<number, KungfuEntry>();
  for (const entry of list) {
    const [slot, id, level] = entry;
    const kungfu = config.getKungFu(id);
    if (!kungfu) {
      log.warn('找不到技能:', id);
      continue;
    }
    power += kungfuTerm(kungfu, slot, level);
    used.set(slot, entry);
  }

  // Some main swords bring their own secondary ones where the player has put none.
  const [, mainId, level, rank = 0] = used.get(1) ?? [];
  for (const [id, minRank, ...swords] of config.Data.ConstServer.forceAddSpecialTreatmentKungfu) {
    // Monsters have no rank.
    if (id !== mainId || !(rank >= minRank)) continue;
    for (const slot of [2, 3]) {
      const sword = used.has(slot) ? null : config.getKungFu(swords[slot - 2]);
      if (sword) power += kungfuTerm(sword, slot, level);
    }
  }
  return power;
}
