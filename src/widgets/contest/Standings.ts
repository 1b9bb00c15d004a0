/*
 * Fills the result screen of a contest: a card for the best player and three places for guilds.
 * The constructor wires the tap on the player's card once; show can then be called again with new
 * results. The player's info is kept as the data of the card, which is where the tap handler looks
 * it up.
 */
import { type Int64Like, LongTools } from '../../app';
import { ask } from '../../net';
import type { GangRankDataDTO, RankDataDTO } from '../../proto';
import type { BasePanel } from '../../ui';
import type { UI_ComRankListItemTop3Faction, UI_ComRankSpanListItemTop3 } from '../../ui/views/Common';
import { showFlag } from '../head/showFlag';
import { medals } from '../rank/rankings';
import { showRoleFigure, showTitle, withRealm } from '../rank/roles';

interface StandingsView {
  readonly comRankRole: UI_ComRankSpanListItemTop3;
  readonly comRankTop1: UI_ComRankListItemTop3Faction;
  readonly comRankTop2: UI_ComRankListItemTop3Faction;
  readonly comRankTop3: UI_ComRankListItemTop3Faction;
}

/** How a contest ended: the best player, whose card a tap asks for, and the first three guilds. */
export class Standings {
  /**
   * The score text is also asked for empty places, so a function given here must accept an
   * undefined score.
   */
  constructor(
    screen: BasePanel,
    private readonly view: StandingsView,
    private readonly scoreText: (score?: Int64Like) => string = LongTools.toString,
  ) {
    const { comRankRole } = view;
    screen.addStageClick(comRankRole, () => {
      const { id = 0, skin } = comRankRole.data ?? {};
      // Without a skin there is no card to ask for; this also covers a tap before the first
      // result.
      if (skin) ask(comRankRole, 'getUserInfo', id);
    });
  }

  show(best?: RankDataDTO | null, guilds: readonly GangRankDataDTO[] = []) {
    const { comRankRole, comRankTop1, comRankTop2, comRankTop3 } = this.view;
    this.showBest(comRankRole, best);
    [comRankTop1, comRankTop2, comRankTop3].forEach((place, i) => {
      const { gangName = '', serverName = '', score, flag } = guilds[i] ?? {};
      // With two guilds the third place turns to its empty page, and its texts are filled from the
      // defaults.
      place.c_empty.page = guilds[i] ? 'no' : 'yes';
      place.c_rank.page = medals[i];
      place.tfName.setVars(gangName);
      place.tfServer.setVars(serverName);
      place.tfValue.text = this.scoreText(score);
      showFlag(place.flag, flag);
    });
  }

  private showBest(place: UI_ComRankSpanListItemTop3, best?: RankDataDTO | null) {
    // Set before the early return: without a best player the data becomes undefined, so a tap
    // can't ask for the one shown before.
    place.data = best?.info;
    place.c_empty.page = best ? 'no' : 'yes';
    if (!best) return;
    const role = withRealm(best.info);
    place.tfName.setVars(role.name ?? '');
    place.c_title.page = showTitle(place.ldTitle, role) ? 'yes' : 'no';
    place.tfValue.text = this.scoreText(best.score);
    place.tfServerName.setVars(best.serverName ?? '');
    showRoleFigure(place.comTop1, role);
  }
}
