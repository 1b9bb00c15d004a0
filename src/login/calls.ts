import { askPlayer } from './askPlayer';

export { askPlayer };

/** Until the toasts of the game are loaded. */
export function toast(text: string) {
  forgetLast();
  forgetLast = askPlayer(['提示', text, '知道了'], () => {});
}
let forgetLast = () => {};
