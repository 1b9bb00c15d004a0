import { Const } from '../../config';
import { DataItem, Datas } from '../../data';
import { GameServerSenderNew } from '../../net';
import { Dialog, PanelNames } from '../../ui';
import type { UI_PanelChangeName } from '../../ui/views/Setting';
import { ComTipsCtrl } from '../../widgets/dialogs';

const card = Const.ItemId.GaiMingKa;

/** A new name for a card; the server decides whether it may be had. */
export class PanelChangeName extends Dialog<UI_PanelChangeName> {
  static readonly PanelKey = PanelNames.PanelChangeName;

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.body.btnSave, () => this.save());
  }

  protected override onShown() {
    super.onShown();
    const { iptName, comNeed, tfTpis } = this.panel.body;
    iptName.text = Datas.role.base.name;
    comNeed.component.setData(card, 1);
    tfTpis.setVars(Datas.numRecord.renameNum);
  }

  private save() {
    const { iptName } = this.panel.body;
    if (!iptName.text || iptName.text === Datas.role.base.name) iptName.focus();
    else if (!DataItem.isItemEnough(card, 1)) ComTipsCtrl.showItemLess(card);
    else GameServerSenderNew.rename(iptName.text);
  }
}
