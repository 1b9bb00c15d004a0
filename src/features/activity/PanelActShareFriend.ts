import { App, HostTools, toast } from '../../app';
import { Config } from '../../config';
import { prompt } from '../../engine';
import { platformEnv, share } from '../../platform';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActShareFriend } from '../../ui/views/Activity';

/**
 * The player calls friends. Who comes by his address is known to the server alone: as long as it counts nobody, the level in
 * `ActivityList` keeps the screen from home, where it would promise gifts for nothing.
 */
export class PanelActShareFriend extends Dialog<UI_PanelActShareFriend> {
  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { need, award, title } = Config.Data.ActShareFriend[i];
      row.c_state.page = need <= 0 ? 'yes' : 'no';
      row.tfName.setVars(title);
      row.tfProgress.setVars(Math.min(0, need), need);
      ListRender.render_UI_ComFundIcon(row.list, award);
    };
    this.addStageListItemClick(list, ({ btnGoing }, { initiator }) => {
      if (initiator === btnGoing) invite();
    });
  }

  override update() {
    const { list, tfNum } = this.panel.body;
    tfNum.setVars(0);
    list.numItems = Config.Data.ActShareFriend.length;
  }
}

function invite() {
  if (!platformEnv.isH5) return share();
  const address = new URL(window.location.href);
  const [key, value] = App.getShareArg().split('=');
  if (key) address.searchParams.set(key, value);
  const text = prompt('分享地址:', address.href);
  if (text) HostTools.copyTxt(text, () => toast('已复制分享地址'));
}
