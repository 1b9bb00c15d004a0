import { GameServerSenderNew } from '../../net';
import { Dialog, PanelNames } from '../../ui';
import type { UI_PanelConvertibility } from '../../ui/views/Setting';

/** Gifts for a code. */
export class PanelConvertibility extends Dialog<UI_PanelConvertibility> {
  static readonly PanelKey = PanelNames.PanelConvertibility;

  protected override onInit() {
    super.onInit();
    const { btnSave, iptName } = this.panel.body;
    this.addStageClick(btnSave, () => GameServerSenderNew.giftPackRedeemCode(iptName.text));
  }
}
