import { log } from './log';
import { nativeShell, wechat } from './native';
import { within } from './time';

/** Copies in the browser's way; `done` runs only when the text is in the clipboard. */
export function copyTxt(text: string, done?: () => void) {
  const failed = (reason: unknown) => log.error('复制到剪切板失败:', reason);
  if (navigator.clipboard) {
    return void navigator.clipboard.writeText(text).then(done, failed);
  }
  // Pages without a secure address have only the old way.
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position:fixed;opacity:0';
  document.body.append(field);
  field.select();
  const copied = document.execCommand('copy');
  field.remove();
  if (copied) done?.();
  else failed('the browser refused');
}

/**
 * Opens a web address outside the game, in a window that gets no hold on it. Other kinds of addresses are refused.
 * Mini-games may open none, so the player gets it to take along.
 */
export function openAddress(address: string) {
  const shell = nativeShell();
  if (!/^https?:\/\//i.test(address)) log.warn('Not a web address:', address);
  else if (shell) shell.send('OpenLink', address);
  else if (wechat()) wechat()!.setClipboardData({ data: address });
  else window.open(address, '_blank', 'noopener,noreferrer');
}

/** The parameters in the page's own address. */
export const pageParameters = (): Record<string, string> =>
  typeof location === 'undefined' ? {} : Object.fromEntries(new URLSearchParams(location.search));

/** The release of the page, such as "0.1.0.482913": written by the build, different whenever any file is. */
export const pageVersion = () => globalThis.document?.querySelector?.<HTMLMetaElement>('meta[name=release]')?.content;

/** The page's own server, without a "/" at its end. */
export const pageOrigin = () => (typeof location === 'undefined' ? '' : location.origin);

/** Asks the player for a text; null when cancelled. */
export const prompt = (question: string, text = '') => window.prompt(question, text);

export const reload = () => (wechat() ? wechat()!.restartMiniProgram({}) : location.reload());

const release = /<meta name="release" content="([^"]+)"/;

/** Whether the server has a newer release by now: then the files of this one can no longer be loaded. */
export async function isOutdated() {
  const own = pageVersion();
  if (!own) return false;
  const page = fetch(location.href, { cache: 'no-store' }).then((answer) => answer.text());
  const [, now] = release.exec(await within(3000, page).catch(() => '')) ?? [];
  return !!now && now !== own;
}

/** Ends the game where the host allows it. */
export const endGame = () => (wechat() ? wechat()!.exitMiniProgram({}) : window.close());
