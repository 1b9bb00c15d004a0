import { calls } from '../../app';
import { Config, type PaymentRow } from '../../config';
import { Datas, PayTools } from '../../data';
import type { Button, Component, List } from '../../kit';
import { ask } from '../../net';
import { type BasePanel, ListRender } from '../../ui';
import type { UI_ComGiftBag, UI_ComOptional } from '../../ui/views/Activity';

/** What lies in a drawer: a product, or the gift that is free each day. */
export type Pack = { product: PaymentRow; gift?: undefined } | { product?: undefined; gift: number };

type Drawer = UI_ComGiftBag | UI_ComOptional;

/** Periods by the column `reset`; all others are days. */
const periods: Record<number, Drawer['c_limitType']['page'] | undefined> = { 0: 'forever', 7: 'week', 8: 'activity' };

/** Ways to place what was bought, though more of it can be had, behind the others. */
export const wasBoughtToday = ({ id }: PaymentRow) =>
  Datas.paymentInfo.DayReset.some(({ ProductId }) => ProductId === id);
export const wasBought = ({ id }: PaymentRow) => Datas.getPaymentBuyedNum(id) > 0;
const never = () => false;

const isSoldOut = ({ id }: PaymentRow) => PayTools.getIsPaymentLimitBuyNum(id);

/**
 * Products of a type that are on sale, with the free gift first until it is taken. What is sold out comes last; before it
 * what `isBehind` says.
 */
export function packsOf(wanted: number, gift: number, isBehind: (product: PaymentRow) => boolean = never): Pack[] {
  const place = (product: PaymentRow) => (isSoldOut(product) ? 2 : isBehind(product) ? 1 : 0);
  const packs: Pack[] = Config.Data.payment
    .filter(({ id, type }) => type === wanted && PayTools.getIsPaymnetOpen(id))
    .sort((one, other) => place(one) - place(other) || other.showIndex - one.showIndex)
    .map((product) => ({ product }));
  if (Datas.getShopBuyedNum(gift)) packs.push({ gift });
  else packs.unshift({ gift });
  return packs;
}

/** Draws all but the goods, and gives those: [item, count]. */
export function drawPack(row: Drawer, pack: Pack) {
  const { product, gift } = pack;
  const goods = gift ? Config.getShopItems(gift) : undefined;
  const isGone = product ? isSoldOut(product) : Datas.getShopBuyedNum(gift!) > 0;
  const limit = product?.limit ?? goods?.limitNum ?? 0;
  row.data = pack;
  row.c_free.page = product ? 'no' : 'yes';
  row.c_get.page = isGone ? 'yes' : 'no';
  row.c_limitType.page = (product && periods[product.reset]) ?? 'day';
  row.tfName.setVars(product?.showName ?? goods?.itemName ?? '');
  row.g_limit.visible = limit > 0;
  row.tfLimitNum.setVars(limit);
  if (product) row.btnBuy.title = PayTools.getPayNumStr(product.cost);
  row.btnBuy.c_hint.page = product || isGone ? 'no' : 'yes';
  return product?.awards ?? goods?.items ?? [];
}

export function takePack(button: Button, { product, gift }: Pack) {
  if (product) calls.shop?.buyProduct(product.id);
  else if (!Datas.getShopBuyedNum(gift)) ask(button, 'shopBuy', gift, 1);
}

/**
 * The tab of an event's packs: a free one, and those for money. In `onInit` of the screen:
 * `this.packs = new PackList(this, body.listGiftBag, Config.Data.ConstShopId.FreeZhanBu, 21)`, in `update()`:
 * `this.packs.update()`. Whether the gift is still there tells `DatasActivity.getShopHasFree`.
 */
export class PackList {
  private packs: Pack[] = [];

  constructor(
    screen: BasePanel<Component>,
    private readonly list: List<UI_ComGiftBag>,
    /** A row of `ShopItems`. */
    private readonly gift: number,
    /** `type` of the products in `payment`. */
    private readonly type: number,
    private readonly isBehind?: (product: PaymentRow) => boolean,
  ) {
    list.itemRenderer = (i, row) => ListRender.render_UI_ComFundIcon(row.list, drawPack(row, this.packs[i]));
    screen.addStageListItemClick(list, (row, { initiator }) => {
      if (initiator === row.btnBuy) takePack(row.btnBuy, row.data);
    });
  }

  update() {
    this.packs = packsOf(this.type, this.gift, this.isBehind);
    this.list.numItems = this.packs.length;
  }
}
