import { LongTools } from '../../app';
import { Config, Const } from '../../config';
import { DataItem, Datas, ServerTime } from '../../data';
import { ProtoData, type RankDataDTO } from '../../proto';

/** So many stand on the ladder; where the server names more, the player himself is left out. */
const places = 6;

const targets = () => ProtoData.instance.heroTargets?.targets ?? [];

const isOwn = ({ id }: RankDataDTO) => id === Datas.role.base.id;

/** Who stands on the player's stretch of the Hero Ring, the best first. The server counts them in this order. */
export function ladder() {
  const shown = targets().length > places ? targets().filter((entry) => !isOwn(entry)) : targets();
  return [...shown].sort((one, other) => (one.rank ?? 0) - (other.rank ?? 0));
}

/** The player's own place; 0 for who has none yet. */
export const ownRank = () => targets().find(isOwn)?.rank ?? 0;

/** Near the top the ladder holds everybody whom the player could still challenge. */
export const isAboveAllShown = () =>
  ownRank() > 0 && targets().filter(({ rank = 0 }) => rank < ownRank()).length === ownRank() - 1;

export function stateOf(entry: RankDataDTO) {
  if (isOwn(entry)) return 'self';
  const own = ownRank();
  return !own || (entry.rank ?? 0) < own ? 'before' : 'behind';
}

/** Seconds until the next token comes by itself, 0 when it is due; nothing while the player has enough of them. */
export function untilNextToken() {
  const { yxlMaxNum, yxlAddOneNeedTm } = Config.Data.ConstServer;
  if (DataItem.getItemCountNum(Const.ItemId.Yxl) >= yxlMaxNum) return undefined;
  const passed = ServerTime.getServerTime() - LongTools.toNumber(Datas.allData.hero.lastItemCheckTime);
  return Math.max(yxlAddOneNeedTm - passed, 0);
}

/** The server's clock may be a little behind: before a second has passed it would have none yet. */
export function isTokenDue() {
  const passed = ServerTime.getServerTime() - LongTools.toNumber(Datas.allData.hero.lastItemCheckTime);
  return untilNextToken() === 0 && passed > Config.Data.ConstServer.yxlAddOneNeedTm;
}

/** A token that was due has come: the next one follows after the same time. */
export function countNextToken() {
  const { hero } = Datas.allData;
  const pause = Config.Data.ConstServer.yxlAddOneNeedTm;
  const last = LongTools.toNumber(hero.lastItemCheckTime);
  const passed = ServerTime.getServerTime() - last;
  hero.lastItemCheckTime = LongTools.numberToLong(last + passed - (passed % pause));
}
