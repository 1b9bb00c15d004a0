import { Dialog } from '../../../ui';
import type { UI_PanelFightCjgRankReward } from '../../../ui/views/FightCjg';
import { fitWindowToList } from '../../../widgets/fit';

/** What each place in the ranking of the pavilion brings. */
export class PanelFightCjgRankReward extends Dialog<UI_PanelFightCjgRankReward> {
  override update() {
    const { body } = this.panel;
    body.comRankRewardList.component.showCjg();
    fitWindowToList(body, body.comRankRewardList.list);
  }
}
