import { toast } from '../../../app';
import { ask } from '../../../net';
import { Dialog } from '../../../ui';
import type { UI_PanelTongRenSearchTeamWindows } from '../../../ui/views/TongRen';

/** Finds a team by its number. */
export class PanelTongRenSearchTeamWindows extends Dialog<UI_PanelTongRenSearchTeamWindows> {
  protected override onInit() {
    super.onInit();
    const { btnNo, btnYes, iptName } = this.panel.body;
    const find = () => {
      const id = Number.parseInt(iptName.text, 10);
      if (id) ask(btnYes, 'tongRenXiangTeamInfo', id);
      else toast('请输入队伍ID');
    };
    this.addStageClick(btnNo, () => this.close());
    this.addStageClick(btnYes, find);
    this.addStageEvent(iptName, 'submit', find);
  }
}
