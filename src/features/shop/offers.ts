import { LongTools } from '../../app';
import { Config, type TriggerActivityRow } from '../../config';
import { DataItem, Datas, DatasActivity, PayTools, ServerTime } from '../../data';
import { log } from '../../engine';
import { GameServerSenderNew } from '../../net';
import { PlatformCommon } from '../../platform';
import type { TriggerPaymentDTO } from '../../proto';

/** A pack that is offered now, at several prices. */
export interface Offer {
  sort: number;
  /** Those that can still be bought. */
  tiers: TriggerActivityRow[];
  /** In server seconds. */
  end: number;
}

/** What brings about an offer. */
const kind = { shortage: 1, shortageAfterUse: 2, countFallen: 3, level: 4, defeat: 5 };

const endOf = ({ lastTime, sort }: TriggerPaymentDTO) =>
  LongTools.toNumber(lastTime) + (Config.Data.TriggerActivity.find((row) => row.sort === sort)?.triggerTime ?? 0);

export const liveOffers = () =>
  Datas.TriggerInfo.trigger
    .map((record): Offer => {
      const { sort = 0, payIdList = [] } = record;
      const isLeft = (tier: TriggerActivityRow) =>
        tier.sort === sort && !payIdList.includes(tier.paymentId) && PayTools.getIsPaymnetOpen(tier.paymentId);
      return { sort, tiers: Config.Data.TriggerActivity.filter(isLeft), end: endOf(record) };
    })
    .filter(({ tiers, end }) => tiers.length && end > ServerTime.getServerTime());

/** Hears of the moments in which the player may want a pack, and has the server offer it. */
export class TriggerActivityHandler {
  /** The player has been told that he lacks an item. */
  static useItemsLess = (item: number) => offerFor(kind.shortage, ([id]) => id === item);

  /** There is too little left to do the same again. */
  static useItemThenLess = (item: number) => offerFor(kind.shortageAfterUse, ([id]) => id === item);

  static useItemThenLessNum = (item: number) =>
    offerFor(kind.countFallen, ([id, least]) => id === item && DataItem.getItemCountNum(id) <= least);

  static levelUp(level: number) {
    offerFor(kind.level, ([wanted]) => wanted === level);
    TriggerActivityHandler.triggerWuXueJiYuan();
  }

  static fightFail = () => offerFor(kind.defeat);

  /** By code and count of the day. */
  static doDayActionCount(code: number, count: number) {
    const isMeant = ([wantedCode, wantedCount]: readonly number[]) => wantedCode === code && wantedCount === count;
    return trigger(Config.Data.TriggerActivity.find(({ triggerType2 }) => triggerType2.some(isMeant)));
  }

  static triggerActivity = trigger;

  /** Each chance for a martial art is asked for once, at its level. */
  static triggerWuXueJiYuan() {
    const known = Datas.allData.kungFuChanceInfo?.kungFuChanceList ?? [];
    for (const { id, unlock } of Config.Data.kungfuChanceType) {
      if (Datas.role.base.level < unlock || known.some(({ kungfuType }) => kungfuType === id)) continue;
      log.info('触发武学机缘', id);
      GameServerSenderNew.kungFuChanceTrigger(id);
    }
  }
}

function offerFor(wanted: number, isMeant?: (parameter: readonly number[]) => boolean) {
  return trigger(
    Config.Data.TriggerActivity.find(
      ({ triggerType, triggerParam }) => triggerType.includes(wanted) && (!isMeant || triggerParam.some(isMeant)),
    ),
  );
}

/** Whether the moment counts. */
function trigger(row?: TriggerActivityRow) {
  if (!row) return false;
  const { GaoEFanLiLB } = Config.Data.ConstActivityId;
  if (!DatasActivity.isActivityBaseOpen(GaoEFanLiLB)) {
    log.info('高额返回触发：触发失败，不满足基础触发条件', GaoEFanLiLB);
    return false;
  }
  if (!PayTools.getIsPaymnetOpen(row.paymentId)) {
    log.info('高额返回触发：触发失败，商品未开启', row.paymentId);
    return false;
  }
  const record = Datas.TriggerInfo.trigger.find(({ sort }) => sort === row.sort);
  if (record && !mayComeAgain(record, row)) return false;
  log.info('高额返回触发：成功', GaoEFanLiLB);
  if (!PlatformCommon.needHidePayEntry) GameServerSenderNew.triggerPaymentEvent(row.sort);
  return true;
}

/** Not while it lasts, and then only so often a day. */
function mayComeAgain(record: TriggerPaymentDTO, { maxTriggerNum }: TriggerActivityRow) {
  const now = ServerTime.getServerTime();
  if (endOf(record) > now) return false;
  const dateOf = (stamp: number) => new Date(stamp * 1000).toDateString();
  return !record.count || record.count < maxTriggerNum || dateOf(LongTools.toNumber(record.lastTime)) !== dateOf(now);
}
