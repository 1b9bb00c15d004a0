/*
 * Draws one team and offers what the player may do with it, from applying to disbanding. What it
 * shows arrives in two calls: setIsMineTeam stores ownership, rank and tokens without drawing, and
 * updateView stores the team and redraws if the panel is on stage, so the former has to come
 * first. Drawing combines these two stores with the shared state behind hasTeam, stage and
 * isFight. Leaving, disbanding and removing a member send their request only after askFirst has
 * been confirmed.
 */
import { CnTools, LongTools, toast } from '../../../app';
import { Datas } from '../../../data';
import { ask } from '../../../net';
import type { BaseRoleDTO, TongRenXiangTeamInfoDTO } from '../../../proto';
import { BasePanel, openPanel } from '../../../ui';
import type { UI_ComTongRenTeamRole, UI_PanelTongRenTeamInfo } from '../../../ui/views/TongRen';
import { PanelAlert } from '../../../widgets/dialogs';
import { notListed } from '../../../widgets/rank/rankings';
import { showRoleFigure, withRealm } from '../../../widgets/rank/roles';
import { forming, hasApplicants, hasTeam, isFight, stage } from '../rules';

/** A team, the player's own or another one that he may join. */
export class PanelTongRenTeamInfo extends BasePanel<UI_PanelTongRenTeamInfo> {
  private team: TongRenXiangTeamInfoDTO = {};
  private own = { isMine: false, rank: 0, tokens: '0' };

  protected override onInit() {
    super.onInit();
    const { btnBack, btnAudit, btnTeamDelete, btnTeamLeave, btnFight, btnAdd } = this.panel;
    this.addStageClick(btnBack, () => PanelTongRenTeamInfo.hide());
    this.addStageClick(btnAudit, () => openPanel('PanelTongRenApplyOr'));
    this.addStageClick(btnFight, () => openPanel('PanelTongRenMap'));
    this.addStageClick(btnAdd, () => ask(btnAdd, 'tongRenXiangApplyJoinTeam', this.team.teamId));
    this.addStageClick(btnTeamDelete, () =>
      askFirst('是否要解散队伍', () => ask(btnTeamDelete, 'tongRenXiangDisbandTeam')),
    );
    this.addStageClick(btnTeamLeave, () => askFirst('是否要离开队伍', () => ask(btnTeamLeave, 'tongRenXiangQuitTeam')));
    for (const place of this.places) this.addStageClick(place.btnClose, () => this.dismiss(place));
  }

  private get places() {
    const { comRole1, comRole2, comRole3, comRole4 } = this.panel;
    return [comRole1, comRole2, comRole3, comRole4];
  }

  setIsMineTeam(isMine: boolean, rank: number, tokens?: Parameters<typeof LongTools.toString>[0]) {
    this.own = { isMine, rank, tokens: LongTools.toString(tokens) };
  }

  updateView(team: TongRenXiangTeamInfoDTO = {}) {
    this.team = team;
    if (this.onStage) this.update();
  }

  /** Members may have come and left meanwhile, the player among them. */
  override lookAgain() {
    // Once the own team is gone the panel closes before anything else runs, so no request for the
    // lost team goes out.
    if (this.own.isMine && !hasTeam()) return this.hide();
    super.lookAgain();
    if (this.own.isMine) ask('tongRenXiangMyTeamInfo');
  }

  override update() {
    const { panel, team, own } = this;
    const { teamName = '', teamId = 0, role, roles = [] } = team;
    const isLed = !!role && role.id === Datas.role.base.id;
    panel.c_other.page = own.isMine ? 'no' : 'yes';
    panel.btnAdd.visible = !own.isMine && !hasTeam();
    // Rank 0 is falsy and therefore shows the notListed text; rank 12 is shown as 12.
    panel.tfTeamRank.setVars(own.rank || notListed);
    panel.tfIconNumber.setVars(own.tokens);
    panel.tfTeamName.setVars(teamName);
    panel.tfTeamID.setVars(teamId);
    panel.c_lead.page = isLed ? 'yes' : 'no';
    panel.c_fight.page = isFight() ? 'yes' : 'no';
    panel.c_canLeave.page = stage() === forming ? 'yes' : 'no';
    // Members and places are matched by index: with three members the fourth place gets undefined
    // as its data, the empty page and no close button.
    this.places.forEach((place, i) => {
      place.data = roles[i];
      place.c_empty.page = roles[i] ? 'no' : 'yes';
      // The leader may remove others but not himself. isLed is true only if `role` exists, which
      // is why its id can be read here.
      place.btnClose.visible = isLed && !!roles[i] && roles[i].id !== role.id;
      if (roles[i]) drawMember(place, roles[i]);
    });
    this.updateRedPoint();
  }

  updateRedPoint() {
    this.panel.btnAudit.c_hint.page = hasApplicants() ? 'yes' : 'no';
  }

  private dismiss({ btnClose, data }: UI_ComTongRenTeamRole) {
    const { id, name = '' }: BaseRoleDTO = data;
    // The close button is visible in every stage, so the stage is checked at the tap, before the
    // question is put.
    if (stage() !== forming) return toast('当前不能移出队伍');
    askFirst('是否将 {a} 移出队伍', () => ask(btnClose, 'tongRenXiangKickTeam', id), name);
  }
}

/**
 * The name is handed over separately as the value for `{a}`; questions without that mark leave it
 * at the empty default.
 */
const askFirst = (question: string, onYes: () => void, name = '') =>
  PanelAlert.showLast(['提示', question, '确认', '取消'], [name], onYes);

function drawMember(place: UI_ComTongRenTeamRole, member: BaseRoleDTO) {
  const { name = '', serverName = '', power, num = 0 } = member;
  place.c_lead.page = 'yes';
  place.tfName.setVars(name, serverName);
  place.comPow.tfPow.setVars(CnTools.formatNum(LongTools.toNumber(power)));
  place.tfIconNumber.setVars(num);
  showRoleFigure(place.comRole.comAni, withRealm(member));
}
