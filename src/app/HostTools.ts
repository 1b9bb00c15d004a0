import { copyTxt, host, nativeShell } from '../engine';

interface WeChat {
  setClipboardData(options: { data: string; success?: () => void }): void;
  triggerGC(): void;
}

const wechat = () => (globalThis as { wx?: Partial<WeChat> }).wx;

function copyInShell(text: string, done?: () => void) {
  nativeShell().send('CopyText', text);
  done?.();
}

/** What each host does in its own way. */
export class HostTools {
  /** `done` runs only when the text is in the clipboard. */
  static copyTxt(text: string, done?: () => void) {
    const ways = {
      browser: copyTxt,
      wechat: () => wechat()?.setClipboardData?.({ data: text, success: done }),
      android: copyInShell,
      ios: copyInShell,
      else: () => {},
    };
    ways[host.kind](text, done);
  }

  /** Mini-games have little memory: they clean up whenever a screen closes. */
  static collectGarbage() {
    if (host.kind === 'wechat') wechat()?.triggerGC?.();
  }
}
