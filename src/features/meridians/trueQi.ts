import { LongTools } from '../../app';
import { Config, type MeridiansAcupointRow } from '../../config';
import { Datas } from '../../data';
import type { ZhenQiDTO } from '../../proto';

/** The two channels; each has nine points. */
export const [renMai, duMai] = [5110, 5120];

export const pointAt = (channel: number, position: number) =>
  Config.Data.MeridiansAcupoint.find((point) => point.meridianId === channel && point.position === position);

/** The point that a kind of true qi belongs to. */
export const pointOf = ({ configId }: ZhenQiDTO) =>
  Config.Data.MeridiansAcupoint.find(({ itemId }) => itemId === configId);

export const isInlaid = ({ position }: ZhenQiDTO) => !!position;
export const isStored = (qi: ZhenQiDTO) => !isInlaid(qi);
export const scoreOf = (qi?: ZhenQiDTO) => LongTools.toNumber(qi?.score);
export const byScore = (a: ZhenQiDTO, b: ZhenQiDTO) => scoreOf(b) - scoreOf(a);

/** What lies in the point of this kind. */
export const inlaidOf = (kind?: number) => Datas.allData.zhenQiList.find((qi) => qi.configId === kind && isInlaid(qi));

/** The player has better true qi for the point than what lies there. */
function canImprove({ itemId }: MeridiansAcupointRow) {
  const now = scoreOf(inlaidOf(itemId));
  return Datas.allData.zhenQiList.some((qi) => qi.configId === itemId && scoreOf(qi) > now);
}

export const isOpen = (channel: number) =>
  channel === renMai || Datas.role.base.realmId >= (Config.getMeridiansPulse(channel)?.unlockLevel ?? 0);

/** Positions of an open channel where something better could lie. */
export function pointsToImprove(channel: number) {
  if (!isOpen(channel)) return [];
  const points = Config.Data.MeridiansAcupoint.filter(({ meridianId }) => meridianId === channel);
  return points.filter(canImprove).map(({ position }) => position);
}
