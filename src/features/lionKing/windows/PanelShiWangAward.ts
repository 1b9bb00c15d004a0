import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { ask } from '../../../net';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangAward } from '../../../ui/views/ShiWang';
import { drawGuildRewards, drawPlayerRewards } from '../../../widgets/rank/placeRewards';
import { member, stageNow, stages } from './rules';

/** Rewards by `type`: of players; of heads, helpers and members of guilds. */
const [player, head, helpers, members] = [1, 2, 3, 4];
const rowsOf = (kind: number) => Config.Data.LionKingReward.filter(({ type }) => type === kind);

/** What places in the contest are worth, and the player's own. */
export class PanelShiWangAward extends Dialog<UI_PanelShiWangAward> {
  protected override onInit() {
    const { list, c_tab, comAwardRank } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { mixRank, rank, rewards } = rowsOf(c_tab.page === 'one' ? player : head)[i];
      if (c_tab.page === 'one') return drawPlayerRewards(row, mixRank, rank, rewards);
      drawGuildRewards(row, mixRank, rank, [
        rewards,
        ...[helpers, members].map((kind) => rowsOf(kind)[i]?.rewards ?? []),
      ]);
    };
    this.addStageChanged(c_tab, () => this.askPlace());
    this.addStageClick(comAwardRank.btnGat, async () => {
      if (await ask(comAwardRank.btnGat, 'lionKingRankAward', c_tab.page === 'one' ? 1 : 2)) this.update();
    });
  }

  protected override onShown() {
    super.onShown();
    this.askPlace();
  }

  override update() {
    const { list, c_tab, btnPerson, btnGang, comAwardRank: mine } = this.panel.body;
    const { personStatus, gangStatus, gangId } = member();
    const isOpen = stageNow() === stages.rewards && LongTools.toNumber(gangId) > 0;
    const isOne = c_tab.page === 'one';
    btnPerson.c_hint.page = isOpen && !personStatus ? 'yes' : 'no';
    btnGang.c_hint.page = isOpen && !gangStatus ? 'yes' : 'no';
    mine.c_state.page = isOpen ? 'get' : 'got';
    mine.c_tab.page = isOne ? 'hit' : 'faction';
    mine.c_get.page = (isOne ? personStatus : gangStatus) ? 'yes' : 'no';
    list.numItems = rowsOf(isOne ? player : head).length;
  }

  /** Where the player, or his guild, stands now. */
  private async askPlace() {
    const { c_tab_is_one, comAwardRank: mine } = this.panel.body;
    this.update();
    if (c_tab_is_one) {
      const { myRank = {} } = (await ask('lionKingPersonRank')) ?? {};
      if (this.isDisposed) return;
      mine.tfRankShiWangTeam.setVars(myRank.rank || '未上榜');
      mine.tfValueShiWangTeam.setVars(CnTools.formatNum(Math.abs(LongTools.toNumber(myRank.score))));
    } else {
      const { myGangRank = {} } = (await ask('lionKingGangRankInfo')) ?? {};
      if (this.isDisposed) return;
      mine.tfRankFaction.setVars(myGangRank.rank || '未上榜', '');
      mine.tfValueFaction.setVars(LongTools.toString(myGangRank.score));
    }
  }
}
