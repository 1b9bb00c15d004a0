import { frame, type Screen } from '../../engine';

let screen: Screen | undefined;

const ofInputMethod = 229;
/** Space between a field and the on-screen keyboard, in design units. */
const margin = 30;
/** Of a touch. */
const ends = ['pointerup', 'pointercancel'] as const;

/** The screen that text fields are laid over; without one there are none. */
export const showFieldsOn = (target: Screen | undefined) => {
  screen = target;
};

interface FieldOptions {
  text: string;
  isLong: boolean;
  isNumber: boolean;
  /** In design units, as all lengths here. */
  width: number;
  height: number;
  font: string;
  lineHeight: number;
  color: string;
  align: string;
  /** From the field's own units to those of the root; nothing when the field may take no keys any more. */
  place(): { a: number; b: number; c: number; d: number; tx: number; ty: number } | undefined;
  /** The player has changed the text; gives the text that the field keeps. */
  typed(text: string): string;
  closed(): void;
  /** The player has pressed Enter in a single line. */
  entered(): void;
}

/**
 * A text field of the page over the canvas: keyboards, input methods, selection and the clipboard are the browser's.
 */
export class PageField {
  private readonly element: HTMLInputElement | HTMLTextAreaElement;
  private readonly stopFrames: () => void;
  private isOpen = true;

  static open(options: FieldOptions) {
    return screen && new PageField(options, screen);
  }

  private constructor(
    private readonly options: FieldOptions,
    private readonly screen: Screen,
  ) {
    const { text, isLong, isNumber, width, height, font, lineHeight, color, align } = options;
    const element = document.createElement(isLong ? 'textarea' : 'input');
    this.element = element;
    element.value = text;
    element.autocomplete = 'off';
    element.spellcheck = false;
    element.inputMode = isNumber ? 'numeric' : 'text';
    element.enterKeyHint = isLong ? 'enter' : 'done';
    Object.assign(element.style, {
      position: 'fixed',
      left: '0',
      top: '0',
      width: `${width}px`,
      height: `${height}px`,
      padding: '0',
      border: 'none',
      outline: 'none',
      resize: 'none',
      background: 'none',
      transformOrigin: '0 0',
      font,
      lineHeight: isLong ? `${lineHeight}px` : 'normal',
      color,
      caretColor: color,
      textAlign: align,
    });
    const typed = () => this.typed();
    element.addEventListener('input', (event) => (event as InputEvent).isComposing || typed());
    element.addEventListener('compositionend', typed);
    element.addEventListener('blur', () => this.close());
    element.addEventListener('keydown', (event) => {
      // Keyboard shortcuts of the game do not hear what is typed.
      event.stopPropagation();
      const { key, isComposing, keyCode } = event as KeyboardEvent;
      const isDone = key === 'Enter' && !isLong;
      // Some browsers say by the code alone that a key belongs to an input method.
      if (isComposing || keyCode === ofInputMethod || (key !== 'Escape' && !isDone)) return;
      this.close();
      if (isDone) this.options.entered();
    });
    addEventListener('pointerdown', this.pressed, true);
    document.body.append(element);
    this.follow();
    element.focus({ preventScroll: true });
    this.stopFrames = frame.on('draw', () => this.follow());
  }

  set text(value: string) {
    // Writing the same text would move the cursor.
    if (this.element.value !== value) this.element.value = value;
  }

  close(isPressed = false) {
    if (!this.isOpen) return;
    this.isOpen = false;
    this.letDown(isPressed);
    this.typed();
    this.stopFrames();
    removeEventListener('pointerdown', this.pressed, true);
    this.element.remove();
    this.options.closed();
  }

  /** Moves the game back down after the keyboard; not before a finger that has just ended the typing is lifted. */
  private letDown(isPressed: boolean) {
    const { screen } = this;
    const end = () => {
      for (const type of ends) removeEventListener(type, end);
      screen.keepInSight(0);
    };
    if (isPressed) for (const type of ends) addEventListener(type, end);
    else end();
  }

  private typed() {
    this.text = this.options.typed(this.element.value);
  }

  /** A press elsewhere ends the typing before it does anything else. */
  private readonly pressed = (event: Event) => {
    if (event.target !== this.element) this.close(true);
  };

  private follow() {
    const place = this.options.place();
    if (!place) {
      this.close();
      return;
    }
    const { a, b, c, d, tx, ty } = place;
    this.screen.keepInSight(Math.min(ty + this.options.height * d + margin, this.screen.size.height));
    const { left, top, scale } = this.screen.place;
    const matrix = [a * scale, b * scale, c * scale, d * scale, left + tx * scale, top + ty * scale];
    const transform = `matrix(${matrix.join()})`;
    if (transform !== this.element.style.transform) this.element.style.transform = transform;
  }
}
