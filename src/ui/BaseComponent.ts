import { timer } from '../engine';
import type { Component } from '../kit';
import { PanelManager } from './PanelManager';

/**
 * Logic of a view that must know when the view can be seen. `onShow()` comes 30 ms after construction, when the view
 * has its place and its data, and then each time it appears; nothing comes after `onDestroyed()`.
 */
export class BaseComponent<V extends Component = Component> {
  constructor(readonly ui: V) {
    const { node } = ui;
    const start = timer.once(30, () => {
      node.on('active', this.onActiveChanged, this);
      this.onActiveChanged();
    });
    node.on('destroyed', () => {
      timer.cancel(start);
      this.onDestroyed();
    });
  }

  /** The screen that the view stands in now. */
  get panel() {
    return PanelManager.getTargetPanel(this.ui);
  }

  onActiveChanged() {
    if (this.ui.node.activeInHierarchy) this.onShow();
    else this.onHide();
  }

  protected onShow() {}

  protected onHide() {}

  /** The view is gone for good, with its screen or before it. */
  protected onDestroyed() {}
}
