import { ask } from './ask';

export const question: (texts: readonly string[], onYes: () => void, onNo?: () => void) => () => void = ask;

/** Until the game has notices of its own. */
export function toast(text: string) {
  forgetLast();
  forgetLast = ask(['提示', text, '知道了'], () => {});
}
let forgetLast = () => {};
