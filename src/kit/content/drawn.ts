import { KitObject } from '../core/object';
import { Drawing, type Painter } from './drawing';

/** What texts, images and loaders share: one drawing, painted when it is seen. */
export abstract class Drawn extends KitObject implements Painter {
  declare display: Drawing;

  protected override createDisplay() {
    return new Drawing(this);
  }

  abstract _paint(drawing: Drawing): void;

  /** Call after every visible change. */
  protected repaint() {
    if (!this.isDisposed) this.display.repaint();
  }

  protected override sizeChanged() {
    this.repaint();
  }

  protected override greyChanged(grey: boolean) {
    this.display.isGrey = grey;
  }
}
