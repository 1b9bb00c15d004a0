import { timer } from '../engine';
import type { Component } from '../kit';
import { PanelManager } from './PanelManager';

/**
 * Logic attached to a view, with its life cycle. `onShow()` runs each time the view becomes visible, before it is
 * drawn; a view that is not visible within 30 ms starts with `onHide()`. `onDestroyed()` is the last call.
 */
export class BaseComponent<V extends Component = Component> {
  /** Cancels the wait for the first `onShow()`. */
  private readonly start: number;

  constructor(readonly ui: V) {
    const { node } = ui;
    this.start = timer.once(30, () => this.onActiveChanged());
    node.on('active', this.onActiveChanged, this);
    node.on('destroyed', () => {
      timer.cancel(this.start);
      this.onDestroyed();
    });
  }

  /** The screen that contains the view. */
  get panel() {
    return PanelManager.getTargetPanel(this.ui);
  }

  onActiveChanged() {
    timer.cancel(this.start);
    if (this.ui.node.activeInHierarchy) this.onShow();
    else this.onHide();
  }

  protected onShow() {}

  protected onHide() {}

  /** The view was disposed, with its screen or before it. */
  protected onDestroyed() {}
}
