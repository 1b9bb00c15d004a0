import { Dialog } from '../../ui';
import type { UI_PanelYyqRankList } from '../../ui/views/FightYyq';

/** Who has come the farthest in the desert. */
export class PanelYyqRankList extends Dialog<UI_PanelYyqRankList> {
  override update() {
    this.panel.body.comRankList.component.showYyq();
  }
}
