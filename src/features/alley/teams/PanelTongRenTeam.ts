import { CnTools, LongTools } from '../../../app';
import { Datas } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import type { TongRenXiangTeamInfoDTO } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_ComTeamList, UI_PanelTongRenTeam } from '../../../ui/views/TongRen';
import { teamSize } from '../rules';

/** All teams, for a player who looks for one. */
export class PanelTongRenTeam extends Dialog<UI_PanelTongRenTeam> {
  private teams: TongRenXiangTeamInfoDTO[] = [];
  private hasHeard = false;

  protected override onInit() {
    super.onInit();
    const { list, btnCheckTop, btnSearch } = this.panel.body;
    list.itemRenderer = (i, row) => drawTeam(row, this.shown[i]);
    this.addStageListItemClick(list, (row, { initiator }) => {
      const { teamId = 0, isApply } = row.data;
      if (initiator === row.btnGet && !isApply) this.apply(row, teamId);
      if (initiator === row.iconTeam) this.look(row, teamId);
    });
    this.addStageChanged(btnCheckTop, () => this.update());
    this.addStageClick(btnSearch, () => openPanel('PanelTongRenSearchTeamWindows'));
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.tongRenXiangTeamList();
  }

  /** Those led from the player's own server, where he wants only them. */
  private get shown() {
    const { selected } = this.panel.body.btnCheckTop;
    return selected ? this.teams.filter(({ role }) => role?.serverId === Datas.roleBase.lsid) : this.teams;
  }

  override lookAgain() {
    GameServerSenderNew.tongRenXiangTeamList();
  }

  updateView(teams: readonly TongRenXiangTeamInfoDTO[]) {
    this.hasHeard = true;
    this.teams = [...teams];
    this.update();
  }

  updateApplyStatus(id: number) {
    const team = this.teams.find(({ teamId }) => teamId === id);
    if (team) team.isApply = true;
    this.update();
  }

  override update() {
    const { list, tfEmpty } = this.panel.body;
    list.numItems = this.shown.length;
    tfEmpty.visible = this.hasHeard && !this.shown.length;
  }

  private async apply(row: UI_ComTeamList, id: number) {
    if (await ask(row.btnGet, 'tongRenXiangApplyJoinTeam', id)) this.updateApplyStatus(id);
  }

  private async look(row: UI_ComTeamList, id: number) {
    Datas.tongrenTeamInfo_simple = true;
    if (!(await ask(row.iconTeam, 'tongRenXiangTeamInfo', id))) Datas.tongrenTeamInfo_simple = false;
  }
}

function drawTeam(row: UI_ComTeamList, team: TongRenXiangTeamInfoDTO) {
  const { teamName = '', role, roles = [], power, isApply } = team;
  row.data = team;
  row.tfName.plainText = teamName;
  row.tfRoleName.setVars(role?.serverName ?? '', role?.name ?? '');
  row.comPow.tfPow.setVars(CnTools.formatNum(LongTools.toNumber(power)));
  row.tfPlayers.text = `${roles.length}/${teamSize}`;
  row.c_state.page = roles.length < teamSize ? (isApply ? 'yes' : 'no') : 'full';
}
