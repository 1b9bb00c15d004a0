import { BasePanel } from '../../ui';
import type { UI_PanelYxlRankList } from '../../ui/views/FightYxl';

/** Who stands where in the Hero Ring. */
export class PanelYxlRankList extends BasePanel<UI_PanelYxlRankList> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.body.btnClose, () => PanelYxlRankList.dispose());
  }

  override update() {
    this.panel.body.comRankList.component.showYxl();
  }
}
