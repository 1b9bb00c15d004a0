import { Container } from 'pixi.js';
import { clock } from '../../engine';
import type { Controller } from '../core/controller';
import type { KitObject } from '../core/object';
import type { ButtonData, ComponentData, UseData } from '../data';
import { Label } from './label';

/** How a pressed button looks where its layout has no page for that. */
const pressedScale = 0.96;
const pressedTint = 0xcccccc;

/** A list with selection decides itself which of its rows are selected. */
type Chooser = { _choose?(row: KitObject): boolean };

/** A button: one target in the hit test, whatever it contains. */
export class Button extends Label {
  /** Debounce: the shortest time between two clicks that count, in ms. */
  clickItv = 0;
  private _lastClick = Number.NEGATIVE_INFINITY;
  private _selected = false;
  private _isPressed = false;
  private _options: ButtonData = {};
  /** The button's own pages: those it has of "up", "down", "selected" and "disabled". */
  private _look?: Controller;
  private _face?: Container;

  override _built(data: ComponentData) {
    super._built(data);
    this._options = data.button ?? {};
    this._look = this.controller('button');
  }

  override _use(settings: Omit<UseData, 'of'>) {
    super._use(settings);
    if (settings.selected) this.selected = true;
  }

  get selected() {
    return this._selected;
  }
  set selected(value: boolean) {
    this._selected = value;
    this._showState();
  }

  // Clicks

  override _acceptsClick() {
    const now = clock.ticks();
    if (now - this._lastClick < this.clickItv) return false;
    this._lastClick = now;
    return true;
  }

  /** Ends the debounce: the next click counts. */
  resetClickItv() {
    this._lastClick = Number.NEGATIVE_INFINITY;
  }

  /** Starts the debounce now, as if there had been a click. @contract */
  setClickItvTmNow() {
    this._lastClick = clock.ticks();
  }

  override _clicked() {
    const { mode = 'plain', keep } = this._options;
    if ((this.parent as Chooser | null)?._choose?.(this) || keep || mode === 'plain') return false;
    if (mode === 'check') {
      this.selected = !this.selected;
      return true;
    }
    for (const other of this.parent?.children ?? []) {
      const isRival = other instanceof Button && other._options.mode === 'radio' && other.group === this.group;
      // Two rows of tabs may stand in one component.
      if (isRival && other._link?.controller === this._link?.controller) other.selected = other === this;
    }
    return false;
  }

  override _hit(x: number, y: number): KitObject | undefined {
    return this.contains(x, y) ? this : undefined;
  }

  // Look

  override _setPressed(down: boolean) {
    this._isPressed = down;
    if (this._look?.hasPage('down')) this._showState();
    else if (this._options.press !== 'none' && !this.isDisposed) this._shrink(down);
  }

  private _showState() {
    const look = this._look;
    if (!look) return;
    const state = this._isOff ? 'disabled' : this._isPressed ? 'down' : this._selected ? 'selected' : 'up';
    look.page = look.hasPage(state) ? state : this._selected && look.hasPage('selected') ? 'selected' : 'up';
  }

  /** Smaller and darker, around the middle; the button's own scale and colour stay free for the game. */
  private _shrink(down: boolean) {
    if (!this._face) {
      this._face = new Container();
      this.display.addChild(this._face);
      this._holdChildrenIn(this._face);
    }
    const { _face: face, width, height } = this;
    face.pivot.set(width / 2, height / 2);
    face.position.set(width / 2, height / 2);
    face.scale.set(down ? pressedScale : 1);
    face.tint = down ? pressedTint : 0xffffff;
  }

  /** Disabled, and the layout has a page for that. */
  private get _isOff() {
    return super._isGreyed && !!this._look?.hasPage('disabled');
  }

  /** No grey filter where the layout has a page "disabled". */
  override get _isGreyed() {
    return super._isGreyed && !this._isOff;
  }

  protected override greyChanged(grey: boolean) {
    super.greyChanged(grey);
    this._showState();
  }
}
