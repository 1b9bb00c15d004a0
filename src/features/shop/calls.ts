import { calls, toast } from '../../app';
import { Config } from '../../config';
import { ConfigPay, DataLocalDay, Datas, DatasActivity } from '../../data';
import { PlatformCommon } from '../../platform';
import { openPanel } from '../../ui';
import { offerAtRest } from '../../widgets/event/offerAtRest';
import { TriggerActivityHandler } from './offers';
import { Purchase } from './Purchase';

/** Buys a row of `payment`. */
export const buyProduct = (paymentId: number, _productId?: string): void => Purchase.instance.buyProduct(paymentId);

/** Asks how many of a row of `ShopItems` he wants, unless it is sold out for today. */
export function buyGoods(id: number): void {
  const limit = Config.getShopItems(id)?.limitNum ?? 0;
  if (Datas.getShopBuyedNum(id) >= limit) toast(Config.Data.Lang.buyItemLimit);
  else openPanel('PanelBuyItem', (panel) => panel.setShowItemId(id));
}

/** Hears how often the player has done something today, by the code of the rebate packs. */
export function countOfDay(code: number, count: number): void {
  TriggerActivityHandler.doDayActionCount(code, count);
}

const isFirstRechargeOpen = () =>
  DatasActivity.isActivityBaseOpen(Config.Data.ConstActivityId.XinShouShouChongHL) &&
  !!ConfigPay.getNowShouChongPayConf();

/** The player has lost a battle: once a day beginners hear of the first recharge, else there may be a pack to offer. */
export function offerAfterDefeat(): void {
  if (PlatformCommon.needHidePayEntry || calls.guide?.isStrict() || calls.forge?.willReportFull()) return;
  const [from, end] = Config.Data.ConstClient.alertShouChongLevelLimit;
  const { level } = Datas.role.base;
  const isBeginner = level >= from && level < end;
  if (!DataLocalDay.data.shouChongAlerted && isBeginner && isFirstRechargeOpen()) {
    DataLocalDay.data.shouChongAlerted = true;
    offerAtRest('PanelActFirstPayNew', isFirstRechargeOpen);
  } else TriggerActivityHandler.fightFail();
}

/** The player lacks an item: there may be a pack to offer. */
export function offerMissing(itemId: number): void {
  TriggerActivityHandler.useItemsLess(itemId);
}

/** What the player has just done leaves too little of an item to do it again. */
export function offerAfterUse(itemId: number): void {
  TriggerActivityHandler.useItemThenLess(itemId);
}
