import type { KitObject } from '../core/object';
import type { BarData, ComponentData, UseData } from '../data';
import { Image } from './image';
import { Label } from './label';

/** A value between two limits, shown as a filling and a title. */
export class ProgressBar extends Label {
  private _min = 0;
  private _max = 100;
  private _value = 0;
  private _options: BarData = {};
  /** The child `bar` and its margins when it is full. */
  private _filling?: { bar: KitObject; x: number; y: number; aroundX: number; aroundY: number };

  override _built(data: ComponentData) {
    super._built(data);
    this._options = data.bar ?? {};
    const bar = this.child('bar');
    if (bar) {
      const { x, y } = bar;
      this._filling = { bar, x, y, aroundX: data.width - bar.width, aroundY: data.height - bar.height };
    }
    this._draw();
  }

  override _use(settings: Omit<UseData, 'of'>) {
    super._use(settings);
    if (settings.max !== undefined) this._max = settings.max;
    if (settings.value !== undefined) this._value = settings.value;
    if (settings.max !== undefined || settings.value !== undefined) this._refresh();
  }

  get min() {
    return this._min;
  }
  set min(value: number) {
    this._min = value;
    this._refresh();
  }

  get max() {
    return this._max;
  }
  set max(value: number) {
    this._max = value;
    this._refresh();
  }

  /** Kept as written; only the drawing stays inside the limits. */
  get value() {
    return this._value;
  }
  set value(value: number) {
    this._value = value;
    this._refresh();
  }

  /** The shown share of the filling, from 0 to 1. */
  get _share() {
    const range = this._max - this._min;
    if (!(range > 0)) return 1;
    return Math.max(0, Math.min((this.value - this._min) / range, 1)) || 0;
  }

  protected _refresh() {
    if (this.isDisposed) return;
    this._draw();
    const [value, max] = [this.value, this._max].map((number) => Math.floor(number) || 0);
    const { title = 'percent' } = this._options;
    if (title === 'percent') this.title = `${Math.floor(this._share * 100)}%`;
    else if (title === 'value') this.title = `${value}`;
    else if (title === 'value/max') this.title = `${value}/${max}`;
  }

  protected _draw() {
    if (!this._filling) return;
    const { bar, x, y, aroundX, aroundY } = this._filling;
    const share = this._share;
    if (bar instanceof Image && bar._fill) {
      bar.fillAmount = share;
      return;
    }
    const { from = 'left' } = this._options;
    const width = this.width - aroundX;
    const height = this.height - aroundY;
    const isUpright = from === 'top' || from === 'bottom';
    bar.setSize(isUpright ? width : width * share, isUpright ? height * share : height);
    bar.setXY(from === 'right' ? x + width * (1 - share) : x, from === 'bottom' ? y + height * (1 - share) : y);
  }

  protected override sizeChanged() {
    super.sizeChanged();
    this._draw();
  }
}
