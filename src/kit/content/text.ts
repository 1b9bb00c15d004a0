import { log } from '../../engine';
import { reportMissing } from '../core/library';
import { colorOf, theme } from '../core/theme';
import type { ChildData, TextData, TextStyle } from '../data';
import { type Drawing, density, type Patch, paintLater } from './drawing';
import { Drawn } from './drawn';
import { faceOf, type Waiting } from './fonts';
import { cutOf, glyphOf, mustWait } from './glyphs';
import { shares } from './shares';
import { Template } from './template';
import { type Inlay, type Line, type Measures, type Run, type Setting, typeset } from './typeset';

const noStyle: TextStyle = { font: '', size: 24, color: '#ffffff' };
/** Letters shrink in steps, so that few sizes have to be drawn. */
const smallestShare = 0.4;
/** Smaller letters are hard to read on a phone. */
const smallestLegible = 20;
/** Places whose texts were too long, each reported once. */
const cramped = new Set<string>();
/** Keeps texts on half a pixel from being rounded now up, now down. */
const nudge = 1 / 64;

function styleOf(name: string) {
  const style = theme.text[name];
  if (name && !style) reportMissing(`Text style ${name}`);
  return style ?? noStyle;
}

/** A text in a style of the theme. */
export class TextField extends Drawn implements Waiting {
  private layout: TextData = { style: '' };
  private style = noStyle;
  private ownColor = '';
  private ownFont = '';
  private ownSize = 0;
  private shown = '';
  private isPlain = false;
  private template?: Template;
  private setting?: Setting;
  /** Size of the letters after shrinking. */
  private drawnSize = 0;
  private settling = false;

  protected override createDisplay() {
    const display = super.createDisplay();
    display.isText = true;
    return display;
  }

  override setup(data: ChildData) {
    if (data.textStyle) {
      this.layout = data.textStyle;
      this.style = styleOf(this.layout.style);
    }
    super.setup(data);
  }

  // What is shown

  /**
   * The shown text. A text with places like `{a}` becomes the template; any other is shown, and the template is kept.
   */
  override get text() {
    return this.shown;
  }
  override set text(value: string) {
    const text = `${value ?? ''}`;
    if (Template.fits(text)) {
      this.template = new Template(text);
      this.show(this.template.fill());
    } else this.show(text);
  }

  /** Shows a text letter by letter: neither template nor markup. For all that players write. */
  get plainText() {
    return this.shown;
  }
  set plainText(value: string) {
    this.show(`${value ?? ''}`, true);
  }

  /** Fills the places `a`, `b`, … of the template; missing values keep the last ones. */
  setVars(...values: unknown[]) {
    values.forEach((value, i) => {
      if (value !== undefined) this.template?.set(String.fromCharCode(97 + i), this.dress(value));
    });
    if (this.template) this.show(this.template.fill());
  }

  /** A value as it goes into the template. */
  protected dress(value: unknown) {
    return String(value);
  }

  private show(text: string, isPlain = false) {
    if (text === this.shown && isPlain === this.isPlain) return;
    this.shown = text;
    this.isPlain = isPlain;
    this.reset();
  }

  /** What rich texts read in a text; the others show it as it is. */
  protected parse(text: string): string | readonly Run[] {
    return text;
  }

  /** Rich texts draw pictures in their lines; the place is the upper left corner. */
  protected paintInlay(_drawing: Drawing, _inlay: Inlay, _x: number, _y: number) {}

  // How it looks

  override get color() {
    return this.ownColor || this.layout.color || this.style.color;
  }
  override set color(value: string) {
    if (value === this.color) return;
    this.ownColor = value;
    this.repaint();
  }

  /** Name of a style of the theme; pages change it. */
  set textStyle(name: string) {
    this.style = styleOf(name);
    this.reset();
  }

  /** A font by its name in the theme, or by its family. */
  get font() {
    return this.ownFont || this.style.font;
  }
  set font(value: string) {
    if (value === this.font) return;
    this.ownFont = value;
    this.reset();
  }

  get fontSize() {
    return this.ownSize || this.layout.size || this.style.size;
  }
  set fontSize(value: number) {
    if (value === this.fontSize) return;
    this.ownSize = value;
    this.reset();
  }

  /** The same font for the HTML field that lies over an input. */
  get _css() {
    const { align = 'left' } = this.layout;
    return { font: faceOf(this.font).css(this.fontSize), lineHeight: this.lineHeightAt(this.fontSize), align };
  }

  private lineHeightAt(size: number) {
    const { style } = this;
    return this.layout.lineHeight ?? Math.round((size * (style.lineHeight ?? style.size * 1.25)) / style.size);
  }

  // Size

  /** Width of the longest line. */
  get textWidth() {
    return this._setting.width;
  }

  get letters() {
    return this.setting?.letters ?? [];
  }

  fontArrived() {
    if (!this.isDisposed) this.reset();
  }

  /** Text or font have changed: lines are broken again lazily, or at once where the size depends on them. */
  protected reset() {
    this.setting = undefined;
    this.repaint();
    if (this.isDisposed) return;
    const { auto = 'both' } = this.layout;
    if (auto === 'none' || auto === 'shrink') return;
    const { width, height } = this._setting;
    this.resize(auto === 'both' ? width : this._width, height);
  }

  /** The edges that the text is aligned to stay where they are. */
  private resize(width: number, height: number) {
    const { align = 'left', valign = 'top' } = this.layout;
    const moveX = (this._width - width) * (shares[align] - (this.pivotIsAnchor ? this.pivotX : 0));
    const moveY = (this._height - height) * (shares[valign] - (this.pivotIsAnchor ? this.pivotY : 0));
    this.settling = true;
    this.setSize(width, height);
    this.settling = false;
    if (moveX || moveY) this.setXY(this._x + moveX, this._y + moveY);
  }

  protected override sizeChanged() {
    this.repaint();
    if (this.settling || this.layout.auto === 'both' || !this.layout.auto) return;
    this.setting = undefined;
    if (this.layout.auto === 'height' && this.shown) this.reset();
  }

  /** The text broken into lines, cached. */
  get _setting() {
    if (!this.setting) {
      this.setting = this.setLines();
      faceOf(this.font).watch(this);
    }
    return this.setting;
  }

  private setLines() {
    const { auto = 'both', single } = this.layout;
    const text = single ? this.shown.replaceAll('\n', ' ') : this.shown;
    const content = this.isPlain ? text : this.parse(text);
    const { style } = this;
    const face = faceOf(this.font);
    const setAt = (size: number) => {
      this.drawnSize = size;
      const measures: Measures = {
        face,
        size,
        lineHeight: this.lineHeightAt(size),
        letterSpacing: style.letterSpacing ?? 0,
        width: auto === 'both' || single ? Number.POSITIVE_INFINITY : this._width,
      };
      return typeset(content, measures);
    };
    const full = this.fontSize;
    let setting = setAt(full);
    const isFixed = auto === 'shrink';
    const widest = isFixed ? this._width : (this.layout.maxWidth ?? Number.POSITIVE_INFINITY);
    const fits = () => setting.width <= widest && (single || !isFixed || setting.height <= this._height);
    for (let size = full - 1; !fits() && size >= full * smallestShare; size--) setting = setAt(size);
    if (this.drawnSize < Math.min(full, smallestLegible)) this.reportSmall();
    return setting;
  }

  private reportSmall() {
    const place = `${this.parent?.name ?? ''}-${this.name}`;
    if (cramped.has(place)) return;
    cramped.add(place);
    log.warn(`"${this.shown}" is too long for ${place}: its letters are ${this.drawnSize} high`);
  }

  // Drawing

  _paint(drawing: Drawing) {
    if (!this.shown) return;
    const setting = this._setting;
    const face = faceOf(this.font);
    const { outline, shadow } = this.style;
    const pixels = density() * drawing.zoom;
    const plain = cutOf(face, this.drawnSize, pixels);
    const edged = outline ? cutOf(face, this.drawnSize, pixels, outline.width) : plain;
    if (mustWait(setting.letters, plain, edged)) return paintLater(drawing);
    if (shadow) this.print(drawing, setting, edged, shadow.color, shadow.x, shadow.y);
    if (outline) this.print(drawing, setting, edged, outline.color);
    this.print(drawing, setting, plain);
  }

  /** Where the letters of a line end that are drawn. */
  _endOf({ to }: Line) {
    return to;
  }

  /** Draws all letters with one set of glyphs; without `edgeColor` in their own colours. */
  private print(drawing: Drawing, setting: Setting, cut: ReturnType<typeof cutOf>, edgeColor?: string, dx = 0, dy = 0) {
    const { letters, xs, lines, runs } = setting;
    const { align = 'left', valign = 'top' } = this.layout;
    const pixels = density() * drawing.zoom;
    const { ascent, descent } = faceOf(this.font).extent;
    const { _width: width, _height: height, drawnSize: size } = this;
    const firstPatch = drawing.count;
    const common = colorOf(edgeColor ?? this.color);
    let patch: Patch | undefined;

    let top = (height - setting.height) * shares[valign] + dy;
    for (const line of lines) {
      const start = (width - line.width) * shares[align] + dx;
      const base = Math.round((top + (line.height + (ascent - descent) * size) / 2) * pixels);
      const end = this._endOf(line);
      for (let i = line.from; i < end; i++) {
        const inlay = runs?.[i].inlay;
        if (inlay) {
          if (!edgeColor) this.paintInlay(drawing, inlay, start + xs[i], top + (line.height - inlay.height) / 2);
          continue;
        }
        const glyph = glyphOf(cut, letters[i]);
        if (!glyph) continue;
        const ownColor = glyph.colored ? '#ffffff' : runs?.[i].color;
        const rgb = ownColor && !edgeColor ? colorOf(ownColor) : common;
        const pen = Math.round((start + xs[i]) * pixels) + nudge;
        const { texture, left, top: above, right, bottom, u0, v0, u1, v1 } = glyph;
        if (patch?.texture !== texture || patch.rgb !== rgb) patch = drawing.patchLike(texture, rgb, firstPatch);
        patch.rect(
          (pen + left) / pixels,
          (base + nudge + above) / pixels,
          (pen + right) / pixels,
          (base + nudge + bottom) / pixels,
          u0,
          v0,
          u1,
          v1,
        );
      }
      top += line.height;
    }
  }

  override dispose() {
    faceOf(this.font).unwatch(this);
    super.dispose();
  }
}
