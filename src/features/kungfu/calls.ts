import { toast } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { KitObject } from '../../kit';

/** What an art does at its level, above what was tapped. */
export function showArt(_anchor: KitObject, id = 0, gfLv = 1): void {
  const { name = '', desc = '' } = Config.getKungFuEffect(Config.getKungFu(id)?.skillId1 ?? 0) ?? {};
  toast(`${name}：${ConfigTools.countKungfuDescFormula(desc, { gfLv })}`);
}

/** What the arts in a place of a fighter do: his arts as [place, art, level]. */
export function showSkills(anchor: KitObject, arts: readonly (readonly number[])[], place: number): void {
  const [, id, level] = arts.find(([at]) => at === place) ?? [];
  showArt(anchor, id, level);
}

/** The art that a chip belongs to. */
export function showByChip(anchor: KitObject, chipId: number): void {
  showArt(anchor, Config.Data.KungFu.find((art) => art.multiLevelUpNeedPropId === chipId)?.id);
}
