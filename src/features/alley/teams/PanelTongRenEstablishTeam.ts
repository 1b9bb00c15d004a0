import { toast } from '../../../app';
import { Config } from '../../../config';
import { ask } from '../../../net';
import { BasePanel } from '../../../ui';
import type { UI_PanelTongRenEstablishTeam } from '../../../ui/views/TongRen';
import { PanelAlert } from '../../../widgets/dialogs';
import { hasTeam, player } from '../rules';

const price = 4;

/** Founds a team: the first for nothing, others for ingots. Only its buttons close it. */
export class PanelTongRenEstablishTeam extends BasePanel<UI_PanelTongRenEstablishTeam> {
  protected override onInit() {
    super.onInit();
    const { btnClose, btnNo, btnYes } = this.panel.body;
    for (const button of [btnClose, btnNo]) this.addStageClick(button, () => PanelTongRenEstablishTeam.dispose());
    this.addStageClick(btnYes, () => this.found());
  }

  /** Only the answer got lost. */
  override lookAgain() {
    if (hasTeam()) PanelTongRenEstablishTeam.dispose();
    else this.update();
  }

  override update() {
    const { c_firstTime, comLockNeed } = this.panel.body;
    c_firstTime.page = player()?.createStatus ? 'no' : 'yes';
    comLockNeed.component.setData(Config.Data.ConstItemId.YuanBao, Config.getBronzeMenConst(price)?.value ?? 0);
  }

  private found() {
    const { btnYes, iptName } = this.panel.body;
    const create = () => ask(btnYes, 'tongRenXiangCreateTeam', iptName.text);
    if (!iptName.text.trim()) toast('请输入队伍名称');
    else if (player()?.createStatus) PanelAlert.showWithContents(Config.Data.Lang.createTeam, create);
    else create();
  }
}
