/*
 * Shows the rewards for places, for players on page `one` and for guilds on the other, along with
 * the player's own standing and a button to claim. `update` redraws everything for the current
 * page, and a change of page calls it again. The renderer picks its rows by the same page, so the
 * list's length and its content agree.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelBoXiAward } from '../../ui/views/CuZhi';
import { drawGuildRewards, drawPlayerRewards } from '../../widgets/rank/placeRewards';
import { notListed } from '../../widgets/rank/rankings';
import { own, prizes } from './rules';

/** Rewards by `type`: of players, of members and heads of guilds. */
const [player, members, head] = [1, 2, 3];
const rowsOf = (kind: number) => Config.Data.CricketFightReward.filter(({ type }) => type === kind);

/** What places in the event are worth. */
export class PanelBoXiAward extends Dialog<UI_PanelBoXiAward> {
  protected override onInit() {
    const { list, c_tab, comAwardRank } = this.panel.body;
    list.itemRenderer = (i, row) => {
      // Guild rows follow the rewards of heads and take those of members by the same index, so
      // both kinds must be listed in the same order. A missing partner gives an empty list.
      const { mixRank, Rank, rewards } = rowsOf(c_tab.page === 'one' ? player : head)[i];
      if (c_tab.page === 'one') drawPlayerRewards(row, mixRank, Rank, rewards);
      else drawGuildRewards(row, mixRank, Rank, [rewards, rowsOf(members)[i]?.rewards ?? []]);
    };
    this.addStageChanged(c_tab, () => this.update());
    this.addStageClick(comAwardRank.btnGat, () =>
      ask(comAwardRank.btnGat, 'cricketGamblingRankReceive', c_tab.page === 'one' ? 1 : 2),
    );
  }

  override update() {
    const { list, c_tab, btnPerson, btnGang, comAwardRank: mine } = this.panel.body;
    const { personalRecord, gangRecord, personRank = 0, gangRank = 0, personScore, gangScore } = own();
    const isOne = c_tab.page === 'one';
    btnPerson.c_hint.page = prizes().player ? 'yes' : 'no';
    btnGang.c_hint.page = prizes().guild ? 'yes' : 'no';
    // `got` also covers the case that there is nothing to claim; `c_get` tells separately whether
    // a record exists.
    mine.c_state.page = (isOne ? prizes().player : prizes().guild) ? 'get' : 'got';
    mine.c_tab.page = c_tab.page;
    mine.c_get.page = (isOne ? personalRecord : gangRecord) ? 'yes' : 'no';
    // A rank of 0 or none is shown as not listed.
    mine.tfRank.setVars(personRank || notListed);
    mine.tfValue.setVars(LongTools.toString(personScore));
    mine.tfRankFaction.setVars(gangRank || notListed, '');
    mine.tfValueFaction.setVars(LongTools.toString(gangScore));
    list.numItems = rowsOf(isOne ? player : head).length;
  }
}
