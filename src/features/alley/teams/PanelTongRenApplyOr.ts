import { CnTools, LongTools } from '../../../app';
import { ask, GameServerSenderNew } from '../../../net';
import type { BaseRoleDTO } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelTongRenApplyOr } from '../../../ui/views/TongRen';
import { guardRows } from '../../../widgets/guardRows';
import { applications } from '../rules';

const [take, turnAway] = [1, 3];
const powerOf = ({ power }: BaseRoleDTO) => LongTools.toNumber(power);

/** Who wants to join the player's team, the strongest first. */
export class PanelTongRenApplyOr extends Dialog<UI_PanelTongRenApplyOr> {
  private people: BaseRoleDTO[] = [];
  private hasHeard = false;

  protected override onInit() {
    super.onInit();
    const { list, btnRefuse } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { serverName = '', name = '' } = this.people[i];
      row.data = this.people[i];
      row.tfRoleName.setVars(serverName, name);
      row.comPow.tfPow.setVars(CnTools.formatNum(powerOf(this.people[i])));
    };
    this.addStageListItemClick(list, ({ btnGet, data }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'tongRenXiangTeamOperation', data.id, take);
    });
    this.addStageClick(btnRefuse, () => this.people.length && ask(btnRefuse, 'tongRenXiangTeamOperation', 0, turnAway));
  }

  protected override onShown() {
    super.onShown();
    applications.areNew = false;
    GameServerSenderNew.tongRenXiangApplyJoinTeamList();
  }

  override lookAgain() {
    GameServerSenderNew.tongRenXiangApplyJoinTeamList();
  }

  updateView(people: readonly BaseRoleDTO[]) {
    this.hasHeard = true;
    const sorted = [...people].sort((a, b) => powerOf(b) - powerOf(a));
    guardRows(this.people, sorted);
    this.people = sorted;
    this.update();
  }

  override update() {
    const { list, tfEmpty } = this.panel.body;
    list.numItems = this.people.length;
    tfEmpty.visible = this.hasHeard && !this.people.length;
  }
}
