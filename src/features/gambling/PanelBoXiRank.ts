import { ask } from '../../net';
import type { GamerCricketGamblingRankS2C } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelBoXiRank } from '../../ui/views/CuZhi';

/** The best players and guilds of the event. */
export class PanelBoXiRank extends BasePanel<UI_PanelBoXiRank> {
  private ranks?: GamerCricketGamblingRankS2C;

  protected override onInit() {
    const { btnClose, c_tab } = this.panel.body;
    this.addStageClick(btnClose, () => PanelBoXiRank.dispose());
    this.addStageChanged(c_tab, () => this.update());
  }

  protected override async onShown() {
    super.onShown();
    this.ranks = await ask('cricketGamblingRank');
    if (!this.isDisposed) this.update();
  }

  override update() {
    const { c_tab_is_one, comRankList, comRankListFaction } = this.panel.body;
    if (this.ranks) (c_tab_is_one ? comRankList : comRankListFaction).component.showBoXi(this.ranks);
  }
}
