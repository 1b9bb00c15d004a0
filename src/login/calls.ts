import { askPlayer } from './askPlayer';

export { askPlayer };

/** Until the game has notices of its own. */
export function toast(text: string) {
  forgetLast();
  forgetLast = askPlayer(['提示', text, '知道了'], () => {});
}
let forgetLast = () => {};
