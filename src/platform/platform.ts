import { clock, host, log, storage } from '../engine';
import { platformEnv } from './platformEnv';
import { elsewhere, given, routes } from './routes';

/** Resolves with the answer of the host's SDK. A rejection need not be handled. */
type Operation = <Result = unknown>(options?: object | null) => Promise<Result>;
type Operations<Table> = {
  readonly [Name in keyof Table]: Table[Name] extends string ? Operation : Operations<Table[Name]>;
};

type Sdk = Record<string, (options?: object | null) => unknown> & { BusinessEventName?: Record<string, string> };
const sdk = () => (globalThis as { BSDK?: Sdk }).BSDK;

/** Options that stay out of the log. */
const unlogged = [
  'customer.openConversation',
  'device.setClipboard',
  'middleChannel.bindPhone',
  'middleChannel.sendSMSCode',
];

/** Callers of these know that an SDK may lack them, and go on without a reason. */
const dispensable = ['user.login', 'user.logout', 'user.weakLogin', 'ui.closePayModal'];

let isForcedDebug = false;

function operationsOf(table: object, path = ''): object {
  const entries = Object.entries(table).map(([name, route]) => {
    const full = path + name;
    const operation = (options?: object) => run(full, route, options);
    return [name, typeof route === 'string' ? operation : operationsOf(route, `${full}.`)];
  });
  return Object.fromEntries(entries);
}

/**
 * The one way to the platform's SDK, on every host: `platform.user.logout()`. It keeps nothing, never tries again and
 * sets no limits of time: that is up to the callers.
 */
export const platform = operationsOf(routes) as Operations<typeof routes>;

function run(name: string, route: string, options?: object) {
  announce(name, options);
  if (options && 'isPlatformForceDebug' in options) isForcedDebug ||= options.isPlatformForceDebug === true;
  if (isForcedDebug || platformEnv.isDebug) {
    if (name === 'user.weakLogin') return Promise.resolve(pretendedUser());
    if (route.startsWith('†')) return Promise.resolve();
  }
  const letters = here();
  const target = route.split(' ').find((target) => letters.some((letter) => target.split(':')[0].includes(letter)));
  if (!target) {
    const answer = elsewhere[name] ?? { reason: null };
    return 'value' in answer ? Promise.resolve(answer.value) : failure(answer.reason);
  }
  const operation = target.split(':')[1] ?? name.split('.').at(-1)!;
  const sdkNow = sdk();
  if (!sdkNow?.[operation]) {
    announce('fn not support');
    return failure(dispensable.includes(name) ? null : { errMsg: 'fn not support' });
  }
  const result = Promise.resolve(sdkNow[operation](given[name] ?? options));
  result.catch(() => {});
  return result;
}

function failure(reason: unknown) {
  const answer = Promise.reject(reason);
  answer.catch(() => {});
  return answer;
}

/** The letters of this host in the routes. */
function here() {
  const { isWXWindows, isWXMac } = platformEnv;
  const letter = { android: 'A', ios: 'I', wechat: 'W', browser: '', else: '' }[host.kind];
  return [letter, isWXWindows && 'P', isWXMac && 'M'].filter((letter): letter is string => !!letter);
}

function announce(name: string, options?: object) {
  const { orderId, money } = (options ?? {}) as { orderId?: string; money?: number };
  const told = name === 'pay' ? { orderId, money } : unlogged.includes(name) ? undefined : options;
  log.warn(`[platform]: ${name}`, ...(told ? [told] : []));
}

/** Who logs in at a developer's machine: always the same. */
function pretendedUser() {
  const id = storage.get('userId') ?? `${clock.now()}`;
  storage.set('userId', id);
  return { id, name: id, authed: !!storage.get('_fakeAuthed') };
}

/** Whether this run of the game began at its icon on the desktop; known at once, as dots need it. Only WeChat tells. */
export const beganAtDesktopIcon = () => host.kind === 'wechat' && !!sdk()?.getHasOpenedFromDesktopIcon?.();

type BusinessEvent =
  | 'GameCharacterCreatedFistTime'
  | 'GameCharacterCreatedNotFirstTime'
  | 'LevelUp'
  | 'TutorialFinish'
  | 'PaySuccess'
  | 'ViewContentActivity'
  | 'ViewContentMall';

/** Tells the platform what the player has reached; only WeChat counts it. */
export function trackBusiness(event: BusinessEvent, data?: Record<string, string | number>) {
  if (platformEnv.isWX) platform.track.business({ eventName: sdk()?.BusinessEventName?.[event], data });
}
