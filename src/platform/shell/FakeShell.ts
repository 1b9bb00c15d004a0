import type { NativeShell } from '../../engine';

type Fields = Record<string, unknown>;
type Answer = Fields | ((extra: Fields) => Fields | Fields[]);

/**
 * An application's shell for tests, which can stand in a page as well: it needs nothing from outside. Its player agrees
 * to everything. It answers what it knows, at once or after `delay` ms, and says nothing to the rest.
 */
export class FakeShell implements NativeShell {
  readonly writablePath = '/files/';
  searchPaths: string[] = [];
  /** What the game has said, the latest last. */
  readonly heard: { action: string; extra: Fields }[] = [];
  delay = 0;
  /** By action; `undefined` loses the message. */
  answers: Record<string, Answer | undefined> = {
    'game-init': {
      gameID: 'forge',
      env: 1,
      gameVersion: '1.0.0',
      channel: 'test',
      distinctId: 'device-1',
      deviceInfo: { model: 'Phone' },
    },
    'user-tokenlogin': { sign: 'rich', encryptCombUser: 'user+1', timestamp: 1700000000 },
    'user-logout': {},
    user_login_show_dialog: { sign: 'rich2', encryptCombUser: 'user+2', timestamp: 1700000000 },
    'show-pay-dialog': {},
    'user-share-by-view': {},
    preload_ad: ({ placementId }) => ({ placementId, callbackName: 'onAdLoaded' }),
    show_ad: ({ placementId }) =>
      ['onRewardedVideoAdPlayStart', 'onReward', 'onRewardedVideoAdClosed'].map((callbackName) => ({
        placementId,
        callbackName,
      })),
  };

  constructor(readonly os: 'android' | 'ios' = 'android') {}

  call(_class: string, _method: string, _signature: string, ...args: unknown[]) {
    const said = args.at(-1);
    if (typeof said !== 'string' || !said.startsWith('{"action"')) return;
    const message = JSON.parse(said) as { action: string; extra: Fields };
    this.heard.push(message);
    const answer = this.answers[message.action];
    const extras = typeof answer === 'function' ? answer(message.extra) : (answer ?? []);
    for (const extra of [extras].flat()) setTimeout(() => this.say(message.action, extra), this.delay);
  }

  /** Speaks to the game. */
  say(action: string, extra?: Fields, meta: Fields | undefined = { errCode: 0 }) {
    this.sayText(JSON.stringify({ action, extra, meta }));
  }

  sayText(text: string) {
    const { BSDK } = globalThis as { BSDK?: { onMessage?: (channel: string, text: string) => void } };
    BSDK?.onMessage?.('sdk', text);
  }

  send() {}
  copyText() {}
  readFile() {
    return new Uint8Array();
  }
  createUpdater(): never {
    throw new Error('This shell has no updates');
  }
}
