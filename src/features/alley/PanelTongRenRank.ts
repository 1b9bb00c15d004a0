/*
 * Shows the ranking the server sent last, for players or for teams. Both tabs draw from the same
 * answer in ProtoData, so changing between them asks nothing; without an answer the lists stay as
 * they are.
 */
import { ProtoData } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelTongRenRank } from '../../ui/views/TongRen';

/** The best players and the best teams in the alley. */
export class PanelTongRenRank extends BasePanel<UI_PanelTongRenRank> {
  protected override onInit() {
    super.onInit();
    const { btnClose, c_tab } = this.panel.body;
    this.addStageClick(btnClose, () => PanelTongRenRank.dispose());
    this.addStageChanged(c_tab, () => this.update());
  }

  override update() {
    const { c_tab_is_one, comRankList, comRankListTeam } = this.panel.body;
    const ranking = ProtoData.instance.tongRenXiangRank;
    if (ranking) (c_tab_is_one ? comRankList : comRankListTeam).component.showTongRen(ranking);
  }
}
