import type { Component } from '../../../kit';
import { BasePanel } from '../../../ui';

/** How often a screen of the guide looks whether something lies over it, in ms. */
const beat = 300;

/** By which a guide speaks to the player, above all other screens. Its going ends the step that it belongs to. */
export abstract class GuideScreen<View extends Component> extends BasePanel<View> {
  /** It takes taps from now on. */
  doSetClickAble?: () => void;
  onPanelClose?: () => void;
  /** The player wants something else. */
  onPanelCancelClose?: () => void;

  abstract setData(...values: string[]): void;

  protected override onShown() {
    super.onShown();
    this.greet();
    this.keepOnTop();
  }

  protected keepOnTop() {
    this.tick('top', () => this.isShowing && this.setToTop(), beat);
  }

  protected greet() {
    this.doSetClickAble?.();
  }

  protected override onHide() {
    super.onHide();
    this.tellEnd();
  }

  protected tellEnd() {
    const tell = this.onPanelClose;
    this.onPanelClose = undefined;
    tell?.();
  }
}
