import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { storage } from '../../engine';

const scoreNeeded = 17;

/** Kept for each run of the event. */
function key() {
  const start = LongTools.toNumber(Datas.allData.tongRenXiangServerInfo?.startTime);
  return `tongrenxiang_${start}_${Datas.role.base.id}_isSelected`;
}

/** Whoever has come far enough may pass over the sight of his fights. */
export const maySkip = () =>
  (Datas.allData.tongRenXiangPlayerInfo?.personScore ?? 0) >= (Config.getBronzeMenConst(scoreNeeded)?.value ?? 0);

export function skipsFights() {
  if (!maySkip()) skipFights(false);
  return storage.get(key()) === '1';
}

export const skipFights = (isWanted: boolean) => storage.set(key(), isWanted ? '1' : '0');
