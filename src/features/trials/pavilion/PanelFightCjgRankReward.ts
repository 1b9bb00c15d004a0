import { Dialog } from '../../../ui';
import type { UI_PanelFightCjgRankReward } from '../../../ui/views/FightCjg';

/** What each place in the ranking of the pavilion brings. */
export class PanelFightCjgRankReward extends Dialog<UI_PanelFightCjgRankReward> {
  override update() {
    this.panel.body.comRankRewardList.component.showCjg();
  }
}
