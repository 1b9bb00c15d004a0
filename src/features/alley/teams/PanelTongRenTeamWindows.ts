/*
 * Lists the members of a team handed over through updateView, which orders them and redraws if the
 * window is on stage. The list renderer reads `people` by row index, so that array has to be
 * replaced before numItems is set.
 */
import { CnTools, LongTools } from '../../../app';
import { ask } from '../../../net';
import type { BaseRoleDTO, TongRenXiangTeamInfoDTO } from '../../../proto';
import { BasePanel } from '../../../ui';
import type { UI_PanelTongRenTeamWindows } from '../../../ui/views/TongRen';

/** Who is in a team, its leader first. */
export class PanelTongRenTeamWindows extends BasePanel<UI_PanelTongRenTeamWindows> {
  private people: BaseRoleDTO[] = [];

  protected override onInit() {
    super.onInit();
    const { comBg, comWindows } = this.panel;
    const { list, btnClose } = comWindows;
    this.addStageClick(btnClose, () => PanelTongRenTeamWindows.dispose());
    this.addStageClickBeside(comBg, () => PanelTongRenTeamWindows.dispose());
    list.itemRenderer = (i, row) => {
      const { serverName = '', name = '', power } = this.people[i];
      row.tfName.setVars(`${i + 1}.`, serverName, name);
      row.comPow.tfPow.setVars(CnTools.formatNum(LongTools.toNumber(power)));
      row.data = this.people[i];
    };
    // The row carries its member as data, and a member without a skin gets no request.
    this.addStageListItemClick(list, (row) => row.data.skin && ask(row, 'getUserInfo', row.data.id));
  }

  updateView({ role, roles = [] }: TongRenXiangTeamInfoDTO = {}) {
    const leads = ({ id }: BaseRoleDTO) => Number(id === role?.id);
    // The copy keeps the caller's array in its order. The leader scores 1 and everybody else 0; as
    // the sort is stable, the others stay in the order in which they came.
    this.people = [...roles].sort((a, b) => leads(b) - leads(a));
    if (this.onStage) this.update();
  }

  override update() {
    this.panel.comWindows.list.numItems = this.people.length;
  }
}
