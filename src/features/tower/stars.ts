import { Config } from '../../config';
import { ConfigTools } from '../../data';

/** How the stars help on a day of the week: 1 Monday to 7 Sunday. */
export function starsOf(day: number) {
  const { name = '', starTxBuffs = [] } = Config.getPickingStarTxBuff(day) ?? {};
  const stars = starTxBuffs.map(([property, value]) => ({
    name: Config.getIdStrPropertyName(property)?.name ?? '',
    value: ConfigTools.getPropertyAddStrJustNum(property, value, true, 0),
    /** Page of its colour. */
    quality: Config.getZxlBuffNumQuality(value)?.quality ?? 0,
  }));
  return { name, stars };
}
