import type { EventArguments, EventType, KitEvent } from '../core/events';
import type { KitObject } from '../core/object';
import type { ComponentData } from '../data';
import { ProgressBar } from './bar';

/** A bar whose value the player drags. */
export class Slider extends ProgressBar {
  private _isWhole = false;
  private _grip?: KitObject;

  override _built(data: ComponentData) {
    this._isWhole = !!data.slider?.whole;
    this._grip = this.child('grip');
    super._built(data);
  }

  /** Kept as written, read inside the limits: so they may be set in any order. */
  override get value() {
    const value = Math.max(this.min, Math.min(super.value, this.max));
    return this._isWhole ? Math.round(value) : value;
  }
  override set value(value: number) {
    super.value = value;
  }

  protected override _draw() {
    super._draw();
    const grip = this._grip;
    if (grip) grip.x = this._share * this.width - grip.width / 2 + grip._anchor.x;
  }

  /** One target in the hit test, with the grip that sticks out at the ends. */
  override _hit(x: number, y: number): KitObject | undefined {
    const reach = (this._grip?.width ?? 0) / 2;
    return x >= -reach && x < this.width + reach && y >= 0 && y < this.height ? this : undefined;
  }

  override _emit<T extends EventType>(type: T, ...args: EventArguments[T]) {
    super._emit(type, ...args);
    if (type === 'touchBegin' || type === 'touchMove') this._drag(args[0] as KitEvent);
  }

  private _drag({ x, y }: KitEvent) {
    const before = this.value;
    const share = (this.toLocal({ x, y }).x + this._anchor.x) / this.width;
    this.value = this.min + Math.max(0, Math.min(share, 1)) * (this.max - this.min);
    if (this.value !== before) this._tell('changed');
  }
}
