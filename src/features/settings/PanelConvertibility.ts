import { ask } from '../../net';
import { Dialog, PanelNames } from '../../ui';
import type { UI_PanelConvertibility } from '../../ui/views/Setting';

/** Gifts for a code. */
export class PanelConvertibility extends Dialog<UI_PanelConvertibility> {
  static readonly PanelKey = PanelNames.PanelConvertibility;

  protected override onInit() {
    super.onInit();
    const { btnSave, iptName } = this.panel.body;
    const redeem = () => ask(btnSave, 'giftPackRedeemCode', iptName.text);
    this.addStageClick(btnSave, redeem);
    this.addStageEvent(iptName, 'submit', redeem);
  }
}
