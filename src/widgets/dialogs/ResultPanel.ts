import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import type { Component, KitObject } from '../../kit';
import { BasePanel, PanelManager } from '../../ui';

/** How a fight ended; a tap beside it goes on. `onClose` runs once. Every fight has a new one. */
export abstract class ResultPanel<V extends Component & { comBg: KitObject; body: Component }> extends BasePanel<V> {
  onClose?: () => void;

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    // Between its words it is as empty as beside them.
    body.opaque = false;
    this.addStageClickBeside(comBg, () => this.hide());
  }

  protected override onShown() {
    super.onShown();
    SoundPlayer.inst.playOneShot(App.getSoundPath(Config.Data.Sound.itemGet));
  }

  override hide() {
    PanelManager.disposePanelByKey(this.panelKey);
  }

  protected override onHide() {
    super.onHide();
    const { onClose } = this;
    this.onClose = undefined;
    onClose?.();
  }
}
