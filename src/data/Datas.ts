import { App, calls, type Int64Like, LongTools } from '../app';
import { Config, Const } from '../config';
import type * as Proto from '../proto';
import { ProtoData } from '../proto';
import { type Complete, complete } from './complete';

import { DataLocal } from './DataLocal';
import { neutral } from './neutral';
import { RoleStore } from './RoleStore';
import { ServerTime } from './ServerTime';

type Neutral = typeof neutral;
type RoleBase = Complete<Proto.GamerMain, Neutral['roleBase']>;
type Role = Complete<Proto.RoleDTO, Neutral['role']>;
type AllData = Complete<Proto.AllInfoDTO, Neutral['allData']> & {
  divine?: Complete<Proto.DivineEventDTO, Neutral['divine']>;
};
type PaymentInfo = Complete<Proto.PaymentInfo, Neutral['paymentInfo']>;

const day = 86400;
/** Types of `payment` rows that the QiYao event counts itself. */
const qiYaoGifts = [19, 20, 21, 22];

/**
 * The player state. The login fills it, the listeners of the features keep it up to date, all others only read. Its
 * records are shared: a change is seen by everybody. Records are undefined until the first login data have come.
 */
export class Datas {
  /** Who has logged in. */
  static roleBase: RoleBase;
  static role: Role;
  /** What the features have of their own. */
  static allData: AllData;
  static numRecord: Complete<Proto.NumberRecord, Neutral['numRecord']>;
  static timeRecord: Proto.TimeRecord;
  static paymentInfo: PaymentInfo;
  static bankInfo: Complete<Proto.BankDTO, Neutral['bankInfo']>;
  /** How often each row of `ShopItems` was bought. */
  static shopInfo: Proto.IntKvDTO[];
  static exerciseInfo: Complete<Proto.ExerciseDTO, Neutral['exerciseInfo']>;
  static TriggerInfo: Complete<Proto.TriggerDTO, Neutral['TriggerInfo']>;
  static TongJiLingInfo: Complete<Proto.BountyDTO, Neutral['TongJiLingInfo']>;
  static mailList: Proto.MailDTO[] = [];
  /** When the server opened, in seconds. */
  static serverStartTm = 0;
  /** The state has been filled at least once. */
  static loginDataGeted = false;

  static chessAllData?: Proto.GamerChessWarInfoS2C;
  // The lion-king contest.
  static lionKingGangInfo?: Proto.LionKingGangBaseInfoToClient;
  static members?: Proto.RankDataDTO;
  static gangs?: Proto.GangRankDataDTO[];
  static myGangRank_sw = 0;
  static maxNum_sw = 0;

  /** The next guild that the server sends is another one, which the player looks at. */
  static gangInfoLook = false;
  /** The next properties that the server sends are for a player's card and open no screen. */
  static cardAsksProps = false;
  /** The next bronze-men team that the server sends opens in the short form. */
  static tongrenTeamInfo_simple = false;

  /** May give commands to the server, which checks it at each of them. */
  static get isDeveloper() {
    return App.isDebug && !!Datas.roleBase?.isGmUser;
  }

  /** For what is kept for high levels: the last level of the game is always high enough. */
  static hasLevel(level: number) {
    return Datas.role.base.level >= Math.min(level, Config.Data.RoleExp.at(-1)!.id);
  }

  static setRoleBase(main?: Proto.GamerMain) {
    Datas.roleBase = complete(main, neutral.roleBase);
  }

  static setRoleData(role?: Proto.RoleDTO) {
    Datas.role = complete(role, neutral.role);
    const { base, forging } = Datas.role;
    base.realmId ||= Config.Data.RealmTable[0]?.id ?? 0;
    RoleStore.roleId = base.id;
    Datas.setRoleForgingData(forging);
  }

  static setRoleForgingData(forging?: Proto.ForgingDTO) {
    if (!forging) return;
    const { level, count, buyEquipBlank } = complete({ ...forging }, neutral.role.forging);
    Object.assign(Datas.role.forging, { level: level || 1, count, buyEquipBlank });
  }

  static setAllData(allinfo?: Proto.AllInfoDTO) {
    Datas.allData = completeAllData(allinfo);
  }

  /** Puts newer records in the place of those from the login, completed alike: `updateAllData({ skin })`. */
  static updateAllData(records: Proto.AllInfoDTO) {
    completeAllData(Object.assign(Datas.allData, records));
  }

  static setNumberRecorder(record?: Proto.NumberRecord) {
    Datas.numRecord = complete(record, neutral.numRecord);
  }

  static setTimeRecorder(record: Proto.TimeRecord = {}) {
    Datas.timeRecord = record;
  }

  static setPaymentInfo(info?: Proto.PaymentInfo) {
    Datas.paymentInfo = complete(info, neutral.paymentInfo);
  }

  static setShopInfo(bought: Proto.IntKvDTO[] = []) {
    Datas.shopInfo = bought;
  }

  static setBankInfo(bank?: Proto.BankDTO) {
    Datas.bankInfo = complete(bank, neutral.bankInfo);
  }

  static setExerciseInfo(exercise?: Proto.ExerciseDTO) {
    Datas.exerciseInfo = complete(exercise, neutral.exerciseInfo);
  }

  static setTriggerInfo(trigger?: Proto.TriggerDTO) {
    Datas.TriggerInfo = complete(trigger, neutral.TriggerInfo);
  }

  static setTongJiLingInfo(bounty?: Proto.BountyDTO) {
    Datas.TongJiLingInfo = complete(bounty, neutral.TongJiLingInfo);
  }

  /** A companion that comes for the first time is marked as new; save that with `DataLocal.save()`. */
  static updateFriend(book: Proto.Book) {
    const known = Datas.allData.books.find(({ id }) => id === book.id);
    if (known) Object.assign(known, { bGet: book.bGet, level: book.level });
    else {
      Datas.allData.books.push(book);
      DataLocal.data.newFriendIds.push(book.id!);
    }
  }

  static updateSkillData(skill: Proto.SkillDTO) {
    const { skills } = Datas.allData.skill;
    const known = skills.find(({ tplId }) => tplId === skill.tplId);
    if (known) Object.assign(known, { level: skill.level, rank: skill.rank });
    else skills.push(skill);
  }

  /** Only the first group is in use. */
  static updateSkillGroupData(group: Proto.SkillGroupDTO) {
    Datas.allData.skill.groups[0] = group;
  }
  static readonly updateUseKungfuGroup = Datas.updateSkillGroupData;

  static getUseKungfuGroup() {
    return Datas.allData.skill.groups[0] ?? null;
  }

  static getShopBuyedNum(shopItemId: number) {
    return countOf(Datas.shopInfo, shopItemId);
  }

  /** @contract */
  static getExeciseUseNum(itemId: number) {
    return countOf(Datas.exerciseInfo.UseItemCount, itemId);
  }

  /** How often a product counts as bought, within the time that its row sets. */
  static getPaymentBuyedNum(productId: number): number {
    if (productId === Config.Data.ConstPaymentId.FuYuan) {
      const { lastFuYuanPayTime, fuYuanStartTime } = Datas.timeRecord;
      const paid = LongTools.toNumber(lastFuYuanPayTime);
      return paid >= LongTools.toNumber(fuYuanStartTime) && ServerTime.getServerTime() - paid < 7 * day ? 1 : 0;
    }
    const product = Config.getpayment(productId);
    if (!Datas.paymentInfo || !product) return 0;
    if (qiYaoGifts.includes(product.type)) {
      const gifts = ProtoData.instance.qiYaoEventInfo?.eventData?.gift;
      return gifts?.find(({ giftId }) => giftId === productId)?.count ?? 0;
    }
    const { AllBuy, DayReset, WeekReset } = Datas.paymentInfo;
    const bought = product.limit ? { 0: AllBuy, 1: DayReset, 7: WeekReset }[product.reset] : AllBuy;
    return bought?.find(({ ProductId }) => ProductId === productId)?.BuyCount ?? 0;
  }

  /** 1 on the day of the opening. */
  static get serverOpenDay() {
    return daysSince(Datas.serverStartTm);
  }

  static get roleCreatedDay() {
    return daysSince(Datas.roleBase.create);
  }

  static get isMonthVip() {
    return ServerTime.getServerTime() < LongTools.toNumber(Datas.timeRecord.monthCardTime);
  }

  static get isLifeVip() {
    return Datas.getPaymentBuyedNum(Const.paymentIds.cardLife) > 0;
  }

  static get isVip() {
    return Datas.isMonthVip || Datas.isLifeVip;
  }

  /** @contract */
  static get vipLevel() {
    return Datas.isLifeVip ? 2 : Datas.isMonthVip ? 1 : 0;
  }

  static get isMonthCardRewardGeted() {
    return isToday(Datas.timeRecord.lastMonthCardTime);
  }

  static get isLifeCardRewardGeted() {
    return isToday(Datas.timeRecord.lastPermanentCardTime);
  }

  /** The Star-Picking Tower may be run up at one go: it is open, still new, and far below the player. */
  static get zxlCanQuackPass() {
    const { ConstSysOpenId, ZxlLevels } = Config.Data;
    return (
      !calls.data?.getSysOpenInfo(ConstSysOpenId.JiangHu_ZhaiXL) &&
      !Datas.allData.pickStarInfo.stageId &&
      Datas.role.base.realmId > ZxlLevels[0].Realm
    );
  }

  static get canExerciseByLevelExpRealm() {
    return Datas.canLevelUp || !Datas.isExpFull || Datas.realmCanForceExercise;
  }

  /** There is enough experience for the next level. */
  static get isExpFull() {
    const { level, exp } = Datas.role.base;
    return exp >= (Config.getRoleExp(level)?.toNextNeed ?? Number.POSITIVE_INFINITY);
  }

  static get canLevelUp() {
    return Datas.role.base.level < (realm()?.levelLimit ?? 0);
  }

  static get realmCanForceExercise() {
    return realm()?.practiceLimit !== 1;
  }
}

function completeAllData(allinfo?: Proto.AllInfoDTO): AllData {
  const allData = complete(allinfo, neutral.allData);
  if (!allData.skill.groups.length) allData.skill.groups.push({});
  if (allData.divine) complete(allData.divine, neutral.divine);
  return allData as AllData;
}

const realm = () => Config.getRealmTable(Datas.role.base.realmId);

const countOf = (counts: readonly Proto.IntKvDTO[] | undefined, id: number) =>
  counts?.find(({ key }) => key === id)?.val ?? 0;

/** Each day that has begun counts. */
const daysSince = (time: Int64Like) => Math.ceil((ServerTime.getServerTime() - LongTools.toNumber(time)) / day);

/** The server's day, which ends with its daily reset. */
const isToday = (time: Int64Like) => ServerTime.dayEndTm - LongTools.toNumber(time) < day;
