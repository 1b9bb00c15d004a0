import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ProtoData } from '../../proto';
import { PanelManager } from '../../ui';
import { isUp } from '../../widgets/contest/isUp';
import type { Place } from '../../widgets/rank/rankings';

/** The contest is held on one server, or across several with packs of its own. */
export const isAcrossServers = () => Datas.allData.chessWarInfo?.activityType === 2;

export const stageNow = () => Datas.allData.chessWarInfo?.stage ?? 0;

/** In some stages names are taken and prizes given, in the others stones are placed or played. */
export const stages = { names: 1, prizes: 8 } as const;
const isRound = (stage: number) => stage > stages.names && stage < stages.prizes;
export const isFought = (stage: number) => isRound(stage) && stage % 2 === 1;
/** Members are placed for the next round. */
export const isPrepared = (stage: number) => isRound(stage) && !isFought(stage);

/** The stage is over, though its successor is not told yet. */
export const isEnding = () => isUp(Datas.chessAllData?.applicationEndTime);

export const hasFreeGift = () => {
  const { ChessWarFree, ChessWarFirstFree } = Config.Data.ConstShopId;
  return !Datas.getShopBuyedNum(isAcrossServers() ? ChessWarFree : ChessWarFirstFree);
};

/** Prizes that wait for the player and for his guild. Whoever has looked at the list knows who has a place there. */
export function prizes() {
  const { isJoin, personalRecord, gangRecord } = Datas.allData.chessWarInfo ?? {};
  const isOpen = stageNow() === stages.prizes && !!isJoin;
  const list = ProtoData.instance.chessWarMyRankInfo;
  const isListed = (place?: Place) => !list || LongTools.toNumber(place?.score) > 0;
  return {
    player: isOpen && !personalRecord && isListed(list?.myRank),
    guild: isOpen && !gangRecord && isListed(list?.myGangRank),
  };
}

/** What can be had or done now. */
export const dots = {
  gift: (stage = stageNow()) => isRound(stage) && hasFreeGift(),
  fight: () => (Datas.allData.chessWarInfo?.fightCount ?? 0) > 0,
  award: () => prizes().player || prizes().guild,
};

/** For the bar at home. */
export function isWaiting() {
  const isNew = stageNow() === stages.names && !PanelManager.getPanelShowCountToday('PanelChessWarMain');
  return isNew || dots.gift() || (isFought(stageNow()) && dots.fight()) || dots.award();
}
