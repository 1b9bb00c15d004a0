import { EventBus, host, hostEvents, log, nativeShell, timer } from '../../engine';

/** The events inside the SDK, by the numbers under which shells know them. */
export const LIB = {
  EventType: { SendToNative: 0, ReceiveFromNative: 1, Init: 2, Login: 3, BackBtnTap: 4, CustomerUnreadMsg: 5 },
  ApiType: { Login: 1 },
} as const;
const { Init, Login, BackBtnTap, CustomerUnreadMsg } = LIB.EventType;

export type Fields = Record<string, unknown>;
/** `errCode` 0 is success; everything else in it is told to who asked. */
export type Meta = Fields & { errCode?: number };
export interface Message {
  extra?: Fields;
  meta?: Meta;
}
type Listener = (message: Message) => void;

/** What the shell says about itself once it has started. */
export interface StartUp {
  config: { gameId: string; gameVersion: string; env?: string; channel?: string; apmPostArea?: number };
  sysInfo: Fields;
}

/** For how many seconds an answer is waited for: one that the shell gives by itself, and one that a player decides. */
export const patience = { shell: 10, player: 180 };

/** Runs `fn` after so many seconds at the game: while the player is in another application, nothing runs out. */
export function afterSeconds(seconds: number, fn: () => void) {
  let left = seconds;
  const handle = timer.every(1000, () => {
    if (hostEvents.isAway || --left > 0) return;
    timer.cancel(handle);
    fn();
  });
  return handle;
}

export interface Request {
  action: string;
  payload?: object;
  patience?: number;
  /** Whether this answer is meant, where the shell may answer in another order. */
  isMine?: (extra: Fields) => boolean;
}

interface Pending extends Request {
  settle(message: Message): void;
}

/** Messages about accounts, devices, payment, keys and the clipboard: only the names of what they hold are logged. */
const isPrivate = (action: string) =>
  /user|login|auth|getcode|verify|real_name|secret|token|passbord|iap|pay|order|device|init|client-id|share|param/.test(
    action,
  );
const told = (action: string, things?: object) => (isPrivate(action) ? Object.keys(things ?? {}) : things);

/** A page inside the maker's own application: it has another channel than our shells. */
const microEnd = () => /mix_micro_end_(ios|android)/.exec(navigator.userAgent)?.[1];

/**
 * The only road between the game and the SDK in the application's shell: JSON texts both ways. An answer finds its
 * request by the name of the action, the oldest first.
 */
export class Bridge {
  readonly options: Fields & { isOpenDebug: boolean } = { isOpenDebug: true };
  readonly events = new EventBus<{
    [Init]: [StartUp];
    [Login]: [user: Fields];
    [BackBtnTap]: [];
    [CustomerUnreadMsg]: [news: Fields];
  }>();
  readonly microEnd = microEnd();
  readonly isIos = (this.microEnd ?? host.os) === 'ios';
  private readonly listeners = new Map<string, Listener[]>();
  private readonly requests = new Map<string, Pending[]>();

  /** Nobody waits for an answer. */
  notifyNative({ action, payload = {} }: { action: string; payload?: object }) {
    this.debug('BSDK发送消息给原生', action, told(action, payload));
    this.deliverToNative(action, payload);
  }

  /** Takes the place of the action's earlier listener, or joins it. */
  listenNative({ action, listener, canAddListener }: { action: string; listener: Listener; canAddListener?: boolean }) {
    const others = canAddListener ? this.listeners.get(action) : undefined;
    this.listeners.set(action, [...(others ?? []), listener]);
  }

  notifyAndListen(order: { action: string; payload?: object; listener: Listener; canAddListener?: boolean }) {
    this.notifyNative(order);
    this.listenNative(order);
  }

  /** Ends with the answer's `extra`, or fails with its `meta`; also when no answer comes in time. */
  requestNative<Reply = Fields>(request: Request) {
    const { action } = request;
    return new Promise<Reply>((resolve, reject) => {
      if (this.listeners.has(action)) throw new Error(`"${action}" is listened to, not asked for`);
      const forget = () => {
        timer.cancel(limit);
        const others = this.requests.get(action)?.filter((other) => other !== pending);
        this.requests.set(action, others ?? []);
      };
      const settle = ({ extra, meta }: Message) => {
        forget();
        if (meta?.errCode === 0) resolve(extra as Reply);
        else reject(meta);
      };
      // Whoever asks again gets the answer that comes late.
      const giveUp = () => settle({ meta: { errCode: -1, errMsg: `"${action}": no answer` } });
      const limit = afterSeconds(request.patience ?? patience.shell, giveUp);
      const pending = { ...request, settle };
      this.requests.set(action, [...(this.requests.get(action) ?? []), pending]);
      try {
        this.notifyNative(request);
      } catch (error) {
        forget();
        throw error;
      }
    });
  }

  /** What the shell says. */
  receive(text: string) {
    let message: (Message & { action?: string }) | null;
    try {
      message = JSON.parse(text);
    } catch (error) {
      return this.reportUnparsableMessage(text, error as Error);
    }
    if (!message) return;
    const { action = '', extra, meta } = message;
    this.debug('BSDK接收到了原生的消息', action, meta, told(action, extra));
    try {
      this.dispatch(action, { extra, meta });
    } catch (error) {
      log.error('[BSDK] 游戏代码错误', action, error);
    }
  }

  debug(...things: unknown[]) {
    if (this.options.isOpenDebug) log.info('[BSDK]', ...things);
  }

  private dispatch(action: string, message: Message) {
    const listeners = this.listeners.get(action);
    if (listeners) {
      for (const listener of listeners) listener(message);
      return;
    }
    const request = this.requests.get(action)?.find(({ isMine }) => isMine?.(message.extra ?? {}) ?? true);
    if (request) request.settle(message);
    else this.debug('err', 'promiseList is empty');
  }

  private deliverToNative(action: string, extra: object) {
    const text = JSON.stringify({ action, extra });
    if (this.microEnd) {
      const { android } = globalThis as { android?: { webviewSendMsgToAndroid(text: string): void } };
      return android?.webviewSendMsgToAndroid(text);
    }
    const shell = nativeShell();
    if (!shell) throw new Error(`There is no shell to hear "${action}"`);
    if (this.isIos) shell.call('SDKMessager', 'callNative:withMessage:', '', 'sdk', text);
    else shell.call('app/gamesdk/SDKBridge', 'receiveMsgFromBSDK', '(Ljava/lang/String;)V', text);
  }

  /** The text may hold anything, so only its length is told. */
  private reportUnparsableMessage({ length }: string, { name }: Error) {
    const extra = { nativeMsg: `${name}, ${length} characters` };
    this.deliverToNative('report_log_post', {
      eventName: 'bsdk_json_parse_err',
      eventType: 'track',
      logType: 2,
      extra,
    });
  }
}
