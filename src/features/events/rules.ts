import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas, DatasActivity, ServerTime } from '../../data';
import { hasFinishedTask } from '../../widgets/event/tasks';

// When the events are held, and what waits in them. Groups are those of `Task`.

const day = 86400;
export const groups = { festival: 5, fortune: 7, linMo: 11, virtue: 13 } as const;

/** By the days since the server opened, in server seconds; 0: it has no end. */
function lastDayEnd(activity: number) {
  const { stopServerOpenDay = 0 } = Config.getActivityList(activity) ?? {};
  return stopServerOpenDay && Datas.serverStartTm + day * stopServerOpenDay;
}

const isFree = (gift: number) => !Datas.getShopBuyedNum(gift);
const gifts = () => Config.Data.ConstShopId;

/** A ladder of gifts: something is reached and not yet taken. */
const canClimb = (steps: readonly { id: number; count: number }[], now: number, taken: number) =>
  steps.some(({ id, count }) => id > taken && count <= now);

// Copying a master's hand

export const isLinMoOpen = () => DatasActivity.isHeld('LINMO');
export const linMoEnd = () => DatasActivity.getHeldEnd('LINMO');

export const linMoDots = {
  task: () => hasFinishedTask(groups.linMo),
  progress: () => canClimb(Config.Data.ActLinMoAward, Datas.numRecord.linMoCount, Datas.numRecord.linMoAwardMaxId),
  gift: () => isFree(gifts().FreeLinMoLingWuLBSD),
};

// The virtue of crickets

/** The server may hold it beyond the days of its row. */
export const virtueEnd = () =>
  LongTools.toNumber(Datas.allData.CricketVirtuesEndTime) || lastDayEnd(Config.Data.ConstActivityId.WuDe);

export const virtueDots = {
  task: () => hasFinishedTask(groups.virtue),
  progress: () => canClimb(Config.Data.CricketVirtues, Datas.numRecord.cuZhiDrawCount, Datas.numRecord.cuZhiAwardMaxId),
  gift: () => isFree(gifts().FreeWuDeLBSD),
};

// Fortune

export const hasPass = () => Datas.getPaymentBuyedNum(Config.Data.ConstPaymentId.FuYuan) === 1;

/** The next gift for purchases: behind the last row the ladder begins anew. */
export function nextPurchaseGift() {
  const steps = Config.Data.FuYuanBuyCountReward;
  const taken = steps.find(({ id }) => id === Datas.numRecord.lastFuYuanPayAwardId)?.score ?? 0;
  return steps.find(({ score }) => score > taken) ?? steps[0];
}

export const fortuneDots = {
  gift: () => isFree(gifts().FreeFuYuan_XianYLBJM),
  task: () => hasFinishedTask(groups.fortune),
  score() {
    const { fuYuanScore, lastFuYuanAwardId, lastFuYuanSupAwardId } = Datas.numRecord;
    return Config.Data.FuYuanReward.some(
      ({ id, score }) => score <= fuYuanScore && (id > lastFuYuanAwardId || (id > lastFuYuanSupAwardId && hasPass())),
    );
  },
  purchases: () => Datas.numRecord.fuYuanPayCount >= (nextPurchaseGift()?.score ?? Number.POSITIVE_INFINITY),
};

// The opening festival

/** Goods of its stalls that are worth a dot. */
export function isWanted(item = 0) {
  const { TianJiLing_Jian, TianJiLing_Jue, TianJiLing_Nei, TianJiLing_Shen } = Config.Data.ConstItemId;
  return [TianJiLing_Jian, TianJiLing_Jue, TianJiLing_Nei, TianJiLing_Shen, 4060608, 4060609].includes(item);
}

export const festivalEnd = () => lastDayEnd(30020);

export const festivalDots = {
  gift: () => isFree(gifts().FreeKaiFuQingDianHDLBGMS),
  task: () => hasFinishedTask(groups.festival),
  score: () =>
    Config.Data.OpenServerScoreAward.some(
      ({ id, score }) => id > Datas.numRecord.lastOpenServerAward && score <= Datas.numRecord.openServerScoreSum,
    ),
  stalls: () =>
    Config.getShopItems_type(9).some(
      ({ id, items, price, limitNum }) =>
        isWanted(items[0]?.[0]) && Datas.getShopBuyedNum(id) < limitNum && DataItem.isItemEnough_need(price),
    ),
};

// Chances for martial arts

const chances = () => Datas.allData.kungFuChanceInfo?.kungFuChanceList ?? [];
export const chanceOf = (type: number) => chances().find(({ kungfuType }) => kungfuType === type);

export const rewardsOf = (type: number) => Config.Data.kungfuChance.filter((row) => row.type === type);

export const isUnlocked = (payment: number) => !payment || !!Datas.allData.kungFuChanceInfo?.payId?.includes(payment);

export const chanceEnd = (type: number) => LongTools.toNumber(chanceOf(type)?.expireTime);

const isLive = (type: number) => chanceEnd(type) > ServerTime.getServerTime();
const nextOf = (type: number) => rewardsOf(type).find(({ id }) => id > (chanceOf(type)?.id ?? 0));

/** Types with something left, as long as they last. */
export const openChances = () =>
  Config.Data.kungfuChanceType.filter(({ id, unlock }) => unlock <= Datas.role.base.level && isLive(id) && nextOf(id));

export function canTakeChance(type: number) {
  const next = isLive(type) && nextOf(type);
  return !!next && isUnlocked(next.unlock);
}
