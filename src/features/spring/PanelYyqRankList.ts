import { BasePanel } from '../../ui';
import type { UI_PanelYyqRankList } from '../../ui/views/FightYyq';

/** Who has come the farthest in the desert. */
export class PanelYyqRankList extends BasePanel<UI_PanelYyqRankList> {
  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => PanelYyqRankList.dispose());
  }

  override update() {
    this.panel.body.comRankList.component.showYyq();
  }
}
