/*
 * Shows the level of the guild's lion with its effect now and at the next level, and offers two
 * ways to give: one at the price of the next donation, the other with thread items. `update` draws
 * everything from the rules and the config. The buttons only send a request, open another panel or
 * tell why nothing can be given.
 */
import { toast } from '../../../app';
import { Config } from '../../../config';
import { ask } from '../../../net';
import { Dialog, ListRender, openPanel, SpineData, SpineResLoad } from '../../../ui';
import type { UI_PanelShiWangFightReady } from '../../../ui/views/ShiWang';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { constant, hasThreads, lion, member, nextDonation, stageNow, stages, threads } from './rules';

/** The lion of the guild, and what its people can give for it. */
export class PanelShiWangFightReady extends Dialog<UI_PanelShiWangFightReady> {
  protected override onInit() {
    const { btnInfo, btnContribution, btnContribution2, comAniScaleWuShi } = this.panel.body;
    this.addStageClick(btnInfo, () => openPanel('PanelShiWangFightReadyInfo'));
    this.addStageClick(btnContribution, () => {
      // The stage is tested before the price, so in the reward stage the player reads that reason
      // even when he has no donation left.
      if (stageNow() === stages.rewards) toast('领奖阶段不可捐赠');
      else if (!nextDonation()) toast('已达上限');
      else ask(btnContribution, 'lionKingDonate', 1, 1);
    });
    this.addStageClick(btnContribution2, () => {
      const [thread] = threads();
      if (!hasThreads()) ComTipsCtrl.showItemLess(thread);
      else openPanel('PanelShiWangJuanXian', (panel) => panel.setData(Config.getItem(thread)!));
    });
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_shiwangzhenbawushi, (data) => {
      const { component } = comAniScaleWuShi.comAni;
      // The animation loads in the background and may be ready only after the panel is gone;
      // nothing may be played then.
      if (this.isDisposed) return;
      component.setData(data);
      component.play('hong_idle', true);
    });
  }

  override update() {
    const { body } = this.panel;
    const { level = 0, exp = 0 } = lion();
    // At level 5 these are the rows of levels 5 and 6. At the highest level the second is missing,
    // which gives the texts for a full lion below.
    const [now, next] = [level, level + 1].map((id) => Config.getLionKingLevel(id));
    body.tfLV.setVars(level);
    Object.assign(body.bar, { max: now?.toNextNeed ?? 0, value: exp });
    body.tfCur.setVars(now?.des || '无');
    body.tfNext.setVars(next?.des ?? '已满级');
    if (!next) body.bar.title = '已达上限';

    const price = nextDonation();
    body.c_have.page = price ? 'yes' : 'no';
    body.comNeed.visible = !!price;
    if (price) body.comNeed.component.setData(price[0], price[1]);
    // The hint follows the same two conditions as the click: a price is left and it is not the
    // reward stage.
    body.btnContribution.c_hint.page = price && stageNow() !== stages.rewards ? 'yes' : 'no';
    // The length of the list is the limit of donations: 5 entries and 2 donations made leave 3.
    // The lower bound keeps a count above the limit from showing as negative.
    body.tfContribution.setVars(Math.max(0, constant(10).value2.length - (member().donateNum ?? 0)));
    body.tf_low_add.text = `+${constant(12).value}`;
    ListRender.render_UI_ComItemIcon_new(body.listRewards, constant(28).value1);

    const [thread, least] = threads();
    body.comJinSiNeed.component.setData(thread, least);
    body.btnContribution2.c_hint.page = hasThreads() ? 'yes' : 'no';
    body.tf_high_add.text = `+${constant(15).value}`;
    ListRender.render_UI_ComItemIcon_new(body.listRewards2, constant(29).value1);
  }
}
