import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { PanelManager } from '../../ui';

/** The contest is held on one server, or across several with packs of its own. */
export const isAcrossServers = () => Datas.allData.chessWarInfo?.activityType === 2;

/** In some stages names are taken and prizes given, in the others stones are placed or played. */
export const stages = { names: 1, prizes: 8 } as const;
const isRound = (stage: number) => stage > stages.names && stage < stages.prizes;
/** Else members are placed for the next round. */
export const isFought = (stage: number) => isRound(stage) && stage % 2 === 1;

/** Of the question before an attack. */
export const attackKey = 'ChessWarAtkTips';

export const hasFreeGift = () => {
  const { ChessWarFree, ChessWarFirstFree } = Config.Data.ConstShopId;
  return !Datas.getShopBuyedNum(isAcrossServers() ? ChessWarFree : ChessWarFirstFree);
};

/** What can be had or done now. */
export const dots = {
  gift: (stage = Datas.allData.chessWarInfo?.stage ?? 0) => isRound(stage) && hasFreeGift(),
  fight: () => (Datas.allData.chessWarInfo?.fightCount ?? 0) > 0,
  award() {
    const { stage, isJoin, personalRecord, gangRecord } = Datas.allData.chessWarInfo ?? {};
    return stage === stages.prizes && !!isJoin && !(personalRecord && gangRecord);
  },
};

/** For the bar at home. */
export function isWaiting() {
  const { stage = 0 } = Datas.allData.chessWarInfo ?? {};
  const isNew = stage === stages.names && !PanelManager.getPanelShowCountToday('PanelChessWarMain');
  return isNew || dots.gift() || (isFought(stage) && dots.fight()) || dots.award();
}

/** Ends with the stage as far as the server has told. */
export const stageEnd = () => LongTools.toNumber(Datas.chessAllData?.applicationEndTime);
