import { Datas } from '../../../data';
import { Dialog } from '../../../ui';
import type { UI_PanelGangCompileDocument } from '../../../ui/views/Faction';

/** Writes what the guild says: "xuanyan" to the world, "gonggao" to its own people. `onSure` takes the text. */
export class PanelGangCompileDocument extends Dialog<UI_PanelGangCompileDocument> {
  onSure?: (text: string) => void;

  protected override onInit() {
    const { ipt, btnSave } = this.panel.body;
    this.addStageClick(btnSave, () => this.onSure?.(ipt.text));
  }

  setShowType(type: string) {
    const { ipt, c_type } = this.panel.body;
    const { notice = '', claim = '' } = Datas.allData.gangdata.gang ?? {};
    const isNotice = type === 'gonggao';
    c_type.page = isNotice ? 'gonggao' : 'xuanyan';
    ipt.maxLength = isNotice ? 100 : 40;
    ipt.text = isNotice ? notice : claim;
  }
}
