/*
 * Requests the damage ranking in lookAgain() and leaves all drawing to showGangFight() of the rank
 * list inside.
 */
import { ask } from '../../../net';
import { Dialog } from '../../../ui';
import type { UI_PanelGangFightRank } from '../../../ui/views/Faction';

/** Who has hurt the beast most. */
export class PanelGangFightRank extends Dialog<UI_PanelGangFightRank> {
  override lookAgain() {
    ask('gangBossAttackList');
  }

  override update() {
    this.panel.body.comRankList.component.showGangFight();
  }
}
