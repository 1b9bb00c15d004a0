/*
 * Shows what places in the contest earn on two tabs, one for players and one for guilds, with the
 * own place, score and claim button beneath. A change of tab redraws at once from the places
 * already held, then asks the server for the place of that tab and redraws when the answer is
 * there. The claim states come from the member data and the shared prize checks, not from these
 * answers.
 */
import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { ask } from '../../../net';
import type { GangRankDataDTO, RankDataDTO } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangAward } from '../../../ui/views/ShiWang';
import { drawGuildRewards, drawPlayerRewards } from '../../../widgets/rank/placeRewards';
import { notListed } from '../../../widgets/rank/rankings';
import { member, prizes } from './rules';

/** Rewards by `type`: of players; of heads, helpers and members of guilds. */
const [player, head, helpers, members] = [1, 2, 3, 4];

/**
 * The list uses an index into this filtered array, so the row count in `update` and the renderer
 * must ask for the same kind.
 */
const rowsOf = (kind: number) => Config.Data.LionKingReward.filter(({ type }) => type === kind);

/** What places in the contest are worth, and the player's own. */
export class PanelShiWangAward extends Dialog<UI_PanelShiWangAward> {
  private ownPlace: RankDataDTO = {};
  private guildPlace: GangRankDataDTO = {};

  protected override onInit() {
    const { list, c_tab, comAwardRank } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { mixRank, rank, rewards } = rowsOf(c_tab.page === 'one' ? player : head)[i];
      if (c_tab.page === 'one') return drawPlayerRewards(row, mixRank, rank, rewards);
      // The rows of heads lead the guild tab; what helpers and members get is taken from the same
      // index of their own rows. Row 2 thus joins the third rows of types 2, 3 and 4, which must
      // stand in the same order in the config. A missing row gives an empty list.
      drawGuildRewards(row, mixRank, rank, [
        rewards,
        ...[helpers, members].map((kind) => rowsOf(kind)[i]?.rewards ?? []),
      ]);
    };
    this.addStageChanged(c_tab, () => {
      this.update();
      this.askPlace();
    });
    this.addStageClick(comAwardRank.btnGat, () =>
      ask(comAwardRank.btnGat, 'lionKingRankAward', c_tab.page === 'one' ? 1 : 2),
    );
  }

  protected override onShown() {
    super.onShown();
    this.askPlace();
  }

  override update() {
    const { list, c_tab, btnPerson, btnGang, comAwardRank: mine } = this.panel.body;
    const { personStatus, gangStatus } = member();
    const isOne = c_tab.page === 'one';
    btnPerson.c_hint.page = prizes().player ? 'yes' : 'no';
    btnGang.c_hint.page = prizes().guild ? 'yes' : 'no';
    mine.c_state.page = (isOne ? prizes().player : prizes().guild) ? 'get' : 'got';
    mine.c_tab.page = isOne ? 'hit' : 'faction';
    mine.c_get.page = (isOne ? personStatus : gangStatus) ? 'yes' : 'no';
    mine.tfRankShiWangTeam.setVars(this.ownPlace.rank || notListed);
    // The sign is dropped before formatting: a score of -1500 is formatted as 1500.
    mine.tfValueShiWangTeam.setVars(CnTools.formatNum(Math.abs(LongTools.toNumber(this.ownPlace.score))));
    mine.tfRankFaction.setVars(this.guildPlace.rank || notListed, '');
    mine.tfValueFaction.setVars(LongTools.toString(this.guildPlace.score));
    list.numItems = rowsOf(isOne ? player : head).length;
  }

  /** Where the player, or his guild, stands now. */
  private async askPlace() {
    // The tab is read before the wait, so an answer lands in the field of the tab that asked, even
    // if the player has switched since. A failed request, or an answer without an own place, keeps
    // the place known before.
    if (this.panel.body.c_tab_is_one) this.ownPlace = (await ask('lionKingPersonRank'))?.myRank ?? this.ownPlace;
    else this.guildPlace = (await ask('lionKingGangRankInfo'))?.myGangRank ?? this.guildPlace;
    if (!this.isDisposed) this.update();
  }
}
