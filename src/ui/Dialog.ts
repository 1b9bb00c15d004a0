import type { Component, KitObject } from '../kit';
import { BasePanel, type OpenMode } from './BasePanel';
import { PanelEvents } from './PanelEvents';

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

  /** In `onInit()` of what belongs to the shop or the event below, such as how many of its goods: it closes with that. */
  protected goWithScreen() {
    const { below } = this;
    this.addStageEvent(PanelEvents.eventTarget, PanelEvents.HIDE, () => {
      if (below && !below.onStage) this.close();
    });
  }
}
