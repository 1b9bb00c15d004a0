import { Dialog } from '../../ui';
import type { UI_PanelYxlRankList } from '../../ui/views/FightYxl';

/** Who stands where in the Hero Ring. */
export class PanelYxlRankList extends Dialog<UI_PanelYxlRankList> {
  override update() {
    this.panel.body.comRankList.component.showYxl();
  }
}
