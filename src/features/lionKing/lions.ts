import { LongTools } from '../../app';
import { Config } from '../../config';
import type { LionKingGangBattleInfoToClient } from '../../proto';
import type { UI_ComShiWangLv } from '../../ui/views/ShiWang';

/** The stars that a lion has earned with its levels. */
export function setGangStar(level = 0, view: UI_ComShiWangLv) {
  const { upStar = 0 } = Config.Data.LionKingLevel.findLast(({ id, upStar }) => upStar && id <= level) ?? {};
  if (view.c_lv.hasPage(`${upStar}`)) view.c_lv.selectedIndex = upStar;
}

/** Health: all of it, and what is left. */
export function healthOf({ hp, deductHp }: LionKingGangBattleInfoToClient) {
  const [max, lost] = [hp, deductHp].map((value) => LongTools.toNumber(value));
  return { max, value: Math.max(0, max - lost) };
}
