import { log } from '../engine';
import { calls } from './calls';

/** A short notice to the player. */
export function toast(text: string) {
  if (calls.login) calls.login.toast(text);
  else log.warn(text);
}

/**
 * Asks the player. Texts: title, content, first and, if there is a choice, second button; closing it counts as
 * the last one. The result takes the question back.
 */
export function askPlayer(texts: readonly string[], onYes: () => void, onNo?: () => void): () => void {
  if (calls.login) return calls.login.askPlayer(texts, onYes, onNo);
  log.warn(texts[1]);
  return () => {};
}
