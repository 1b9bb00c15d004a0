import type { EquipSuitRow } from '../config';
import type { EquipDTO } from '../proto';

/** A suit has one row for each number of worn pieces; the last one counts for more, too. */
export const suitRow = (rows: readonly EquipSuitRow[], count: number) =>
  rows[Math.max(Math.min(count, rows.length), 1) - 1];

/** What suits give with these pieces worn, as [property, value]. */
export function suitGains(worn: readonly EquipDTO[], rowsOf: (suit: number) => readonly EquipSuitRow[]) {
  const counts = new Map<number, number>();
  for (const { suitId } of worn) if (suitId) counts.set(suitId, (counts.get(suitId) ?? 0) + 1);
  return [...counts].flatMap(([suit, count]) => suitRow(rowsOf(suit), count)?.addProperty ?? []);
}
