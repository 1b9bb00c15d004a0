import { DateTimeTools, LongTools } from '../app';
import { type BankListRow, Config } from '../config';
import { host, log } from '../engine';
import type { ActivityType } from '../proto';
import { Datas } from './Datas';
import { ServerTime } from './ServerTime';

const day = 86400;

/** Which activities are open to the player, and where something waits in them. */
export class DatasActivity {
  /** By its row in `ActivityList`; events that the server opens have their own word, too. */
  static isActivityBaseOpen(id: number) {
    const activity = Config.getActivityList(id);
    if (!activity) log.error('配置中不存在的活动，id:', id);
    return !!activity && isOnThisHost(activity.platform) && isReached(activity) && isTime(activity.resetId, id);
  }

  /** Seconds until it begins anew; with `startTime`, counted from the midnight before that. */
  static getActResetLessTm(id: number, startTime = -1) {
    const period = Config.getEventTime(Config.getActivityList(id)?.resetId ?? 0)?.resetType ?? 0;
    const rest = (length: number) => length - ((ServerTime.getServerTime() - midnightBefore(startTime)) % length);
    if ([1, 11].includes(period)) return ServerTime.getDayRemainTime();
    if ([2, 21].includes(period)) return startTime < 0 ? ServerTime.getWeekRemainTime() : rest(7 * day);
    if ([3, 31].includes(period)) return startTime < 0 ? ServerTime.getMonthRemainTime() : rest(30 * day);
    return 0;
  }

  /** In server seconds; -1: it has no end. */
  static getActivityEndTime(id: number) {
    const { resetId = 0, stopServerOpenDay = 0 } = Config.getActivityList(id) ?? {};
    return !resetId && stopServerOpenDay > 0 ? Datas.serverStartTm + day * stopServerOpenDay : -1;
  }

  /** Of events that the server opens by itself. */
  static isHeld(type: ActivityType) {
    return !!heldEvent(type)?.isOpen;
  }

  /** In server seconds; 0: it has not told. */
  static getHeldEnd(type: ActivityType) {
    return LongTools.toNumber(heldEvent(type)?.endTime);
  }

  // The bank's funds, rows of `BankList`

  /** How far the player is on the track of a fund; -1 for an unknown one. */
  static getBankNowValue(valueType: number) {
    return tracks[valueType]?.now() ?? -1;
  }

  /** What a step of it asks for, on the same scale. */
  static getBankNeedValue(valueType: number, needValue: number) {
    return tracks[valueType]?.step?.(needValue) ?? needValue;
  }

  static getBankHasCanGet(bank: BankListRow) {
    const rewards = rewardsOf(bank);
    if (!rewards.length) return false;
    const now = DatasActivity.getBankNowValue(rewards[0].valueType);
    const isBought = Datas.getPaymentBuyedNum(bank.paymentId) > 0;
    const { lastBaseAwardId = 0, lastSuperAwardId = 0 } = takenFrom(bank) ?? {};
    return rewards.some(
      ({ id, valueType, needValue }) =>
        now >= DatasActivity.getBankNeedValue(valueType, needValue) &&
        (id > lastBaseAwardId || (isBought && id > lastSuperAwardId)),
    );
  }

  static getBankAllGeted(bank: BankListRow) {
    const taken = takenFrom(bank);
    if (!taken || !Datas.getPaymentBuyedNum(bank.paymentId)) return false;
    const { lastBaseAwardId = 0, lastSuperAwardId = 0 } = taken;
    return rewardsOf(bank).every(({ id }) => id <= lastBaseAwardId && id <= lastSuperAwardId);
  }

  /** Open, not used up, and the fund before it is. */
  static isBankOffered(bank: BankListRow) {
    if (!DatasActivity.isActivityBaseOpen(bank.activityId) || DatasActivity.getBankAllGeted(bank)) return false;
    const before = bank.preId > 0 && Config.getBankList(bank.preId);
    return !before || DatasActivity.getBankAllGeted(before);
  }

  // The first recharge, rows of `FirstPay`

  /** 0 not yet, 1 can be taken, 2 taken. */
  static getFirstPaySubAwardItemGetState(id: number): 0 | 1 | 2 {
    const award = Config.getFirstPay(id);
    if (Datas.numRecord.firstPayRecIds.includes(id)) return 2;
    if (!award || !Datas.getPaymentBuyedNum(award.paymentId)) return 0;
    const paidAt = Datas.numRecord.firstPayTimes.find(({ key }) => key === award.paymentId)?.val;
    const days = paidAt && Math.floor((ServerTime.getServerTime() - midnightBefore(paidAt)) / day) + 1;
    const holds = ([kind, value]: readonly number[]) =>
      kind === 1 ? days! >= value : kind === 2 && Datas.role.base.level >= value;
    return !paidAt || award.cond.some(holds) ? 1 : 0;
  }

  static getFirstPaySubAwardHasCanGet(paymentId: number) {
    return Config.Data.FirstPay.some((award) => award.paymentId === paymentId && canTake(award));
  }

  static get firstPaySubAwardHasCanGet() {
    return Config.Data.FirstPay.some(canTake);
  }

  static get firstPaySubAwardAllGeted() {
    return Config.Data.FirstPay.every(({ id }) => Datas.numRecord.firstPayRecIds.includes(id));
  }

  // The treasure bowl, and the supplies of the day

  static get hasDaySupplyCanGet() {
    const passed = ServerTime.getDayPassSec();
    const open = Config.Data.ActDaySupply.filter(({ daySec }) => daySec <= passed);
    return open.length > Datas.numRecord.dailyApBuyCount;
  }

  static jubaopenIsGeted(id: number) {
    return ((Datas.numRecord.jubaoAwardMask >>> (id - 1)) & 1) === 1;
  }

  static get hasJubaopenCanGet() {
    return Config.Data.ActJubaopan.some(
      ({ id, payId, proValue }) =>
        Datas.numRecord.jubaoAccNum >= proValue &&
        !DatasActivity.jubaopenIsGeted(id) &&
        (!payId || Datas.getPaymentBuyedNum(payId) > 0),
    );
  }

  /** The next level of the inner-power scripture can be read. */
  static get hasNeiGongMiJiRed() {
    const { IsPay, secretScriptureLevel = 0, secretScriptureCount = 0 } = Datas.allData.secretScriptureInfo ?? {};
    if (!IsPay) return false;
    return Config.Data.secretScripture.some(
      ({ id, need }) => id > secretScriptureLevel && need <= secretScriptureCount,
    );
  }
}

const heldEvent = (type: ActivityType) =>
  Datas.allData.activityIsOpen?.find(({ activityType }) => activityType === type);

type Activity = NonNullable<ReturnType<typeof Config.getActivityList>>;

/** 1: only in the apps, 2: only in WeChat. */
function isOnThisHost(platform: number) {
  if (platform === 1) return host.kind === 'ios' || host.kind === 'android';
  return platform !== 2 || host.kind === 'wechat';
}

/** By the column that sets the limit: how far the player is, or the server. */
const progress = {
  startServerOpenDay: () => Datas.serverOpenDay,
  limitCreateRole: () => Datas.roleCreatedDay,
  limitMainTaskId: () => Datas.role.mainTask?.taskId ?? 0,
  limitPassStage: () => Datas.allData.stage.stageId,
  limitPassPickStar: () => Datas.allData.pickStarInfo.maxStageId,
  showLevel: () => Datas.role.base.level,
  limitLevel: () => Datas.role.base.level,
};
const limits = Object.keys(progress) as (keyof typeof progress)[];

function isReached(activity: Activity) {
  if (activity.stopServerOpenDay > 0 && Datas.serverOpenDay > activity.stopServerOpenDay) return false;
  return limits.every((limit) => activity[limit] <= 0 || progress[limit]() >= activity[limit]);
}

function isTime(ruleId: number, activityId: number) {
  if (!ruleId) return true;
  const rule = Config.getEventTime(ruleId);
  if (!rule) {
    log.error('活动的时间规则不存在', activityId, ruleId);
    return false;
  }
  const { startTime, stopTime, resetType, dayParams } = rule;
  const passed = ServerTime.getDayPassSec();
  if (startTime > 0 && stopTime > 0 && (passed < startTime || passed >= stopTime)) return false;
  if (resetType === 2) return dayParams.includes(ServerTime.getDayOfWeek());
  return resetType !== 3 || dayParams.includes(ServerTime.getDayOfMonth());
}

function midnightBefore(stamp: number) {
  return new Date(DateTimeTools.getDateBySecTemp(stamp)).setHours(0, 0, 0, 0) / 1000;
}

interface Track {
  now(): number;
  /** Where the numbers of its steps are ids. */
  step?(id: number): number;
}

const placeIn = (rows: readonly { id: number }[], id: number) => rows.findIndex((row) => row.id === id) + 1;

/** What a fund pays by. */
const tracks: Record<number, Track | undefined> = {
  2: { now: () => Datas.role.base.level },
  3: {
    now: () => placeIn(Config.Data.Level, Datas.allData.stage.stageId),
    step: (stage) => placeIn(Config.Data.Level, stage),
  },
  4: { now: () => Datas.role.forging.level },
  26: {
    now: () => placeIn(Config.Data.ZxlLevels, Datas.allData.pickStarInfo.maxStageId),
    step: (floor) => placeIn(Config.Data.ZxlLevels, floor),
  },
  31: { now: () => Datas.allData.books.length },
  53: { now: () => Datas.allData.skill.skills.length },
};

const rewardsOf = ({ id }: BankListRow) => Config.Data.BankReward.filter(({ bankId }) => bankId === id);
const takenFrom = ({ id }: BankListRow) => Datas.bankInfo.GetAwardInfo.find(({ bankId }) => bankId === id);
const canTake = ({ id }: { id: number }) => DatasActivity.getFirstPaySubAwardItemGetState(id) === 1;
