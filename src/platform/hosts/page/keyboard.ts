import { Listeners } from './Listeners';
import type { Runtime } from './runtime';

/** No limit of the runtime's: the game cuts texts itself. */
const longest = 1000;

/** The field that the keyboard writes into. */
let current: Field | undefined;

/** A field of a page, for the runtime's keyboard: that has a line of its own, in which the player sees what he writes. */
class Field {
  value = '';
  readonly style = {};
  private readonly listeners = new Listeners();
  readonly addEventListener = this.listeners.addEventListener;

  constructor(
    private readonly runtime: Runtime,
    private readonly isLong: boolean,
  ) {}

  focus() {
    current = this;
    this.runtime.showKeyboard({
      defaultValue: this.value,
      maxLength: longest,
      multiple: this.isLong,
      confirmHold: false,
      confirmType: 'done',
    });
  }

  remove() {
    if (current !== this) return;
    current = undefined;
    this.runtime.hideKeyboard({});
  }

  write(value: string) {
    this.value = value;
    this.listeners.tell('input', { isComposing: false });
  }

  tell(type: string, details?: object) {
    this.listeners.tell(type, details);
  }
}

/** Makes fields; the keyboard is heard once for all of them. */
export function fieldsWith(runtime: Runtime) {
  runtime.onKeyboardInput(({ value }) => current?.write(value));
  runtime.onKeyboardConfirm(() => current?.tell('keydown', { key: 'Enter' }));
  runtime.onKeyboardComplete(() => current?.tell('blur'));
  return (isLong: boolean) => new Field(runtime, isLong);
}
