import { Config } from '../../../config';
import { ProtoData } from '../../../proto';
import { BasePanel } from '../../../ui';
import type { UI_PanelAttribute } from '../../../ui/views/Main';
import { PanelInfo } from '../../../widgets/dialogs';
import { showProperties } from '../../../widgets/properties';

/** All properties of whoever was asked about last. */
export class PanelAttribute extends BasePanel<UI_PanelAttribute> {
  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => PanelAttribute.dispose());
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
  }

  override update() {
    showProperties(this.panel.body, ProtoData.instance.tempProp?.props);
  }
}
