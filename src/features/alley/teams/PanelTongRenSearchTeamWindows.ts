import { toast } from '../../../app';
import { ask } from '../../../net';
import { Dialog } from '../../../ui';
import type { UI_PanelTongRenSearchTeamWindows } from '../../../ui/views/TongRen';

/** Numbers of teams go no further. */
const highest = 2 ** 31 - 1;

/** Finds a team by its number. */
export class PanelTongRenSearchTeamWindows extends Dialog<UI_PanelTongRenSearchTeamWindows> {
  protected override onInit() {
    super.onInit();
    const { btnNo, btnYes, iptName } = this.panel.body;
    const find = () => {
      const id = Number.parseInt(iptName.text, 10);
      if (id > highest) toast('没有这支队伍');
      else if (id) ask(btnYes, 'tongRenXiangTeamInfo', id);
      else toast('请输入队伍ID');
    };
    this.addStageClick(btnNo, () => this.close());
    this.addStageClick(btnYes, find);
    this.addStageEvent(iptName, 'submit', find);
  }
}
