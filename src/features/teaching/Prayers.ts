/*
 * Runs the prayer tab: the pool of rewards with what is left of each, the buttons for one and six
 * prayers, and the chest animation. `update` redraws from the server's data, but holds the pool
 * back while `openChest` plays. When the animation is over, the chest updates the tab itself, so
 * the held numbers appear then.
 */
import { Config } from '../../config';
import { isHeldUp, playOnce, root } from '../../kit';
import { ask } from '../../net';
import { type BasePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelActShouYe, UI_PanelActShouYe_bdoy } from '../../ui/views/Activity';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { drawn, hasCoins, teachingNow } from './rules';

/** The tab with the chest that answers prayers. */
export class Prayers {
  /** What is left in the pool would tell what the chest gives. */
  private isOpening = false;

  constructor(
    screen: BasePanel<UI_PanelActShouYe>,
    private readonly body: UI_PanelActShouYe_bdoy,
  ) {
    body.listQiYuanItems.itemRenderer = (i, cell) => {
      const { id, item, limit } = Config.Data.ZhaoShiPrayItemsPool[i];
      // With a limit of 5 and 5 drawn, nothing is left and the row is marked. A limit of 0 means
      // unlimited: `left` is then zero or below, so both pages below test `limit` first.
      const left = limit - drawn(id);
      cell.comItem.component.setItem(item[0]);
      cell.c_residue.page = limit ? 'yes' : 'no';
      cell.c_award.page = limit && left <= 0 ? 'yes' : 'no';
      cell.tfResidue.setVars(left);
    };
    for (const [button, times] of [
      [body.btnQiYuanOne, 1],
      [body.btnQiYuanSix, 6],
    ] as const)
      screen.addStageClick(button, () => {
        // The same coins pay for both.
        if (isHeldUp(button, [body.btnQiYuanOne, body.btnQiYuanSix])) return;
        if (hasCoins(times)) ask(button, 'zhaoShiPray', times);
        else ComTipsCtrl.showItemLess(Config.Data.ConstItemId.BuBi);
      });
    screen.addStageClick(body.btnInfo, () => openPanel('PanelActShouYeAwardShow'));
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_kabaoxiang_baoxiang, (data) => {
      // Loading may outlast the panel, so a disposed body is left alone.
      if (body.isDisposed) return;
      body.comQiYuanAni.component.setData(data);
      body.comQiYuanAni.component.play('idle', true);
    });
  }

  update() {
    const { body } = this;
    const coin = Config.Data.ConstItemId.BuBi;
    if (!this.isOpening) this.drawPool();
    body.comOneNeed.component.setData(coin, 1);
    body.comSixNeed.component.setData(coin, 6);
    body.btnQiYuanOne.c_hint.page = hasCoins(1) ? 'yes' : 'no';
    body.btnQiYuanSix.c_hint.page = hasCoins(6) ? 'yes' : 'no';
  }

  private drawPool() {
    const { listQiYuanItems, c_qiYuanTab, tfMastbeGetCount } = this.body;
    const pool = Config.Data.ZhaoShiPrayItemsPool;
    listQiYuanItems.numItems = pool.length;
    // One limited row with draws left is enough for 'yes'. Unlimited rows do not count, since 0 is
    // never more than what is drawn.
    c_qiYuanTab.page = pool.some(({ id, limit }) => limit > drawn(id)) ? 'yes' : 'no';
    tfMastbeGetCount.setVars(teachingNow().prayBaseLimit);
  }

  /** Nothing else is touched until it is open: the next answer would hide this one. */
  openChest(then: () => void) {
    const { comQiYuanAni } = this.body;
    root.lockClick(5);
    this.isOpening = true;
    playOnce(comQiYuanAni, 'used', () => {
      root.unlockClick();
      // The flag must fall before `update`, or the pool would be skipped once more and keep its
      // old numbers.
      this.isOpening = false;
      if (!comQiYuanAni.isDisposed) this.update();
      if (!comQiYuanAni.isDisposed && comQiYuanAni.component.loaded) comQiYuanAni.component.play('idle', true);
      // This runs even if the panel was disposed meanwhile, so what the caller has planned is not
      // lost.
      then();
    });
  }
}
