/*
 * A dialog with three ways on: to the guild's management screen, to its news, and out of the
 * guild. The handlers are wired in onInit, while update writes whether the player is master into
 * c_isMaster, and the quit button reads it back from there.
 */
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ask } from '../../../net';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangMessage } from '../../../ui/views/Faction';
import { PanelAlert } from '../../../widgets/dialogs';

/** What a member has to do with his guild: read about it, or leave it. Its master can only end it. */
export class PanelGangMessage extends Dialog<UI_PanelGangMessage> {
  protected override onInit() {
    const { btnInfo, btnNews, btnQuit, c_isMaster } = this.panel.body;
    this.addStageClick(btnInfo, () => openPanel('PanelGangManage'));
    this.addStageClick(btnNews, () => ask(btnNews, 'gangNews'));
    this.addStageClick(btnQuit, () => {
      const { gangDissolution, gangLeave } = Config.Data.Lang;
      // A function, so that the text and the request each look when they are needed; a value fixed
      // at the tap could send gangQuit for somebody made master meanwhile.
      const isMaster = () => c_isMaster.page === 'yes';
      PanelAlert.showWithContents(
        () => (isMaster() ? gangDissolution : gangLeave),
        () => ask(btnQuit, isMaster() ? 'gangDisband' : 'gangQuit'),
      );
    });
  }

  override update() {
    const { comHead, tfName, btnQuit, c_isMaster } = this.panel.body;
    const { id, name, realmId } = Datas.role.base;
    const isMaster = Datas.allData.gangdata.gang?.masterid === id;
    comHead.component.setData(Datas.allData.skin, realmId);
    tfName.plainText = name;
    c_isMaster.page = isMaster ? 'yes' : 'no';
    btnQuit.title = isMaster ? '解散帮会' : '离开帮会';
  }
}
