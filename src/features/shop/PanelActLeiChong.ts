/*
 * Shows the steps of the total recharge, the daily free gift and the time left. update draws all
 * steps but the last in the list and the last in a place of its own, both through drawStep.
 * Progress comes from Datas.paymentInfo.AllCost, and what has been taken from a single id,
 * lastAccPayAwardId. The countdown runs apart from update and closes the screen at the end.
 */
import { DateTimeTools } from '../../app';
import { Config, Const, type PayLeijiRow } from '../../config';
import { DataLocalGlobal, Datas, PayTools, ServerTime } from '../../data';
import { ask } from '../../net';
import { Dialog, endScreens, ListRender, openPanel } from '../../ui';
import type { UI_ComTaskOne, UI_PanelActLeiChong } from '../../ui/views/Activity';

const { LeiChongFree } = Const.shopItemsIds;
const day = 86400;
/** The armour at the end of the road. */
const greatPrize = 4200010;

/** Gifts for all payments together, and one for nothing every day. */
export class PanelActLeiChong extends Dialog<UI_PanelActLeiChong> {
  protected override onInit() {
    const { body } = this.panel;
    body.c_tw.page = DataLocalGlobal.language === 'zh' ? 'no' : 'yes';
    body.list.itemRenderer = (i, row) => this.drawStep(row, Config.Data.PayLeiji[i]);
    // Its items leave the tap to the gift.
    this.addStageClick(body.listFree, () => {
      // A gift already taken today ignores the tap.
      if (body.c_freeGift_is_has) ask(body.listFree, 'shopBuy', LeiChongFree, 1);
    });
    this.addStageClick(body.btnShow, () => openPanel('PanelRoleShow', (panel) => panel.setData(greatPrize)));
  }

  protected override onShown() {
    super.onShown();
    // Closes the screen when the time is over.
    this.tick('end', () => this.countDown());
  }

  override update() {
    const { c_freeGift, listFree, t_day, tfPayTotal, list, itemDown } = this.panel.body;
    const isFree = !Datas.getShopBuyedNum(LeiChongFree);
    c_freeGift.page = isFree ? 'has' : 'geted';
    ListRender.render_UI_ComFundIcon(listFree, Config.getShopItems(LeiChongFree)?.items ?? []);
    for (const cell of listFree.rows()) {
      cell.touchable = false;
      cell.comItem.component.showRed(isFree);
      cell.c_award.page = isFree ? 'no' : 'yes';
    }
    if (isFree) t_day.play();
    tfPayTotal.setVars(PayTools.getPayNumStr(Datas.paymentInfo.AllCost));
    list.numItems = Config.Data.PayLeiji.length - 1;
    // Scrolls to the first step not yet taken. Taken steps are known by one id, so the ids must
    // rise along the table; when all listed steps are taken, the list stays put.
    const next = Config.Data.PayLeiji.slice(0, -1).findIndex(({ id }) => id > Datas.numRecord.lastAccPayAwardId);
    if (next >= 0) list.scrollTo(next);
    this.drawStep(itemDown, Config.Data.PayLeiji.at(-1)!);
  }

  private drawStep(row: UI_ComTaskOne, { id, cost, award, title }: PayLeijiRow) {
    const { AllCost } = Datas.paymentInfo;
    const need = cost / 100;
    // Held at the goal so that the bar does not overrun: with AllCost 1000 and cost 600 it reads
    // 6/6.
    const now = Math.min(AllCost / 100, need);
    // Taken is tested first, since a taken step has its cost reached as well.
    row.c_state.page = Datas.numRecord.lastAccPayAwardId >= id ? 'geted' : AllCost >= cost ? 'yes' : 'no';
    row.tfName.text = title;
    row.bar.max = need;
    row.bar.value = now;
    row.bar.title = `${now}/${need}`;
    ListRender.render_UI_ComFundIcon(row.listReward, award);
    this.addStageClick(row.btnGoing, () => openPanel('PanelActPayNormal'));
    // The request names no step; the id of the row is not sent.
    this.addStageClick(row.btnGet, () => ask(row.btnGet, 'accPaymentAward'));
  }

  private countDown() {
    const { stopServerOpenDay = 0 } = Config.getActivityList(Const.activityIds.LeiChong) ?? {};
    const { tfTime } = this.panel.body;
    tfTime.visible = stopServerOpenDay > 0;
    // Zero days, or no activity row, means there is no end: the text is hidden and nothing closes.
    if (!stopServerOpenDay) return;
    // Seconds left, counted from the server's opening. With 90000 left, days is 1 and the other
    // 3600 go to the clock text. At exactly 0 the screen is still open; it ends below that.
    const left = Datas.serverStartTm + day * stopServerOpenDay - ServerTime.getServerTime();
    if (left < 0) return endScreens([this.panelKey], '累充豪礼的日子已过');
    const days = Math.floor(left / day);
    tfTime.setVars(days ? `${days}天` : '', DateTimeTools.getSecFormatHHmmss(left % day));
  }
}
