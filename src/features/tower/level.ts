import { Config, type ZxlLevelsRow } from '../../config';
import { Datas } from '../../data';

/** The level that the player fights for next; null when he stands on top. */
export function nextLevel(): ZxlLevelsRow | null {
  const { stageId } = Datas.allData.pickStarInfo;
  return stageId ? Config.getZxlLevels(Config.getZxlLevels(stageId)?.nextLevel ?? 0) : Config.Data.ZxlLevels[0];
}
