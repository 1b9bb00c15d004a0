import { log } from '../engine';
import { calls } from './calls';

/** A short notice to the player. */
export function toast(text: string) {
  if (calls.login) calls.login.toast(text);
  else log.warn(text);
}

/** For a yes to something that has changed meanwhile. */
export const sayChanged = () => toast('情形有变，请再看一眼');

/** For `askPlayer`, where an update has taken away the files of this page. */
export const newVersion = ['提示', '江湖有了新版本，重新进入便可继续。', '重新进入'];

/**
 * Asks the player. Texts: title, content, first and, if there is a choice, second button; closing it counts as
 * the last one. The result takes the question back.
 */
export function askPlayer(texts: readonly string[], onYes: () => void, onNo?: () => void): () => void {
  if (calls.login) return calls.login.askPlayer(texts, onYes, onNo);
  log.warn(texts[1]);
  return () => {};
}
