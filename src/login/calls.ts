import { ask } from './ask';

export const question: (texts: readonly string[], onYes: () => void, onNo?: () => void) => () => void = ask;

/** Until the game has notices of its own. */
export const toast = (text: string): void => void ask(['提示', text, '知道了'], () => {});
