import { timer } from '../engine';
import type { Component } from '../kit';
import { PanelManager } from './PanelManager';

/**
 * Logic of a view that must know when the view can be seen. `onShow()` runs each time the view appears, before it is
 * drawn; a view that is not shown within 30 ms begins with `onHide()`. Nothing comes after `onDestroyed()`.
 */
export class BaseComponent<V extends Component = Component> {
  /** Ends the wait for the first appearance. */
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

  /** The screen that the view stands in now. */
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

  /** The view is gone for good, with its screen or before it. */
  protected onDestroyed() {}
}
