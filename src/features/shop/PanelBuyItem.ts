/*
 * Lets the player set a count for one row of ShopItems and sends it as shopBuy. The row is looked
 * up by shopItemNum at each use, so setShowItemId has to come before the first update. From the
 * money held, the shop's limit and usesLeft, update works out the top of the slider. Buttons,
 * slider and update all end in setCount, which keeps the count in range and redraws what hangs on
 * it, while buy checks everything once more before it asks.
 */
import { CnTools, toast } from '../../app';
import { Config, type ShopItemsRow } from '../../config';
import { DataItem, Datas, usesLeft } from '../../data';
import { ask, netEvents } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelBuyItem } from '../../ui/views/Common';
import { ComTipsCtrl } from '../../widgets/dialogs';

/** Nobody buys more at a time. */
const most = 999;

/** How many of it? As many as the shop gives and the player can pay. */
export class PanelBuyItem extends Dialog<UI_PanelBuyItem> {
  shopItemNum = 0;
  /** How often the player had bought it when he was asked. */
  private bought = 0;

  protected override onInit() {
    const { btnAdd, btnCut, sliderNum, btnBuy } = this.panel.body;
    this.addStageClick(btnAdd, () => this.setCount(sliderNum.value + 1));
    this.addStageClick(btnCut, () => this.setCount(sliderNum.value - 1));
    this.addStageChanged(sliderNum, () => this.setCount(sliderNum.value));
    this.addStageClick(btnBuy, () => this.buy());
    // A change of the items held moves what the player can pay, and with it the top of the slider.
    this.addStageEvent(netEvents, 'items', () => this.update());
    this.goWithScreen();
  }

  private async buy() {
    const { btnBuy, sliderNum } = this.panel.body;
    const { price, items } = this.goods;
    const count = sliderNum.value;
    // The order decides which reason the player reads. As left also counts usesLeft, an item used
    // up has to be asked about first, or it would be reported as the shop's limit.
    if (!usesLeft(items[0][0])) toast('此物你已用足，多买无益');
    else if (this.left < 1) toast(Config.Data.Lang.buyItemLimit);
    else if (!DataItem.isItemEnough(price[0], price[1] * count)) ComTipsCtrl.showItemLess(price[0]);
    else if (await ask(btnBuy, 'shopBuy', this.shopItemNum, count)) this.close();
  }

  private get goods(): ShopItemsRow {
    return Config.getShopItems(this.shopItemNum)!;
  }

  /** What the shop still gives, and the player can use. */
  private get left() {
    const { limitNum, items } = this.goods;
    // A limitNum of 0 means no limit. With a limit of 10, 7 bought and 2 uses left, the shop would
    // give 3, but the result is 2.
    const left = limitNum ? limitNum - Datas.getShopBuyedNum(this.shopItemNum) : most;
    return Math.min(left, usesLeft(items[0][0]));
  }

  setShowItemId(shopItemId: number) {
    this.shopItemNum = shopItemId;
    this.bought = Datas.getShopBuyedNum(shopItemId);
    this.panel.body.sliderNum.value = 1;
  }

  /** He has it already: only the answer got lost with the line. */
  override lookAgain() {
    if (Datas.getShopBuyedNum(this.shopItemNum) > this.bought) this.close();
    else this.update();
  }

  override update() {
    // Must come before goods is read, which takes the row for granted.
    if (!Config.getShopItems(this.shopItemNum)) return this.close();
    const { body } = this.panel;
    const { items, price } = this.goods;
    const held = DataItem.getItemCountNum(price[0]);
    // Whole pieces only: 250 held at a price of 60 pay for 4. A price of 0 would divide by zero,
    // so it gives the maximum.
    const payable = price[1] ? Math.floor(held / price[1]) : most;
    const { name = '', desc = '' } = Config.getItem(items[0][0]) ?? {};
    body.tfName.text = name;
    body.tfDesc.text = desc;
    body.tfItemHaveNum.text = CnTools.formatNum(DataItem.getItemCountNum(items[0][0]));
    body.comItemIcon.component.setIconByItemId(price[0]);
    body.tfHaveNum.text = CnTools.formatNum(held);
    const isSoldOut = this.left < 1;
    body.btnBuy.c_state.page = isSoldOut ? 'off' : 'gold';
    // Nothing left has two causes, and the title tells them apart: the item is used up, or the
    // shop's limit is reached.
    body.btnBuy.title = !isSoldOut ? '购买' : usesLeft(items[0][0]) ? '已售罄' : '已拥有';
    body.sliderNum.min = 0;
    // The top stays at 1 even if nothing can be bought, so the price of one piece can still be
    // shown.
    body.sliderNum.max = Math.max(Math.min(payable, this.left, most), 1);
    // Brings the present count under the new maximum, which therefore has to be set first.
    this.setCount(body.sliderNum.value);
  }

  private setCount(wanted: number) {
    const { sliderNum, comItem, tfUseNum, c_state } = this.panel.body;
    const { items, price } = this.goods;
    // Rounds first and then clamps: 2.6 becomes 3, and a slider drawn down to 0 goes back to 1.
    const count = Math.min(Math.max(Math.round(wanted), 1), sliderNum.max);
    sliderNum.value = count;
    // A row can hold several pieces: 10 in the row and a count of 3 show 30.
    comItem.component.setData(items[0][0], items[0][1] * count);
    tfUseNum.text = `${price[1] * count}`;
    c_state.page = DataItem.isItemEnough(price[0], price[1] * count) ? 'yes' : 'no';
  }
}
