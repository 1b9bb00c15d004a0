import { createComponent } from '../core/build';
import type { Component } from '../core/component';
import { root } from '../core/root';
import type { ComponentData } from '../data';
import { Button } from './button';
import type { List } from './list';

/** A drop-down: a button with choices that open below it. */
export class ComboBox extends Button {
  private _items: string[] = [];
  private _values: string[] = [];
  private _index = -1;
  private _layout?: ComponentData['combo'];
  private _popup?: Component;

  override _built(data: ComponentData) {
    super._built(data);
    this._layout = data.combo;
  }

  /** What the player reads; the choice stays if there still is one at its place. */
  get items() {
    return this._items;
  }
  set items(value: string[]) {
    this._items = value;
    if (this._index >= 0) this.selectedIndex = this._index;
  }

  /** What the choices stand for, in the same order. */
  get values() {
    return this._values;
  }
  set values(value: string[]) {
    this._values = value;
  }

  /** -1 for none. Written by code it raises no event. */
  get selectedIndex() {
    return this._index;
  }
  set selectedIndex(value) {
    this._index = value in this._items ? value : -1;
    this.title = this._items[this._index] ?? '';
  }

  get value() {
    return this._values[this._index] ?? '';
  }
  set value(value: string) {
    this.selectedIndex = this._values.indexOf(`${value}`);
  }

  override _clicked() {
    this._open();
    return false;
  }

  private _open() {
    if (!this._layout || (this._popup && root.justClosed(this._popup))) return;
    if (!this._popup) {
      this._popup = createComponent(this._layout.popup);
      this._popup.child<List>('list')?.on('itemClick', (row) => this._pick(row), this);
    }
    const popup = this._popup;
    const list = popup.child<List>('list');
    if (!list) return;
    list.itemRenderer = (index, row: Button) => {
      row.title = this._items[index];
      row.selected = index === this._index;
    };
    list.numItems = this._items.length;
    const shown = Math.min(this._items.length, this._layout.rows ?? 8);
    const around = popup.height - list.height;
    popup.setSize(this.width, around + list._lengthOf(shown));
    root.openPopup(popup, this);
    list.scrollTo(Math.max(this._index, 0));
  }

  private _pick(row: Component) {
    const index = row.parent!.indexOf(row);
    root.closePopup(this._popup!);
    if (index === this._index) return;
    this.selectedIndex = index;
    this._tell('changed');
  }

  override dispose() {
    this._popup?.dispose();
    super.dispose();
  }
}
