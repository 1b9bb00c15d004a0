import { copyTxt, host, nativeShell, wechat } from '../engine';

function copyInShell(text: string, done?: () => void) {
  const shell = nativeShell();
  if (!shell) return;
  shell.copyText(text);
  done?.();
}

/** What each host does in its own way. */
export class HostTools {
  /** `done` runs only when the text is in the clipboard. */
  static copyTxt(text: string, done?: () => void) {
    const ways = {
      browser: copyTxt,
      wechat: () => wechat()?.setClipboardData({ data: text, success: done }),
      android: copyInShell,
      ios: copyInShell,
      else: () => {},
    };
    ways[host.kind](text, done);
  }

  /** Mini-games have little memory: they clean up whenever a screen closes. */
  static collectGarbage() {
    wechat()?.triggerGC();
  }
}
