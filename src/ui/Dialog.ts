import type { Component, KitObject } from '../kit';
import { BasePanel, type OpenMode } from './BasePanel';
import { PanelEvents } from './PanelEvents';

interface DialogView extends Component {
  readonly comBg: KitObject;
  readonly body: Component & { readonly btnClose: KitObject };
}

/** A dialog that is disposed when the player closes it, by its close button, the backdrop or the back key. */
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

  /** Closes the dialog together with the screen below it, such as a shop that ends. To be called in `onInit()`. */
  protected goWithScreen() {
    const { below } = this;
    this.addStageEvent(PanelEvents.eventTarget, PanelEvents.HIDE, () => {
      if (below && !below.onStage) this.close();
    });
  }
}
