/*
 * Sells and renews the monthly card and hands out its daily award. update first decides which of
 * two products is on offer and keeps it in paymentId; the price, the awards and both buy buttons
 * follow from that. The time left then decides whether renewal is shown.
 */
import { LongTools } from '../../app';
import { Config, Const } from '../../config';
import { Datas, PayTools, ServerTime } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActPayCardMonth } from '../../ui/views/Activity';
import { Purchase } from './Purchase';

const { cardMonth1, cardMonth2 } = Const.paymentIds;
const day = 86400;

/** The card for a month: the first ones cost less, and towards its end it can be renewed. */
export class PanelActPayCardMonth extends Dialog<UI_PanelActPayCardMonth> {
  private paymentId: number = cardMonth1;

  protected override onInit() {
    const { btnBuy1, btnBuy2, btnGet } = this.panel.body;
    // The handler reads paymentId at the tap, so both buttons buy the product that update chose
    // last.
    for (const button of [btnBuy1, btnBuy2])
      this.addStageClick(button, () => Purchase.instance.buyProduct(this.paymentId));
    this.addStageClick(btnGet, () => {
      // It may have ended while he looks.
      if (Datas.isMonthVip) ask(btnGet, 'monthCardAward');
      else this.update();
    });
  }

  override update() {
    const { body } = this.panel;
    const { limit = 0 } = Config.getpayment(cardMonth1) ?? {};
    // With a limit of 3 and 2 bought, 1 is left and cardMonth1 stays on offer; at 0 cardMonth2
    // takes over.
    const left = limit - Datas.getPaymentBuyedNum(cardMonth1);
    this.paymentId = left > 0 ? cardMonth1 : cardMonth2;
    const { cost = 0, awards = [] } = Config.getpayment(this.paymentId) ?? {};
    body.c_max.page = left > 0 ? 'no' : 'yes';
    body.btnBuy1.title = PayTools.getPayNumStr(cost);
    body.btnBuy2.title = `${PayTools.getPayNumStr(cost)}续费`;
    body.tfLeesNum.text = left > 0 ? '（剩余 {a=10}）' : '';
    if (left > 0) body.tfLeesNum.setVars(left);
    ListRender.render_UI_ComFundIcon(body.buyList, awards);
    ListRender.render_UI_ComFundIcon(body.dawAwarrdList, Config.getTimeCard(1)?.rewards ?? []);

    const seconds = LongTools.toNumber(Datas.timeRecord.monthCardTime) - ServerTime.getServerTime();
    const days = Math.floor(seconds / day);
    // Whole days are compared, so 7 days and 23 hours still count as 'week'; 'yes' needs at least
    // 8 full days.
    body.c_buy.page = !Datas.isMonthVip ? 'no' : days > 7 ? 'yes' : 'week';
    body.tfLeesDay.setVars(days, Math.floor((seconds % day) / 3600));
    body.c_get.page = Datas.isMonthCardRewardGeted ? 'yes' : 'no';
    body.tabYuanBao.component.updateRed();
  }
}
