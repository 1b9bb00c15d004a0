/*
 * Shows reached targets one at a time from a queue. setTaskId() adds to it and starts the display
 * if nothing is shown; from then on showNext() calls itself by timer until the queue is empty, and
 * closes the panel.
 */
import { Config } from '../../config';
import { BasePanel, ListRender, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelQiYaoTaskTip } from '../../ui/views/Activity';

/** Targets that were reached by the way, one after another. */
export class PanelQiYaoTaskTip extends BasePanel<UI_PanelQiYaoTaskTip> {
  private readonly waiting: number[] = [];

  protected override onInit() {
    const { comAni } = this.panel.comTip;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_gongxihuode, (data) => {
      if (comAni.isDisposed) return;
      comAni.component.setData(data);
      comAni.component.play('start', true);
    });
  }

  setTaskId(id: number) {
    // An id that still waits is not added twice.
    if (!this.waiting.includes(id)) this.waiting.push(id);
    if (this.panel.c_state_is_no) this.showNext();
  }

  private showNext() {
    const target = Config.getQiYaoReward(this.waiting.shift() ?? 0);
    this.panel.c_state.page = target ? 'yes' : 'no';
    if (!target) return PanelQiYaoTaskTip.dispose();
    const { tfName, list } = this.panel.comTip;
    tfName.setVars(target.Name);
    ListRender.render_UI_ComItemIcon(list, target.rewards);
    // Three targets queued together show at 0, 2000 and 4000, and the panel closes at 6000.
    this.tick('next', () => this.showNext(), 2000, false);
  }
}
