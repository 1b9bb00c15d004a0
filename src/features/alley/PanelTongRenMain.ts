/*
 * Leads from the entrance of the alley to its other panels and shows the stage, the round and the
 * player's team. Each update turns the stage into pages through two tables, sets the red points
 * and, if nothing lies on top, urges a player without a team to find one. What a button does
 * depends on the team and the stage at the moment of the tap.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import type { UI_PanelTongRenMain } from '../../ui/views/TongRen';
import { ContestMain } from '../../widgets/contest/ContestMain';
import { openShop } from './openShop';
import {
  award,
  canClaimRank,
  canOpenBox,
  hasApplicants,
  hasStamina,
  hasTeam,
  isFight,
  isGiftLeft,
  isTeamWaiting,
  needsTeam,
  player,
  server,
  stage,
} from './rules';

/** By the stage; between two runs of the event the last page stays. */
const pages = [undefined, 'ready', 'confirming', 'fight', 'later', 'fight', 'later', 'fight', 'award'] as const;
/**
 * Indexed by the stage like the table above. A pause keeps the number of the round before it:
 * stages 3 and 4 are round 1, 5 and 6 round 2, 7 and 8 round 3.
 */
const rounds = ['0', '0', '0', '1', '1', '2', '2', '3', '3'] as const;

/** The mouth of the bronze-men alley: its times, and the ways to the team, into the alley and to what it brings. */
export class PanelTongRenMain extends ContestMain<UI_PanelTongRenMain> {
  protected readonly chat = 'tongren';
  protected readonly rules = Config.Data.LangInfo.intorBronzeMan;

  protected get contest() {
    return server();
  }

  protected override onInit() {
    super.onInit();
    const { btnAward, btnOrd, btnTeam, btnBag, btnAwardBox, btnFight } = this.panel;
    this.addStageClick(btnAward, () => openPanel('PanelTongRenAward'));
    this.addStageClick(btnOrd, () => ask(btnOrd, 'tongRenXiangRank'));
    this.addStageClick(btnBag, openShop);
    this.addStageClick(btnTeam, () => {
      // An existing team is asked for in every stage, so it can still be looked at while prizes
      // are given out.
      if (hasTeam()) ask(btnTeam, 'tongRenXiangMyTeamInfo');
      else if (stage() === award) toast('领奖阶段不可组队');
      else this.askForTeam();
    });
    this.addStageClick(btnFight, () => {
      // With a team but outside the fighting stages the tap does nothing.
      if (!hasTeam()) this.askForTeam();
      else if (isFight()) openPanel('PanelTongRenMap');
    });
    this.addStageClick(btnAwardBox, () =>
      openPanel('PanelTongRenAnnouncement', ({ panel }) => panel.body.c_tab_to_award()),
    );
  }

  override update() {
    super.update();
    const { panel } = this;
    const page = pages[stage()];
    // Stage 0 has no page, and neither has a stage beyond the table; the controller is then left
    // alone.
    if (page) panel.c_state.page = page;
    panel.c_round.page = rounds[stage()] ?? '0';
    panel.c_establishTeam.page = hasTeam() ? 'yes' : 'no';
    const { teamName = '', teamScore = 0 } = player() ?? {};
    panel.tfTeam.setVars(teamName, teamScore);
    this.updateRedPoint();
    // Without the check for onTop, a refresh from the server would lay the hint over the panel in
    // which the player is just founding a team.
    if (this.onTop) this.askForTeam();
  }

  updateRedPoint() {
    const { btnAward, btnFight, btnBag, btnAwardBox, btnTeam } = this.panel;
    btnAward.c_hint.page = canClaimRank() ? 'yes' : 'no';
    btnFight.c_hint.page = hasStamina() ? 'yes' : 'no';
    btnBag.c_hint.page = isGiftLeft() ? 'yes' : 'no';
    btnAwardBox.c_hint.page = canOpenBox() || isTeamWaiting() ? 'yes' : 'no';
    btnTeam.c_hint.page = hasApplicants() || needsTeam() ? 'yes' : 'no';
  }

  /** Nobody enters alone; when the prizes are out it is too late. */
  private askForTeam() {
    if (!hasTeam() && stage() !== award) openPanel('PanelTongRenTeamHint');
  }
}
