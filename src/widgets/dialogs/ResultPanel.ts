import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { type Component, type KitObject, List, root } from '../../kit';
import { BasePanel, PanelManager } from '../../ui';

/** How a fight ended; a tap on anything but the items goes on. `onClose` runs once. Every fight has a new one. */
export abstract class ResultPanel<V extends Component & { comBg: KitObject; body: Component }> extends BasePanel<V> {
  onClose?: () => void;

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    // Taps between its contents close it, too.
    body.opaque = false;
    this.addStageClickBeside(comBg, () => this.hide());
    this.addStageClick(body, ({ initiator }) => {
      if (!isItem(initiator) && !root.hasClosedPopup) this.hide();
    });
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

const isItem = (object: KitObject | null): boolean =>
  !!object && (object.parent instanceof List || isItem(object.parent));
