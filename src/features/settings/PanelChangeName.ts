import { Const } from '../../config';
import { DataItem, Datas } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelChangeName } from '../../ui/views/Setting';
import { ComTipsCtrl } from '../../widgets/dialogs';

const card = Const.ItemId.GaiMingKa;

/** A new name for a card; the server decides whether it may be had. */
export class PanelChangeName extends Dialog<UI_PanelChangeName> {
  protected override onInit() {
    const { btnSave, iptName } = this.panel.body;
    this.addStageClick(btnSave, () => this.save());
    this.addStageEvent(iptName, 'submit', () => this.save());
  }

  protected override onShown() {
    super.onShown();
    const { iptName, comNeed, tfTpis } = this.panel.body;
    iptName.text = Datas.role.base.name;
    comNeed.component.setData(card, 1);
    tfTpis.setVars(Datas.numRecord.renameNum);
  }

  private save() {
    // Keyboards put a space behind a word by themselves.
    const name = this.panel.body.iptName.text.trim();
    if (!name || name === Datas.role.base.name) return;
    if (DataItem.isItemEnough(card, 1)) this.rename(name);
    else ComTipsCtrl.showItemLess(card);
  }

  private async rename(name: string) {
    await ask(this.panel.body.btnSave, 'rename', name);
    // The answer may be lost with the line, and the name be new all the same.
    if (this.onStage && Datas.role.base.name === name) this.hide();
  }
}
