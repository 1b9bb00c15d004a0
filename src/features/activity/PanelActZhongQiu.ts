/*
 * Runs the mid-autumn screen: two buttons ask for the daily gift and the final one, and `update`
 * draws their states from the last server info. A check on a timer closes the screen once the
 * festival is over. `openChest` plays the chest and calls back when the animation is done.
 */
import { playOnce, root } from '../../kit';
import { ask } from '../../net';
import { ProtoData } from '../../proto';
import { BasePanel, endScreens, farewell, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelActZhongQiu } from '../../ui/views/Activity';
import { isHeld, isLastOfMidAutumn, midAutumn } from './rules';

/** Mid-autumn: a chest that opens once a day, and a gift for the last one. */
export class PanelActZhongQiu extends BasePanel<UI_PanelActZhongQiu> {
  protected override onInit() {
    const { comBg, body } = this.panel;
    this.addStageClickBeside(comBg, () => this.hide());
    this.addStageClick(body.btnGetDay, () => ask(body.btnGetDay, 'midAutumnAward', 1));
    this.addStageClick(body.btnGetHd, () => ask(body.btnGetHd, 'midAutumnAward', 2));
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_kabaoxiangzhongq, (data) => {
      // The animation data may arrive after the screen is closed, when there is nothing left to
      // set it on.
      if (body.isDisposed) return;
      body.comAni.component.setData(data);
      body.comAni.component.play('idle', true);
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('end', () => !isHeld(midAutumn()) && endScreens([this.panelKey], farewell('秋月江湖')));
  }

  override update() {
    const { c_freeGet, c_lock, c_drawGet, btnGetHd } = this.panel.body;
    // Without info from the server both flags are undefined and count as not taken.
    const { todayAwarded, awarded } = ProtoData.instance.midAutumnInfo?.info ?? {};
    const isLast = isLastOfMidAutumn();
    c_freeGet.page = todayAwarded ? 'yes' : 'no';
    c_lock.page = isLast ? 'yes' : 'no';
    c_drawGet.page = isLast && awarded ? 'yes' : 'no';
    btnGetHd.c_hint.page = isLast && !awarded ? 'yes' : 'no';
  }

  /** The chest opens; then what was in it is shown, also when the player does not wait for that. */
  openChest(then: () => void) {
    // Clicks are locked before the animation and freed in its callback. A closed screen skips only
    // the return to idle; `then` still runs.
    const { comAni } = this.panel.body;
    root.lockClick(10);
    playOnce(comAni, 'used', () => {
      root.unlockClick();
      if (!comAni.isDisposed) comAni.component.play('idle', true);
      then();
    });
  }
}
