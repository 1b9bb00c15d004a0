import type { Component, KitObject } from '../kit';
import { BasePanel, type OpenMode } from './BasePanel';
import { PanelManager } from './PanelManager';

interface DialogView extends Component {
  readonly comBg: KitObject;
  readonly body: Component & { readonly btnClose: KitObject };
}

/** A dialog that is gone when the player closes it, and comes anew the next time. */
export class Dialog<V extends DialogView> extends BasePanel<V> {
  constructor(mode?: OpenMode) {
    super(mode);
    const { comBg, body } = this.panel;
    this.addStageClick(body.btnClose, () => this.close());
    this.addStageClickBeside(comBg, () => this.close());
  }

  override onBackKey() {
    this.close();
  }

  protected close() {
    PanelManager.disposePanelByKey(this.panelKey);
  }
}
