import type { KitObject } from './object';
import type { Root } from './root';

export type PopupSide = 'below' | 'above' | 'left' | 'right' | 'auto';

/** A pop-up: a view beside its target, closed by a press elsewhere. */
export class Popup {
  private placing = false;

  constructor(
    private readonly root: Root,
    readonly view: KitObject,
    readonly target: KitObject,
    private readonly side: PopupSide,
  ) {
    view._followers ??= [];
    view._followers.push(this);
    this.update();
  }

  /** Places the view at its target; also called when its size changes. */
  update() {
    if (this.placing) return;
    this.placing = true;
    const { root, view, target } = this;
    const from = target.toGlobal({ x: -target._anchor.x, y: -target._anchor.y });
    const to = target.toGlobal({ x: target.width - target._anchor.x, y: target.height - target._anchor.y });
    const top = Math.min(from.y, to.y);
    const bottom = Math.max(from.y, to.y);
    const above = top - view.height;
    const fitsBelow = bottom + view.height <= root.height;
    const isBelow = this.side === 'below' || (this.side === 'auto' && (fitsBelow || above < 0));
    let x = (from.x + to.x - view.width) / 2;
    let y = isBelow ? bottom : above;
    if (this.side === 'left' || this.side === 'right') {
      x = this.side === 'left' ? Math.min(from.x, to.x) - view.width : Math.max(from.x, to.x);
      y = (top + bottom - view.height) / 2;
    }
    x = inside(x, root.width - view.width);
    y = inside(y, root.height - view.height);
    view.setXY(x + view._anchor.x, y + view._anchor.y);
    this.placing = false;
  }

  /** Stops placing the view. */
  letGo() {
    this.view._followers = this.view._followers?.filter((other) => other !== this);
  }
}

const inside = (value: number, most: number) => Math.max(0, Math.min(value, most));
