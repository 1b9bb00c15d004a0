import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelConvertibility } from '../../ui/views/Setting';

/** Gifts for a code. */
export class PanelConvertibility extends Dialog<UI_PanelConvertibility> {
  protected override onInit() {
    const { btnSave, iptName } = this.panel.body;
    const redeem = () => ask(btnSave, 'giftPackRedeemCode', iptName.text);
    this.addStageClick(btnSave, redeem);
    this.addStageEvent(iptName, 'submit', redeem);
  }
}
