/*
 * Edits one line of text, the guild's name or its master's contact, and hands it to whoever opened
 * the panel. The opener calls `setShowType` and sets `onSure`; nothing is sent or closed from
 * here.
 */
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { Dialog } from '../../../ui';
import type { UI_PanelGangCompileName } from '../../../ui/views/Faction';

/** Writes the name of the guild, or how its master can be reached ("wx"). `onSure` takes the text. */
export class PanelGangCompileName extends Dialog<UI_PanelGangCompileName> {
  onSure?: (text: string) => void;

  protected override onInit() {
    const { iptName, btnSave } = this.panel.body;
    this.addStageClick(btnSave, () => this.onSure?.(iptName.text));
    // Submitting from the keyboard does the same as the button.
    this.addStageEvent(iptName, 'submit', () => this.onSure?.(iptName.text));
  }

  setShowType(type: string) {
    const { iptName, comLockNeed, c_showType } = this.panel.body;
    const { name = '', masterWx = '' } = Datas.allData.gangdata.gang ?? {};
    const [item, count] = Config.Data.ConstServer.gangRenameCost;
    // Whatever is not "gangName" counts as the contact.
    c_showType.page = type === 'gangName' ? 'gangName' : 'wx';
    iptName.text = type === 'gangName' ? name : masterWx;
    comLockNeed.component.setData(item, count);
  }
}
