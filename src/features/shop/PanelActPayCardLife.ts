/*
 * Sells the lifelong card and hands out its daily award. update takes both states from Datas and
 * the two award lists from config, then refreshes the marks on the tabs.
 */
import { Config, Const } from '../../config';
import { Datas, PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActPayCardLife } from '../../ui/views/Activity';
import { Purchase } from './Purchase';

const { cardLife } = Const.paymentIds;

/** The card that gives something every day, for ever. */
export class PanelActPayCardLife extends Dialog<UI_PanelActPayCardLife> {
  protected override onInit() {
    const { btnBuy1, btnGet } = this.panel.body;
    this.addStageClick(btnBuy1, () => Purchase.instance.buyProduct(cardLife));
    this.addStageClick(btnGet, () => ask(btnGet, 'permanentCardAward'));
  }

  override update() {
    const { body } = this.panel;
    // Without a config row the price is 0 and the list empty, so drawing still works.
    const { cost = 0, awards = [] } = Config.getpayment(cardLife) ?? {};
    body.c_buy.page = Datas.isLifeVip ? 'yes' : 'no';
    body.c_get.page = Datas.isLifeCardRewardGeted ? 'yes' : 'no';
    body.btnBuy1.title = PayTools.getPayNumStr(cost);
    ListRender.render_UI_ComFundIcon(body.buyList, awards);
    // The daily awards come from time card 2; the monthly card uses 1.
    ListRender.render_UI_ComFundIcon(body.dawAwarrdList, Config.getTimeCard(2)?.rewards ?? []);
    body.tabYuanBao.component.updateRed();
  }
}
