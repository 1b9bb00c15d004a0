import { Component } from '../core/component';
import type { KitObject } from '../core/object';

/** A component whose children `title` and `icon` are written through itself. */
export class Label extends Component {
  /** The child that shows the title, with whatever its kind can do with it. */
  get _title() {
    return this.child<KitObject & { setVars?(...values: unknown[]): void }>('title');
  }

  get title() {
    return this._title?.text ?? '';
  }
  set title(value: string) {
    if (this._title) this._title.text = value;
  }

  get titleColor() {
    return this._title?.color ?? '';
  }
  set titleColor(value: string) {
    if (this._title) this._title.color = value;
  }

  override get text() {
    return this.title;
  }
  override set text(value: string) {
    this.title = value;
  }

  override get icon() {
    return this.child('icon')?.icon ?? '';
  }
  override set icon(value: string) {
    const icon = this.child('icon');
    if (icon) icon.icon = value;
  }

  /** Fills the places of the title's template. */
  setVars(...values: unknown[]) {
    this._title?.setVars?.(...values);
  }
}
