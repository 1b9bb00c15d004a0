import type { NativeShell } from '../../engine';

type Fields = Record<string, unknown>;
type Answer = Fields | ((extra: Fields) => Fields | undefined);

/**
 * An application's shell for tests, which can stand in a page as well: it needs nothing from outside. It answers what
 * it knows, at once or after `delay` ms, and says nothing to the rest.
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
  };

  constructor(readonly os: 'android' | 'ios' = 'android') {}

  call(_class: string, _method: string, _signature: string, ...args: unknown[]) {
    const said = args.at(-1);
    if (typeof said !== 'string' || !said.startsWith('{"action"')) return;
    const message = JSON.parse(said) as { action: string; extra: Fields };
    this.heard.push(message);
    const answer = this.answers[message.action];
    const extra = typeof answer === 'function' ? answer(message.extra) : answer;
    if (extra) setTimeout(() => this.say(message.action, extra), this.delay);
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
