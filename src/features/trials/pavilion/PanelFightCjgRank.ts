import { Dialog } from '../../../ui';
import type { UI_PanelFightCjgRank } from '../../../ui/views/FightCjg';

/** Who has hurt the keeper most today. */
export class PanelFightCjgRank extends Dialog<UI_PanelFightCjgRank> {
  override update() {
    this.panel.body.comRankList.component.showCjg();
  }
}
