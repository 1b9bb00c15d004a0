/*
 * Shows the rewards for each place, for players or for teams, and lets the waiting prize be
 * claimed. The page of c_tab decides everything: which rows of BronzeMenReward are listed, which
 * prize the button claims and what the lower bar says. A change of tab runs update and scrolls
 * back to the top.
 */
import { Config } from '../../config';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelTongRenAward } from '../../ui/views/TongRen';
import { drawPlayerRewards } from '../../widgets/rank/placeRewards';
import { notListed } from '../../widgets/rank/rankings';
import { isPrizeWaiting, player } from './rules';

/** Types of the rows of `BronzeMenReward`. */
const types = { one: 1, team: 2 } as const;

/** What each place brings to players and to teams; at the end it is taken here. */
export class PanelTongRenAward extends Dialog<UI_PanelTongRenAward> {
  protected override onInit() {
    super.onInit();
    const { list, c_tab, comAwardRank } = this.panel.body;
    const { btnGat } = comAwardRank;
    // The renderer reads the rows of the current tab by index, so numItems must come from the same
    // getter, as it does in update.
    list.itemRenderer = (i, row) => {
      const { mixRank, Rank, rewards } = this.rows[i];
      drawPlayerRewards(row, mixRank, Rank, rewards);
    };
    this.addStageChanged(c_tab, () => {
      this.update();
      list.scroll?.toTop();
    });
    // The tab is looked up at the tap, not when the listener is added: 'one' sends 1, 'team' sends
    // 2.
    this.addStageClick(btnGat, () => ask(btnGat, 'tongRenXiangRankAwardReceive', types[c_tab.page]));
  }

  private get rows() {
    const type = types[this.panel.body.c_tab.page];
    return Config.Data.BronzeMenReward.filter((row) => row.type === type);
  }

  override update() {
    const { list, c_tab, c_tab_is_one, btnPerson, btnTeam, comAwardRank } = this.panel.body;
    const { personRank, personScore, teamRank, teamScore, personalRankAward, teamRankAward } = player() ?? {};
    btnPerson.c_hint.page = isPrizeWaiting('one') ? 'yes' : 'no';
    btnTeam.c_hint.page = isPrizeWaiting('team') ? 'yes' : 'no';
    comAwardRank.c_tab.page = c_tab.page;
    comAwardRank.c_state.page = isPrizeWaiting(c_tab.page) ? 'get' : 'got';
    comAwardRank.c_get.page = (c_tab_is_one ? personalRankAward : teamRankAward) ? 'yes' : 'no';
    // A rank of 0 counts as not listed, just like a missing one, whereas a score of 0 is shown as
    // it is.
    comAwardRank.tfRank.setVars(personRank || notListed);
    comAwardRank.tfValue.setVars(personScore ?? 0);
    comAwardRank.tfRankTeam.setVars(teamRank || notListed);
    comAwardRank.tfValueTeam.setVars(teamScore ?? 0);
    list.numItems = this.rows.length;
  }
}
