import { type ArmorUpgradeRow, Config } from '../../config';
import { DataItem, Datas } from '../../data';

export type Gain = readonly number[];

/** Rank, level and experience belong to all armours together. */
export function armorNow() {
  const { tplId = 0, rank = 0, level = 0, exp = 0, list = [] } = Datas.allData.armor;
  const row = Config.getArmorUpgrade(rank) ?? Config.Data.ArmorUpgrade[0];
  const next = Config.getArmorUpgrade(rank + 1) ?? undefined;
  const [item, need] = row.levelUpNeedItem;
  const isFull = level >= row.levelLimit && exp >= need;
  const state = !isFull ? 'levelUp' : next ? 'jinjie' : 'max';
  return { tplId, rank, level, exp, list, row, next, item, need, state } as const;
}

/** What an armour gives in a rank: [property, at level 0, more with each level]. */
export const gainsOf = (row: ArmorUpgradeRow | undefined, armorId: number) =>
  (row?.[`levelPropertyAdd${armorId}` as keyof ArmorUpgradeRow] ?? []) as readonly Gain[];

/** Values are in hundred-thousandths of a percent. */
export const gainText = ([property, base, more]: Gain, level: number) =>
  `${Config.getIdStrPropertyName(property)?.name ?? ''}+${((base + more * level) / 100_000).toFixed(2)}%`;

/** A level of the rank, or the next rank, can be paid for. */
export function canRise() {
  const { state, row, item, need } = armorNow();
  if (state === 'jinjie') return DataItem.isItemEnough_need(row.jinjieNeedItem);
  return state === 'levelUp' && DataItem.isItemEnough(item, need);
}
