/*
 * Paints one vector shape in the object's box and repaints it whole on each change of size, colour
 * or greyness. Setup keeps the layout's shape data, and every later change goes through `draw`,
 * which clears and refills a single Graphics made on first need. With shape "none" no Graphics is
 * ever created.
 */
import { Color, Graphics } from 'pixi.js';
import { KitObject } from '../core/object';
import { theme } from '../core/theme';
import type { ChildData, GraphData } from '../data';

/** A drawn shape, or none at all: places that code reads are graphs without a shape. */
export class Graph extends KitObject {
  private layout: GraphData = { shape: 'none' };
  private ownColor = '';
  private drawn?: Graphics;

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
    const { _width: width, _height: height } = this;
    const { shape, line, lineWidth = 2, radius = 0, points = [], color } = this.layout;
    if (shape === 'none' || this.isDisposed) return;
    this.drawn ??= this.display.addChild(new Graphics());
    const pen = this.drawn.clear();
    // Batched also when large: compiling a shader of its own takes a frame.
    pen.context.batchMode = 'batch';
    // The old shape is already cleared, so a graph shrunk to nothing vanishes.
    if (!width || !height) return;
    // Polygon points are used as given: a new size does not stretch them.
    if (shape === 'ellipse') pen.ellipse(width / 2, height / 2, width / 2, height / 2);
    else if (shape === 'polygon') pen.poly(points);
    else if (radius) pen.filletRect(0, 0, width, height, radius);
    else pen.rect(0, 0, width, height);
    // A layout with only a line stays hollow until code sets a colour; with neither it is filled
    // white.
    if (color || this.ownColor || !line) pen.fill(this.shade(this.color));
    if (line) pen.stroke({ color: this.shade(line), width: lineWidth, alignment: 1 });
  }

  /** Colours of shapes may be translucent. */
  private shade(name: string) {
    const color = new Color(theme.colors[name] ?? name);
    if (!this._isGreyed) return color;
    // Weighted brightness: pure red (1, 0, 0) becomes grey 0.299, with its alpha kept.
    const light = color.red * 0.299 + color.green * 0.587 + color.blue * 0.114;
    return new Color([light, light, light, color.alpha]);
  }
}
