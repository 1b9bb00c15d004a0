import { calls, toast } from '../../app';
import { Config, type PaymentRow } from '../../config';
import { DataItem, Datas, PayTools } from '../../data';
import type { Button, Component, List } from '../../kit';
import { ask } from '../../net';
import { RewardAd } from '../../platform';
import { type BasePanel, ListRender } from '../../ui';
import type { UI_ComGiftBag, UI_ComOptional } from '../../ui/views/Activity';
import { ComTipsCtrl, PanelAlert } from '../dialogs';

/** What lies in a drawer: a product, or a row of `ShopItems`, which is free, sold for ingots, or given for a video. */
export type Pack = { product: PaymentRow; gift?: undefined } | { product?: undefined; gift: number };

type Drawer = UI_ComGiftBag | UI_ComOptional;

/** Periods by the column `reset`; all others are days. */
const periods: Record<number, Drawer['c_limitType']['page'] | undefined> = { 0: 'forever', 7: 'week', 8: 'activity' };

/** Values of `isBehind`: products that were bought stand behind the others, though more of them can be had. */
export const wasBoughtToday = ({ id }: PaymentRow) =>
  Datas.paymentInfo.DayReset.some(({ ProductId }) => ProductId === id);
export const wasBought = ({ id }: PaymentRow) => Datas.getPaymentBuyedNum(id) > 0;
const never = (_: PaymentRow) => false;

const isSoldOut = ({ id }: PaymentRow) => PayTools.getIsPaymentLimitBuyNum(id);

const isTaken = (gift: number) => Datas.getShopBuyedNum(gift) >= (Config.getShopItems(gift)?.limitNum || 1);

/** Products of a type that are on sale. What is sold out comes last; before it what `isBehind` says. */
function productsOf(wanted: number | undefined, isBehind: (product: PaymentRow) => boolean): Pack[] {
  const place = (product: PaymentRow) => (isSoldOut(product) ? 2 : isBehind(product) ? 1 : 0);
  return Config.Data.payment
    .filter(({ id, type }) => type === wanted && PayTools.getIsPaymnetOpen(id))
    .sort((one, other) => place(one) - place(other) || other.showIndex - one.showIndex)
    .map((product) => ({ product }));
}

/** With the gifts, which stand first until they are taken. */
export function packsOf(wanted: number | undefined, gifts: number | readonly number[], isBehind = never): Pack[] {
  const special = [gifts].flat().map((gift): Pack => ({ gift }));
  const open = special.filter(({ gift }) => !isTaken(gift!));
  return [...open, ...productsOf(wanted, isBehind), ...special.filter((pack) => !open.includes(pack))];
}

/** Draws a row without its goods, and returns those as [item, count]. */
export function drawPack(row: Drawer, pack: Pack) {
  const { product, gift = 0 } = pack;
  const goods = Config.getShopItems(gift);
  const price = goods?.price[1] ?? 0;
  const isGone = product ? isSoldOut(product) : isTaken(gift);
  const limit = product?.limit ?? goods?.limitNum ?? 0;
  const bought = product ? Datas.getPaymentBuyedNum(product.id) : Datas.getShopBuyedNum(gift);
  row.data = pack;
  (row as UI_ComGiftBag).c_free.page = product ? 'no' : isAd(pack) ? 'ad' : price > 0 ? 'diamond' : 'yes';
  row.c_get.page = isGone ? 'yes' : 'no';
  row.c_limitType.page = (product && periods[product.reset]) ?? 'day';
  row.tfName.setVars(product?.showName ?? goods?.itemName ?? '');
  row.g_limit.visible = limit > 0;
  row.tfLimitNum.setVars(Math.max(0, limit - bought));
  row.btnBuy.title = product ? PayTools.getPayNumStr(product.cost) : `${price}`;
  row.btnBuy.c_hint.page = product || price > 0 || isGone ? 'no' : 'yes';
  return product?.awards ?? goods?.items ?? [];
}

const placeById = ({ product, gift = 0 }: Pack) => {
  const isGone = product ? isSoldOut(product) : isTaken(gift);
  return (product?.id ?? gift) + (product ? 1e9 : 0) + (isGone ? 2e9 : 0);
};

/** `payType` 2: for a video. */
const isAd = ({ gift }: Pack) => Config.getShopItems(gift ?? 0)?.payType === 2;

/** Pays, takes, or has a video shown first. Ingots are spent only when the player says so. */
export function takePack(button: Button, pack: Pack, alertKey = 'giftPackBuy') {
  const { product, gift = 0 } = pack;
  if (product) return calls.shop?.buyProduct(product.id);
  const goods = Config.getShopItems(gift);
  if (!goods || isTaken(gift)) return;
  const take = () => ask(button, 'shopBuy', gift, 1);
  const [currency, price] = goods.price;
  if (isAd(pack)) RewardAd.show((watched) => watched && take());
  else if (price > DataItem.getItemCountNum(currency)) ComTipsCtrl.showItemLess(currency);
  else if (price > 0)
    PanelAlert.showWithKeyContentsArgs(
      alertKey,
      Config.Data.Lang.buyGiftPack,
      () => (isTaken(gift) ? undefined : [price, goods.itemName]),
      take,
    );
  else take();
}

/** What a list of packs offers. */
export interface Offer {
  /** Rows of `ShopItems`. */
  gifts: number | readonly number[];
  /** `type` of the products in `payment`, if there are any. */
  type?: number;
  isBehind?: (product: PaymentRow) => boolean;
  /** Gifts and products stand by their ids, and what is sold out behind the gifts that were taken. */
  isById?: boolean;
  /** Key of "don't ask again" before a purchase. */
  alertKey?: string;
  /** For how long its limits hold, where its rows do not say it. */
  period?: Drawer['c_limitType']['page'];
  /** Why nothing can be had yet. */
  lock?: string;
}

/**
 * The tab of an event's packs: gifts and what is sold. In `onInit` of the screen:
 * `this.packs = new PackList(this, body.listGiftBag, { gifts: Config.Data.ConstShopId.FreeZhanBu, type: 21 })`, in
 * `update()`: `this.packs.update()`.
 */
export class PackList {
  private packs: Pack[] = [];

  constructor(
    screen: BasePanel<Component>,
    private readonly list: List<UI_ComGiftBag>,
    public offer: Offer,
  ) {
    list.itemRenderer = (i, row) => {
      ListRender.render_UI_ComFundIcon(row.list, drawPack(row, this.packs[i]));
      if (this.offer.lock) row.btnBuy.c_hint.page = 'no';
      // Gifts come each day.
      if (this.offer.period && row.c_free.page === 'diamond') row.c_limitType.page = this.offer.period;
    };
    screen.addStageListItemClick(list, (row, { initiator }) => {
      const { btnBuy, btnNormalAD, data } = row;
      if (initiator !== btnBuy && initiator !== btnNormalAD) return;
      if (this.offer.lock) toast(this.offer.lock);
      else takePack(initiator as Button, data, this.offer.alertKey);
    });
  }

  update() {
    const { type, gifts, isBehind, isById } = this.offer;
    this.packs = packsOf(type, gifts, isBehind);
    if (isById) this.packs.sort((one, other) => placeById(one) - placeById(other));
    this.list.numItems = this.packs.length;
  }
}
