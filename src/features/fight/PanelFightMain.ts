import { SoundPlayer } from '../../app';
import { BasePanel, PanelManager, SpineResLoad } from '../../ui';
import type { UI_PanelFightMain } from '../../ui/views/Fight';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { FightRunnerData } from './FightRunnerData';

/** Where battles are shown. Each has a screen of its own, which stays below the result and goes with it. */
export class PanelFightMain extends BasePanel<UI_PanelFightMain> {
  private readonly report = FightRunnerData.instance.fightData;

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.btnShowRst, () => FightRunnerCtrl.skip());
  }

  override hide() {
    PanelManager.disposePanelByKey(this.panelKey);
  }

  protected override onHide() {
    super.onHide();
    SoundPlayer.playBg();
    const data = FightRunnerData.instance;
    // The next battle may have begun already.
    if (data.fightData !== this.report) return;
    data.fightData = null;
    SpineResLoad.releaseRecordRes();
  }
}
