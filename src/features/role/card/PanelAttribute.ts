/*
 * Shows the properties that lie in tempProp, read again at each drawing, and offers an explanation
 * behind a button.
 */
import { Config } from '../../../config';
import { ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelAttribute } from '../../../ui/views/Main';
import { PanelInfo } from '../../../widgets/dialogs';
import { showProperties } from '../../../widgets/properties';

/** All properties of whoever was asked about last. */
export class PanelAttribute extends Dialog<UI_PanelAttribute> {
  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
  }

  override update() {
    // A card sets tempProp to null until its own answer comes, so there may be no list here.
    showProperties(this.panel.body, ProtoData.instance.tempProp?.props);
  }
}
