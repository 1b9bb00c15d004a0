/*
 * Offers founding or joining a team, each in a panel of its own.
 */
import { Dialog, openPanel } from '../../ui';
import type { UI_PanelTongRenTeamHint } from '../../ui/views/TongRen';
import { hasTeam } from './rules';

/** Nobody enters the alley alone: the ways to a team. */
export class PanelTongRenTeamHint extends Dialog<UI_PanelTongRenTeamHint> {
  protected override onInit() {
    super.onInit();
    const { btnCreate, btnJoin } = this.panel.body;
    this.addStageClick(btnCreate, () => openPanel('PanelTongRenEstablishTeam'));
    this.addStageClick(btnJoin, () => openPanel('PanelTongRenTeam'));
  }

  /**
   * Once a team has been found, the hint has no purpose and closes itself.
   */
  override lookAgain() {
    if (hasTeam()) this.close();
  }
}
