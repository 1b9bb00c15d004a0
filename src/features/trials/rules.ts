import { Config } from '../../config';
import { Datas } from '../../data';

/** Rounds with the keeper of the pavilion that a day has. */
export function roundLimit() {
  const { cjgFightLimit, cjgFightLimitMonthCard } = Config.Data.ConstServer;
  return Datas.isMonthVip ? cjgFightLimitMonthCard : cjgFightLimit;
}

export const roundsMade = () => Datas.allData.cjg?.attackTimes ?? 0;

/** So often a day the last gate of the temple can be swept. */
export const sweepLimit = () => Config.Data.ConstServer.nanYgFightCountLimit[Datas.isMonthVip ? 1 : 0];

export const sweepsMade = () => Datas.allData.taoist?.sweepTimes ?? 0;

/** The last gate of the temple that was passed. */
export const lastGate = () => Config.getNanYG(Datas.allData.taoist?.tplId ?? 0);

/** The one after it; behind the last of all there is none. */
export function nextGate() {
  const last = lastGate();
  return last ? Config.getNanYG(last.nextId) : Config.Data.NanYG[0];
}

export const isPavilionWaiting = () => roundsMade() < roundLimit();

/** The next sweep costs nothing, or a new gate can be fought for. */
export function isTempleWaiting() {
  const { realmId } = Datas.role.base;
  const [last, next] = [lastGate(), nextGate()];
  const isFree = !!last && sweepsMade() < sweepLimit() && last.quickPrice[sweepsMade()]?.[1] === 0;
  return (isFree && last.unlockRealm <= realmId) || (!!next && next.unlockRealm <= realmId);
}
