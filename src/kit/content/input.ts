import { host } from '../../engine';
import { root } from '../core/root';
import { colorOf, theme } from '../core/theme';
import type { ChildData, InputData } from '../data';
import { PageField } from './field';
import { TextField } from './text';
import type { Line } from './typeset';

/** A text that the player writes. While he types, an HTML field lies over it; Enter emits "submit". */
export class TextInput extends TextField {
  private hint = '';
  /** 0: no limit. */
  maxLength = 0;
  private options: InputData = {};
  private written = '';
  private isFocused = false;
  private field?: PageField;

  override setup(data: ChildData) {
    this.options = data.input ?? {};
    this.hint = this.options.prompt ?? '';
    this.maxLength = this.options.maxLength ?? 0;
    const auto = 'none';
    const { align, valign = this.options.lines ? 'top' : 'middle', style = 'input', ...rest } = data.textStyle ?? {};
    super.setup({ ...data, textStyle: { ...rest, style, align, valign, auto, single: !this.options.lines } });
    this.showWritten();
  }

  /** Written by code it raises no event. */
  override get text() {
    return this.written;
  }
  override set text(value: string) {
    this.written = `${value ?? ''}`;
    if (this.field) this.field.text = this.written;
    this.showWritten();
  }

  override get plainText() {
    return this.written;
  }
  override set plainText(value: string) {
    this.text = value;
  }

  /** Shown while nothing is written. */
  get prompt() {
    return this.hint;
  }
  set prompt(value: string) {
    this.hint = value;
    this.showWritten();
  }

  private showWritten() {
    super.plainText = this.written || this.hint;
    this.repaint();
  }

  /** Letters without room would lie over what stands beside the field. */
  override _endOf({ from, to, width }: Line) {
    const { xs } = this._setting;
    let end = to;
    while (end > from && (xs[end] ?? width) > this.width) end--;
    return end;
  }

  override get color() {
    return this.written ? super.color : (theme.text.prompt?.color ?? super.color);
  }
  override set color(value: string) {
    super.color = value;
  }

  // Typing

  get focused() {
    return this.isFocused;
  }

  focus() {
    if (this.isFocused || this.isDisposed) return;
    this.isFocused = true;
    this.field = PageField.open({
      text: this.written,
      isLong: !!this.options.lines,
      isNumber: !!this.options.digits,
      width: this.width,
      height: this.height,
      ...this._css,
      color: `#${colorOf(super.color).toString(16).padStart(6, '0')}`,
      place: () => this.fieldPlace,
      typed: (text) => this._typed(text),
      closed: () => this.blur(),
      entered: () => this._tell('submit'),
    });
    // In mini-games the keyboard shows the text itself, and no field is laid over the game.
    if (this.field && host.kind !== 'wechat') this.display.renderable = false;
  }

  blur() {
    if (!this.isFocused) return;
    this.isFocused = false;
    const { field } = this;
    this.field = undefined;
    field?.close();
    if (this.isDisposed) return;
    this.display.renderable = true;
    this._tell('inputEnded');
  }

  /** The player has changed the text; gives what is left of it by the input's limits. */
  _typed(text: string) {
    const { digits, lines } = this.options;
    let allowed = digits ? text.replace(/\D/g, '') : text;
    if (!lines) allowed = allowed.replace(/[\r\n]/g, '');
    // UTF-16 units, as servers count them; no surrogate pair is cut in half.
    if (this.maxLength) allowed = allowed.slice(0, this.maxLength).replace(/[\ud800-\udbff]$/, '');
    if (allowed === this.written) return allowed;
    this.written = allowed;
    this.showWritten();
    this._tell('input');
    return this.written;
  }

  /** Nothing while the input is hidden or covered: then it takes no keys. */
  private get fieldPlace() {
    if (this.isDisposed || !this.node.activeInHierarchy) return undefined;
    const { x, y } = this._anchor;
    const at = (right: number, down: number) => this.toGlobal({ x: right - x, y: down - y });
    const middle = at(this.width / 2, this.height / 2);
    if (root._objectAt(middle.x, middle.y) !== this) return undefined;
    const [corner, right, below] = [at(0, 0), at(1, 0), at(0, 1)];
    return {
      a: right.x - corner.x,
      b: right.y - corner.y,
      c: below.x - corner.x,
      d: below.y - corner.y,
      tx: corner.x,
      ty: corner.y,
    };
  }

  override _clicked() {
    this.focus();
    return false;
  }

  override get _takesTouch() {
    return true;
  }

  override dispose() {
    this.blur();
    super.dispose();
  }
}
