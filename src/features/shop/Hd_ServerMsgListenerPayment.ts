/*
 * Takes a purchase from the server's order to the delivered goods. An order is looked up in the
 * payment table and handed to pay; the delivery comes later as a message of its own, which ends
 * the waiting mask, books the purchase in Datas.paymentInfo and then redraws the panels that sell.
 * The mask has one shared timer, and the order ids already handled are kept in memory. Choices for
 * self-made packs and level-ups pass through here too.
 */
import { LongTools } from '../../app';
import { Config, type PaymentRow } from '../../config';
import { DataLocal, Datas, ServerTime } from '../../data';
import { log, timer } from '../../engine';
import { type Handlers, netEvents, ServerMsgListener } from '../../net';
import { pay, trackBusiness } from '../../platform';
import { type BuyProductRecord, ProtoData } from '../../proto';
import { type PanelKey, PanelManager, refreshPanel } from '../../ui';
import { TriggerActivityHandler } from './offers';
import { showGoods } from './showGoods';
import { tracks } from './tracks';

/** They show what has been bought, or sell. */
// biome-ignore format: a list
const sellers: readonly PanelKey[] = [
  'PanelActPayChaoZhi', 'PanelActLeiChong', 'PanelActPayNormal', 'PanelActPayCardMonth', 'PanelActPayCardLife',
  'PanelQiYu', 'PanelActChunJie', 'PanelActPayQianZhuang', 'PanelActPayJuBaoPen', 'PanelEquipPosBuy',
  'PanelForgeEquip', 'PanelActOpenServerFest', 'PanelActFuYuan', 'PanelActLinMo', 'PanelAcCuZhiWuDe',
  'PanelActShouYe', 'PanelActMoLi', 'PanelActZhanBu', 'PanelChessWarGift', 'PanelAcCuZhiQiuMing', 'PaneloXiWarGift',
  'PanelBoXiMain', 'PanelBoXiFight', 'PanelTongRenGift', 'PanelTongRenFight', 'PanelShiWangMain', 'PanelShiWangGift',
  'PanelActFirstPayNew', 'PanelGaoEFanLi', 'PanelActQIYaoNew', 'PanelActQIYao',
];

/** The host's own payment screen takes a moment to appear, in ms. */
const storeOpens = 2000;

const celebration = 1500;

/** Orders whose goods are here: the server may tell twice. */
const delivered = new Set<string>();

/**
 * Handle of the timer that will take the mask away. It is cancelled before another is set, so at
 * most one is pending, and it counts from the latest call.
 */
let ending = 0;

function endWaiting() {
  timer.cancel(ending);
  PanelManager.disposePanelByKey('PanelLoading');
}

/** A delivery ends it sooner; the mask of the next purchase is then none of its business. */
function endWaitingSoon() {
  timer.cancel(ending);
  ending = timer.once(storeOpens, endWaiting);
}

/** Purchases: orders go to the host's store, and paid goods arrive. */
export class Hd_ServerMsgListenerPayment extends ServerMsgListener {
  protected readonly handlers = {
    async RequestPayment({ productId = 0, gameOrderId = '' }) {
      const product = Config.getpayment(productId);
      if (!product) return log.error('商品不存在', productId);
      log.info('Purchase gameOrderId:', gameOrderId, productId);
      // Saved before pay begins, so a purchase that breaks off halfway leaves the flag set.
      // NotifyPayment clears it when the goods arrive, except for a delivery marked isJiaoZi.
      DataLocal.data.needRechargeQuery = true;
      DataLocal.save();
      await pay(product, gameOrderId);
      endWaitingSoon();
    },

    PayToken: endWaitingSoon,

    NotifyPayment({ productId = 0, orderId = '', rewards = [], isJiaoZi, ...totals }) {
      log.info('服务器发货通知:', productId, orderId);
      endWaiting();
      if (!isJiaoZi) {
        trackBusiness('PaySuccess', { orderId: `${productId}` });
        DataLocal.data.needRechargeQuery = false;
        DataLocal.save();
      }
      // Without this a repeated message would count the purchase twice in book and show the goods
      // again. A message with no orderId is never taken for a repeat.
      if (orderId && delivered.has(orderId)) return;
      delivered.add(orderId);
      const { chargeCost = 0, chargeDay = 0, moLiChargeCost = 0 } = totals;
      // The message brings totals, not increments, so they overwrite the old values; a total left
      // out becomes 0.
      Object.assign(Datas.paymentInfo, { AllCost: chargeCost, ChargeDay: chargeDay });
      if (ProtoData.instance.moLiInfo) ProtoData.instance.moLiInfo.paymentNum = moLiChargeCost;
      const product = Config.getpayment(productId);
      if (product) book(product);
      else log.error('商品不存在', productId);
      showGoods(rewards);
      // Comes after book, so that the panels redraw with the new counts. An unknown product is
      // logged, but its rewards are still shown.
      sellers.forEach(refreshPanel);
      netEvents.emit('activities');
    },

    OptionalSelect({ productId = 0, selectId = [] }) {
      const choices = Datas.paymentInfo.OptionalSelect;
      // The new choice replaces the old one whole, one piece of each: [4, 9] becomes { key: 4,
      // val: 1 } and { key: 9, val: 1 }.
      const select = selectId.map((key) => ({ key, val: 1 }));
      const known = choices.find(({ ProductId }) => ProductId === productId);
      if (known) known.select = select;
      else choices.push({ ProductId: productId, select });
      refreshPanel('PanelActPayChaoZhi');
    },

    /** The level is celebrated first. */
    NotifyLevelUp: ({ level = 0 }) => void timer.once(celebration, () => TriggerActivityHandler.levelUp(level)),

    ...tracks,
  } satisfies Handlers;
}

/** Counts a purchase where `Datas.getPaymentBuyedNum` looks for it, and what else depends on it. */
function book({ id, limit, reset, type }: PaymentRow) {
  const { AllBuy, DayReset, WeekReset } = Datas.paymentInfo;
  // A product without a limit is counted in AllBuy, whatever its reset. With one, reset picks the
  // list: at limit 3 and reset 7, a BuyCount of 1 in WeekReset becomes 2. Any other reset finds no
  // list, and nothing is counted.
  const counts: BuyProductRecord[] | undefined = limit ? { 0: AllBuy, 1: DayReset, 7: WeekReset }[reset] : AllBuy;
  const known = counts?.find(({ ProductId }) => ProductId === id);
  if (known) known.BuyCount = (known.BuyCount ?? 0) + 1;
  else counts?.push({ ProductId: id, BuyCount: 1 });

  const now = ServerTime.getServerTime();
  if (id === Config.Data.ConstPaymentId.FuYuan) Datas.timeRecord.lastFuYuanPayTime = LongTools.numberToLong(now);
  if (type === firstRecharge) Datas.numRecord.firstPayTimes.push({ key: id, val: now });
  // An offer notes the payment only while its sort is among the triggered ones. The ids go into a
  // new array, which also covers a missing payIdList.
  const offer = Config.Data.TriggerActivity.find(({ paymentId }) => paymentId === id);
  const shown = offer && Datas.TriggerInfo.trigger.find(({ sort }) => sort === offer.sort);
  if (shown) shown.payIdList = [...(shown.payIdList ?? []), id];
}

/** Type of the products of the first recharge. */
const firstRecharge = 3;
