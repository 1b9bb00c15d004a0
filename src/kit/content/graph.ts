import { Color, Graphics } from 'pixi.js';
import { KitObject } from '../core/object';
import { theme } from '../core/theme';
import type { ChildData, GraphData } from '../data';

/** A drawn shape, or none at all: places that code reads are graphs without a shape. */
export class Graph extends KitObject {
  declare display: Graphics;
  private layout: GraphData = { shape: 'none' };
  private ownColor = '';

  protected override createDisplay() {
    return new Graphics();
  }

  override setup(data: ChildData) {
    this.layout = data.graph ?? this.layout;
    super.setup(data);
  }

  override get color() {
    return this.ownColor || this.layout.color || '#ffffff';
  }
  override set color(value: string) {
    this.ownColor = value;
    this.draw();
  }

  protected override sizeChanged() {
    this.draw();
  }

  protected override greyChanged() {
    this.draw();
  }

  private draw() {
    const { display, _width: width, _height: height } = this;
    const { shape, line, lineWidth = 2, radius = 0, points = [], color } = this.layout;
    if (shape === 'none' || this.isDisposed) return;
    display.clear();
    if (!width || !height) return;
    if (shape === 'ellipse') display.ellipse(width / 2, height / 2, width / 2, height / 2);
    else if (shape === 'polygon') display.poly(points);
    else if (radius) display.filletRect(0, 0, width, height, radius);
    else display.rect(0, 0, width, height);
    if (color || this.ownColor || !line) display.fill(this.shade(this.color));
    if (line) display.stroke({ color: this.shade(line), width: lineWidth, alignment: 1 });
  }

  /** Colours of shapes may be translucent. */
  private shade(name: string) {
    const color = new Color(theme.colors[name] ?? name);
    if (!this._isGreyed) return color;
    const light = color.red * 0.299 + color.green * 0.587 + color.blue * 0.114;
    return new Color([light, light, light, color.alpha]);
  }
}
