import { Config } from '../../../config';
import { type AutoForge, Datas, GameSeting } from '../../../data';
import type { ForgingDTO } from '../../../proto';

const qualitiesNow = () => Config.getForgeLevel(Datas.role.forging.level)?.equipQualityRate ?? [];

/** Pieces below it are sold. The settings name its place among the qualities of the present forge level. */
export function lowestQuality(settings: AutoForge) {
  const rates = qualitiesNow();
  settings.equipQualityIdx = Math.max(Math.min(settings.equipQualityIdx, rates.length - 1), 0);
  return rates[settings.equipQualityIdx]?.[0] ?? 0;
}

/** Takes the forge's new state in. The lowest quality stays the same, wherever the new level has it in its list. */
export function updateForging(forging?: ForgingDTO) {
  const settings = GameSeting.autoForgeData;
  const lowest = lowestQuality(settings);
  Datas.setRoleForgingData(forging);
  const place = qualitiesNow().findIndex(([quality]) => quality >= lowest);
  if (place >= 0 && place !== settings.equipQualityIdx)
    GameSeting.autoForgeData = { ...settings, equipQualityIdx: place };
}
