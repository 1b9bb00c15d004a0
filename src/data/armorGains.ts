import type { ArmorUpgradeRow } from '../config';

/** [property, value in hundred-thousandths of a percent] */
export type ArmorGain = readonly [property: number, value: number];

/** What an armour gives at a level of a rank. */
export function armorGains(rank: ArmorUpgradeRow | undefined, armorId: number, level: number): ArmorGain[] {
  const gains = rank?.[`levelPropertyAdd${armorId}` as keyof ArmorUpgradeRow] as number[][] | undefined;
  return (gains ?? []).map(([property, base, more]) => [property, base + more * level]);
}
