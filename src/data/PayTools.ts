import { App } from '../app';
import { Config, Const } from '../config';
import { Datas } from './Datas';
import { DatasActivity } from './DatasActivity';

/** By kind: what has to be reached. */
const rules: Record<number, ((value: number) => boolean) | undefined> = {
  1: (level) => Datas.role.base.level >= level,
  2: (realm) => Datas.role.base.realmId >= realm,
  3: (task) => (Datas.role.mainTask?.taskId ?? 0) >= task,
  4: (day) => Datas.serverOpenDay >= day,
  5: (product) => Datas.getPaymentBuyedNum(product) > 0,
};

/** A choice that the player has not made yet. */
const open = () => [-1, 1];

/** What every screen that sells for money asks about a product, a row of `payment`. */
export class PayTools {
  /** On sale for this player. */
  static getIsPaymnetOpen(productId: number) {
    const product = Config.getpayment(productId);
    if (!product) return false;
    const { unlock, unlockpay, unlockLogic } = product;
    const isAnyEnough = unlockLogic === 1;
    if (unlockpay) {
      const isReached = Datas.paymentInfo.AllCost >= unlockpay;
      if (isReached === isAnyEnough) return isReached;
    }
    if (!unlock.length) return true;
    return isAnyEnough ? unlock.some(PayTools.isLimitByRule) : unlock.every(PayTools.isLimitByRule);
  }

  /** Whether a rule holds: [kind, value]. */
  static isLimitByRule(this: void, [kind, value]: readonly number[]) {
    return rules[kind]?.(value) ?? false;
  }

  /** Sold out for now, or for ever. */
  static getIsPaymentLimitBuyNum(productId: number) {
    const limit = Config.getpayment(productId)?.limit ?? 0;
    return limit > 0 && Datas.getPaymentBuyedNum(productId) >= limit;
  }

  /** What the player has chosen for a pack; with `fill`, its open choices are there as item -1. */
  static getPaymentSelectedItems(productId: number, fill = false) {
    const chosen = chosenFor(productId).map(({ award }) => award);
    return fill ? filled(chosen, productId, open) : chosen;
  }

  /** The same by rows of `DiyAwardsPool`, with -1 for open choices. */
  static getPaymentSelectedIds(productId: number) {
    const chosen = chosenFor(productId).map(({ id }) => id);
    return filled(chosen, productId, () => -1);
  }

  /** A price as players read it: 650 is ¥6.5. */
  static getPayNumStr(amount: number, divisor = 100) {
    return (App.isCnRMB ? '¥' : '$') + Math.round((amount * 100) / divisor) / 100;
  }

  /** What a product costs, the same way. */
  static priceOf(productId: number) {
    return PayTools.getPayNumStr(Config.getpayment(productId)?.cost ?? 0);
  }

  // Whether something waits

  static get hasRedZiXuan() {
    return isFreeOpen(Const.shopItemsIds.ZiXuanFree);
  }

  static get hasRedChaoZhi() {
    return isFreeOpen(Const.shopItemsIds.ChaoZhiFree);
  }

  static get hasRedLeiChong() {
    const { XinShouLeiChongHD } = Config.Data.ConstActivityId;
    if (!DatasActivity.isActivityBaseOpen(XinShouLeiChongHD)) return false;
    return isFreeOpen(Const.shopItemsIds.LeiChongFree) || PayTools.hasRedLeiChongPay;
  }

  static get hasRedLeiChongPay() {
    const { XinShouLeiChongHD } = Config.Data.ConstActivityId;
    if (!DatasActivity.isActivityBaseOpen(XinShouLeiChongHD)) return false;
    const { lastAccPayAwardId } = Datas.numRecord;
    return Config.Data.PayLeiji.some(({ id, cost }) => id > lastAccPayAwardId && Datas.paymentInfo.AllCost >= cost);
  }
}

const isFreeOpen = (shopItemId: number) => !Datas.getShopBuyedNum(shopItemId);

function chosenFor(productId: number) {
  const [pool] = Config.getpayment(productId)?.diyAwards ?? [];
  const { select = [] } = Datas.paymentInfo.OptionalSelect.find(({ ProductId }) => ProductId === productId) ?? {};
  const rows = select.map(({ key }) => Config.getDiyAwardsPool(key ?? 0));
  return rows.filter((row): row is NonNullable<typeof row> => row?.typeId === pool);
}

function filled<Choice>(chosen: readonly Choice[], productId: number, empty: () => Choice) {
  const [, count = 0] = Config.getpayment(productId)?.diyAwards ?? [];
  return Array.from({ length: count }, (_, i) => chosen[i] ?? empty());
}

/** The packs of the first recharge are offered one after the other. */
export class ConfigPay {
  /** The one on offer now; null when all are bought. */
  static getNowShouChongPayConf() {
    const bought = new Set(Datas.paymentInfo.AllBuy.map(({ ProductId }) => ProductId));
    return firstRecharges().find(({ id }) => !bought.has(id)) ?? null;
  }
}

/** The products of the first recharge, in their order. */
export const firstRecharges = () =>
  Config.Data.payment.filter(({ type }) => type === 3).sort((one, other) => one.id - other.id);
