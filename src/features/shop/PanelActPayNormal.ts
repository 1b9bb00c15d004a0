/*
 * Lists products of two kinds, vouchers on the page JiaoZi and ingots on the other, and starts
 * with the vouchers whenever it is shown. The update method chooses the products for the page,
 * then sets the length of the list and renews both balances. The renderer finds a product by its
 * place and leaves the id in row.data, from where a tap hands it to Purchase.
 */
import { App, CnTools } from '../../app';
import { Config, type PaymentRow } from '../../config';
import { DataItem, Datas, PayTools } from '../../data';
import { Dialog } from '../../ui';
import type { UI_BtnTopUp, UI_PanelActPayNormal } from '../../ui/views/Activity';
import { Purchase } from './Purchase';

/** Ingots cost money; with vouchers everything else can be paid. */
export class PanelActPayNormal extends Dialog<UI_PanelActPayNormal> {
  private products: PaymentRow[] = [];

  protected override onInit() {
    const { c_tab, list, comYl, comJiaoZi } = this.panel.body;
    const { YuanBao, daiBi } = Config.Data.ConstItemId;
    comYl.component.setIconByItemId(YuanBao);
    comJiaoZi.component.setIconByItemId(daiBi);
    list.itemRenderer = (i, row) => this.drawHeap(row, i);
    this.addStageChanged(c_tab, () => this.update());
    this.addStageListItemClick(list, ({ data }) => Purchase.instance.buyProduct(data));
  }

  protected override onShown() {
    this.panel.body.c_tab_to_JiaoZi();
    super.onShown();
  }

  override update() {
    const { c_tab, list, tabYuanBao, tfYuanBao, tfJiaoZi } = this.panel.body;
    this.products = c_tab.page === 'JiaoZi' ? vouchers() : ingots();
    list.numItems = this.products.length;
    tabYuanBao.component.updateRed();
    const { YuanBao, daiBi } = Config.Data.ConstItemId;
    tfYuanBao.text = CnTools.formatNum(DataItem.getItemCountNum(YuanBao));
    tfJiaoZi.text = CnTools.formatNum(DataItem.getItemCountNum(daiBi));
  }

  private drawHeap(row: UI_BtnTopUp, place: number) {
    const { id, type, showName, cost } = this.products[place];
    // An entry in payToken makes the product a voucher, and that decides its name, its icon and
    // its badge.
    const voucher = Config.getpayToken(id);
    row.data = id;
    row.btnBuy.title = PayTools.getPayNumStr(cost);
    row.tfNumber.setVars(voucher?.showName ?? showName);
    // The picture of an ingot goes by its place in the sorted list, counted from 1, and not by its
    // id.
    row.ldIcon.url = voucher ? iconOf(voucher.awards[0]) : App.getActYuanBaoImg(place + 1);
    // Holds for a voucher whose id is not among payTokenIds; if that list is missing, it is a
    // first purchase too. For ingots the value is undefined, and their badge depends on the type.
    const isFirst = voucher && !Datas.numRecord.payTokenIds?.includes(id);
    row.c_Double.page = isFirst ? 'jiaoZi' : type === doubled ? 'yes' : 'no';
    if (!isFirst) return;
    const [item, more] = voucher.firstAdditionalAwards;
    row.tfFirstJiaoziAddItemNum.text = `${more}`;
    row.ldJiaoZi.url = iconOf(item);
  }
}

/** Type of the ingots that come twice at the first purchase. */
const doubled = 2;

const iconOf = (item: number) => App.getItemIconPath(Config.getItem(item)?.icon ?? '');

/**
 * Highest showIndex first. The sort works on the array that filter has made, so the table in
 * Config keeps its order.
 */
const ingots = () =>
  Config.Data.payment
    .filter(({ id, type }) => [1, doubled].includes(type) && PayTools.getIsPaymnetOpen(id))
    .filter(({ id }) => !PayTools.getIsPaymentLimitBuyNum(id))
    .sort((one, other) => other.showIndex - one.showIndex);

/**
 * Keeps the order of payToken; an entry without a row in payment is dropped.
 */
const vouchers = () => Config.Data.payToken.flatMap(({ id }) => Config.getpayment(id) ?? []);
