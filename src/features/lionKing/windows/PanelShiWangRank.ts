/*
 * Shows the ranking of players or of guilds, by tab, with the own place. No answer is kept here:
 * each showing and each change of tab asks again and hands the reply to the list of that tab.
 */
import { ask } from '../../../net';
import { BasePanel } from '../../../ui';
import type { UI_PanelShiWangRank } from '../../../ui/views/ShiWang';

/** The best players and guilds of the contest. */
export class PanelShiWangRank extends BasePanel<UI_PanelShiWangRank> {
  protected override onInit() {
    const { btnClose, c_tab } = this.panel.body;
    this.addStageClick(btnClose, () => PanelShiWangRank.dispose());
    this.addStageChanged(c_tab, () => this.askRanks());
  }

  protected override onShown() {
    super.onShown();
    this.askRanks();
  }

  private async askRanks() {
    // The tab is read once, before the wait, so a late reply still fills the list of its own kind.
    // A failed request leaves the list as it was.
    const { c_tab_is_one, comRankList, comRankListFaction } = this.panel.body;
    if (c_tab_is_one) {
      const reply = await ask('lionKingPersonRank');
      if (reply && !this.isDisposed) comRankList.component.showShiWang(reply.members, reply.myRank);
    } else {
      const reply = await ask('lionKingGangRankInfo');
      if (reply && !this.isDisposed) comRankListFaction.component.showShiWang(reply.gangs, reply.myGangRank);
    }
  }
}
