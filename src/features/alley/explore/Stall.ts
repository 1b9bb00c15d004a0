/*
 * Shows the merchant's offers as tabs, with the goods of the chosen one and a button to buy it.
 * The offers are read anew from the player's record each time; only the chosen id is kept here.
 * Opening, tapping a tab and updating all go through `choose`, which redraws the whole stall.
 */
import { calls, DateTimeTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { PayTools, ServerTime } from '../../../data';
import { type BasePanel, ListRender } from '../../../ui';
import type { UI_PanelTongRenFight } from '../../../ui/views/TongRen';
import { explorer } from './rules';

/** What the merchant of the alley sells, as long as he is there. */
export class Stall {
  /**
   * Payment id of the chosen offer, 0 for none.
   */
  private chosen = 0;

  constructor(
    screen: BasePanel<UI_PanelTongRenFight>,
    private readonly panel: UI_PanelTongRenFight,
  ) {
    // The offer is looked up at the tap, not when the handler is added, since the list may have
    // changed by then.
    for (const [i, tab] of this.tabs.entries()) screen.addStageClick(tab, () => this.choose(this.offers[i]));
    screen.addStageClick(panel.comFightShop, () => this.open());
    screen.addStageClick(panel.btnCloseShop, () => panel.c_shopping_to_no());
    screen.addStageClick(panel.btnGift, () => calls.shop?.buyProduct(this.chosen));
  }

  open() {
    this.panel.c_shopping_to_yes();
    this.choose(this.offers[0]);
  }

  /**
   * Keeps the player's choice and refreshes what can still be bought; a closed stall is left
   * alone.
   */
  update() {
    if (this.panel.c_shopping_is_yes) this.choose(this.chosen);
  }

  tick() {
    const left = LongTools.toNumber(explorer().shopInfo?.num) - ServerTime.getServerTime();
    this.panel.c_shop.page = left > 0 ? 'yes' : 'no';
    this.panel.comFightShop.tfTime.text = DateTimeTools.getSecFormatHHmmss(left);
  }

  private get tabs() {
    const { comTabPrice1, comTabPrice2, comTabPrice3, comTabPrice4 } = this.panel;
    return [comTabPrice1, comTabPrice2, comTabPrice3, comTabPrice4];
  }
  /**
   * Cut to the number of tabs: of six ids the first four are shown.
   */
  private get offers() {
    return (explorer().shopInfo?.payId ?? []).slice(0, this.tabs.length);
  }

  /**
   * Without offers the stall closes again, even if `open` has only just opened it.
   */
  private choose(id = 0) {
    if (!this.offers.length) return this.panel.c_shopping_to_no();
    const { listGift, btnGift } = this.panel;
    this.chosen = id;
    for (const [i, tab] of this.tabs.entries()) {
      const offer = this.offers[i];
      tab.visible = !!offer;
      if (!offer) continue;
      tab.title = PayTools.priceOf(offer);
      tab.selected = offer === id;
      tab.c_buy.page = PayTools.getIsPaymentLimitBuyNum(offer) ? 'yes' : 'no';
    }
    // An offer bought up to its limit still shows its goods, but can't be bought.
    btnGift.visible = !!id && !PayTools.getIsPaymentLimitBuyNum(id);
    ListRender.render_UI_ComItemIcon(listGift, Config.getpayment(id)?.awards ?? []);
  }
}
