import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { isUp } from '../../widgets/contest/isUp';
import { dots as dotsOf, member, stageNow, stages } from './windows/rules';

/** The guild of the player takes part. */
export const isIn = () => LongTools.toNumber(member().gangId) > 0;
/** Guilds that take part in it are still being found. */
export const isGathering = () => stageNow() === 1;
export const isFighting = () => [3, 5, stages.last].some((stage) => stage === stageNow());
/** The stage is over, though its successor is not told yet. */
export const isEnding = () => isUp(Datas.allData.lionKingServerInfo?.timeList?.[stageNow()]);
export const isOver = () => stageNow() === stages.rewards;
/** While members help their lion. */
export const canAssist = () => isIn() && stageNow() >= 1 && stageNow() <= stages.guess;

const hasGuessed = () => !!member().guessingGangId?.some((id) => LongTools.toNumber(id) > 0);

/** What waits behind the buttons of the main screen. */
export const dots = {
  btnAward: dotsOf.award,
  btnGuess: () => (stageNow() === stages.guess && !hasGuessed()) || dotsOf.guess(),
  btnZhuLi: () => canAssist() && dotsOf.assist(),
  btnBag: () =>
    !!stageNow() && !isGathering() && !isOver() && !Datas.getShopBuyedNum(Config.Data.ConstShopId.ShiWangFree),
  btnReadyFight: () => isIn() && dotsOf.donate(),
  btnXiuQiu: dotsOf.ball,
};
