import { Component } from './component';
import type { Root } from './root';

/** A screen on the root: life-cycle hooks around one view. */
export class Window extends Component {
  /** The root, set when it is made; windows are shown there. */
  static stage: Root;

  /** Floats above ordinary windows and stays out of their order. */
  isTip = false;
  private _content?: Component;
  private _isReady = false;

  constructor() {
    super();
    // PixiJS rebuilds the instructions of a whole render group when something appears in it: so only this window's.
    this.display.enableRenderGroup();
    Window.stage?.fillRoot(this);
  }

  /** The view, below everything that is added later. */
  get content(): Component | undefined {
    return this._content;
  }
  set content(view) {
    if (view === this._content) return;
    this._content?.removeFromParent();
    this._content = view;
    if (!view) return;
    this.addChildAt(view, 0);
    Window.stage?.fillRoot(view);
  }

  /** Nothing below it can be seen, and so nothing there is drawn. */
  get coversAll() {
    return false;
  }

  get isShowing() {
    return !!this.parent && this.parent === Window.stage;
  }

  /** On top of the root, below the tips. A window that is shown already is only raised. */
  show() {
    if (this.isDisposed) return;
    const { stage } = Window;
    const { isShowing } = this;
    if (isShowing && this.isTip) stage.addChild(this);
    else {
      let top = stage.childCount;
      while (!this.isTip && top > 0 && (stage.children[top - 1] as Window).isTip) top--;
      if (isShowing) stage.moveBefore(this, top);
      else stage.addChildAt(this, top);
    }
    if (isShowing) return;
    if (!this._isReady) {
      this._isReady = true;
      this.onInit();
    }
    this.doShowAnimation();
  }

  hide() {
    if (this.isShowing) this.removeFromParent();
  }

  override dispose() {
    if (this.isDisposed) return;
    super.dispose();
    this.onDestroy();
  }

  /** Once, before the first showing. */
  protected onInit() {}

  /** Each time the window comes on the root; overrides call `onShown` when they are through. */
  protected doShowAnimation() {
    this.onShown();
  }

  protected onShown() {}

  /** The root has another size, and the view has followed it. */
  onResize() {}

  /** After the window has left the root, in whatever way. */
  protected onHide() {}

  protected onDestroy() {}

  /** For the root. */
  _left() {
    this.onHide();
  }
}
