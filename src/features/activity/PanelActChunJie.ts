/*
 * Shows the gifts of the festival's days and a bag for sale. The renderer and the clicks are set
 * up first; update then fills the list through that renderer, scrolls to a waiting gift and draws
 * the bag. A tick ends the screen once the festival is no longer held.
 */
import { calls } from '../../app';
import { Config } from '../../config';
import { PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog, endScreens, farewell, ListRender } from '../../ui';
import type { UI_PanelActChunJie } from '../../ui/views/Activity';
import { isHeld, springDays, springFestival } from './rules';

/** The new year: a gift for each day that has come, and a bag of luck. */
export class PanelActChunJie extends Dialog<UI_PanelActChunJie> {
  protected override onInit() {
    const { list, btnBuy } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { id, award } = Config.Data.Activity2025ChunJie[i];
      const day = springDays().find(({ activitySignId }) => activitySignId === id);
      row.data = id;
      row.c_tab.selectedIndex = id - 1;
      // A day without an entry in springDays() is locked; isAward tells a gift that was taken from
      // one that waits.
      row.c_state.page = !day ? 'lock' : day.isAward ? 'gotten' : 'get';
      ListRender.render_UI_ComFundIcon(row.listAward, award);
    };
    // A click elsewhere in the row does nothing; data is the id that the renderer stored there.
    this.addStageListItemClick(list, ({ btnGet, data }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'activitySignReceive', data);
    });
    this.addStageClick(btnBuy, () => calls.shop?.buyProduct(Config.Data.ConstPaymentId.ChunJie2025));
  }

  protected override onShown() {
    super.onShown();
    this.tick('end', () => !isHeld(springFestival()) && endScreens([this.panelKey], farewell('新春签到')));
  }

  override update() {
    const { list, listAward, btnBuy, c_giftBagLimit } = this.panel.body;
    list.numItems = Config.Data.Activity2025ChunJie.length;
    // Relies on the states that the renderer has just set: gotten, gotten, get gives 2. With no
    // gift waiting it is -1 and the list is not scrolled.
    const next = list.rows().findIndex(({ c_state_is_get }) => c_state_is_get);
    if (next >= 0) list.scrollTo(next);
    const bag = Config.getpayment(Config.Data.ConstPaymentId.ChunJie2025);
    if (!bag) return;
    c_giftBagLimit.page = PayTools.getIsPaymentLimitBuyNum(bag.id) ? 'yes' : 'no';
    btnBuy.title = PayTools.getPayNumStr(bag.cost);
    ListRender.render_UI_ComFundIcon(listAward, bag.awards);
  }
}
