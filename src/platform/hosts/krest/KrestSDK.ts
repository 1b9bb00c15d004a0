/*
 * Hands the game's calls to the publisher's native plugins. The static methods check what a call
 * needs, turn records and maps into JSON text, and pass the rest to `call`, which chooses the iOS
 * or the Android way by `host.kind` and goes through `nativeShell`. Apart from `getVersion`, they
 * return nothing to their caller.
 */
import { settings } from '../../../app';
import { host, log, nativeShell } from '../../../engine';
import type { KRESTPayment, KRESTPurchaseData, KRESTRoleInfo } from './records';

/**
 * Each of these has an entry in `types`; objects have to become JSON text before they get here.
 */
type Argument = string | number | boolean;

/** Account platforms that an account can be bound to. */
export type KRESTPlatformType =
  'APPLE' | 'FACEBOOK' | 'GOOGLE' | 'SNAPCHAT' | 'LINE' | 'NAVER' | 'KAKAO' | 'TWITTER' | 'TIKTOK';

/** Who hears of an event. */
export enum KRESTDataChannelType {
  /**
   * The numbers 0 to 3 go to iOS as they are and pick the name in `channels` for Android, so both
   * lists must keep the same order.
   */
  ALL,
  APPSFLYER,
  FIREBASE,
  ADJUST,
}
const channels = ['All', 'Appsflyer', 'Firebase', 'Adjust'];

/** How Android writes the types of arguments. */
const types = { string: 'Ljava/lang/String;', number: 'I', boolean: 'Z' };

/** Calls a plugin by its selector on iOS, by its method on Android; where there is no name, there is nothing to call. */
function call(plugin: string, selector: string, method: string, args: Argument[] = [], result = 'V') {
  // Without a shell this is undefined, and the calls below then give undefined instead of
  // throwing.
  const shell = nativeShell();
  // The empty text holds the place of the signature, which only Android gets; `result` has no
  // effect here.
  if (host.kind === 'ios' && selector) return shell?.call(plugin, selector, '', ...args);
  // An iOS call with an empty selector ends here too, as `querySkuDetailsOut` does.
  if (host.kind !== 'android' || !method) return;
  // For `levelUpEvent(5)` the arguments are 5 and an empty text, which makes
  // `(ILjava/lang/String;)V`; the V says that nothing is returned.
  const signature = `(${args.map((arg) => types[typeof arg as keyof typeof types]).join('')})${result}`;
  // `plugin` plays no part on Android: account and data calls alike go to the one class named in
  // the settings.
  return shell?.call(settings.publisherClass, method, signature, ...args);
}

const account = 'KRESTSDKPlugin';
const data = 'KRESTDataPlugin';

/**
 * The plugins of the overseas publisher: accounts, payments, and events for his statistics. Answers come later, as news
 * of `KrestSDKEmitter`. On other hosts, and without what a call needs, nothing happens.
 * @contract
 */
export class KrestSDK {
  static getVersion() {
    // The only call with a result, so its signature has to end in the string type instead of V.
    return call(account, 'getVersion', 'getVersion', [], types.string) as string | undefined;
  }
  static init(appId: string) {
    call(account, 'initWithAppid:', 'init', [appId]);
  }
  static login() {
    call(account, 'login', 'login');
  }
  static logout() {
    call(account, 'logout', 'logout');
  }
  static bindPlatform(type: KRESTPlatformType) {
    log.info('开始绑定:', type);
    call(account, 'bindPlatform:', 'bindPlatform', [type]);
  }
  static enterUserCenter() {
    call(account, 'enterUserCenter', 'enterUserCenter');
  }
  static getUserInfo() {
    call(account, 'getUserInfo', 'getUserInfo');
  }
  static getUserBindInfo() {
    call(account, 'getUserBindInfo', 'getUserBindInfo');
  }
  /** iOS has no such question. */
  static querySkuDetailsOut(query: object) {
    call(account, '', 'querySkuDetailsOut', [JSON.stringify(query)]);
  }
  static pay(payment?: KRESTPayment, role?: KRESTRoleInfo) {
    // The order of the two texts follows the selector: payment first, then role.
    if (payment && role) call(account, 'payWithPayment:roleInfo:', 'pay', [payment.toJsonStr(), role.toJsonStr()]);
  }

  static disableCollectIDFA(isOff: boolean) {
    // The empty method name makes this do nothing on Android.
    call(data, 'disableCollectIDFA:', '', [isOff]);
  }
  static loginEvent(method: string) {
    if (method) call(data, 'loginEventWithMethod:', 'loginEvent', [method]);
  }
  static signupEvent(method: string) {
    if (method) call(data, 'signupEventWithMethod:', 'signupEvent', [method]);
  }
  static purchaseEvent(purchase?: KRESTPurchaseData) {
    if (purchase) call(data, 'purchaseEventWithParams:', 'purchaseEvent', [purchase.toJsonStr()]);
  }
  static tutorialBeginEvent() {
    call(data, 'tutorialBeginEvent', 'tutorialBeginEvent');
  }
  static tutorialCompleteEvent(name: string, isDone: boolean) {
    call(data, 'tutorialCompleteEventWithTutorialName:success:', 'tutorialCompleteEvent', [name, isDone]);
  }
  /**
   * The default keeps the second argument a string; undefined has no entry in `types` and would
   * spoil the signature.
   */
  static levelUpEvent(level: number, roleName = '') {
    call(data, 'levelUpEventWithLevel:roleName:', 'levelUpEvent', [level, roleName]);
  }
  static unlockAchievementEvent(id: string) {
    if (id) call(data, 'unlockAchievementEventWithAchievementId:', 'unlockAchievementEvent', [id]);
  }
  static shareEvent(method: string, contentType: string, contentId: string) {
    const content = [method, contentType, contentId];
    // One empty text among the three is enough to drop the event.
    if (content.every(Boolean)) call(data, 'shareEventWithMethod:contentType:contentId:', 'shareEvent', content);
  }
  static earnVirtualCurrencyEvent(name: string, count: number) {
    // Only the name is checked, so a count of 0 is still sent.
    if (name) call(data, 'earnVirtualCurrencyEventWithName:count:', 'earnVirtualCurrencyEvent', [name, count]);
  }
  static spendVirtualCurrencyEvent(name: string, count: number, goods: string) {
    const selector = 'spendVirtualCurrencyEventWithName:count:goodsName:';
    if (name && goods) call(data, selector, 'spendVirtualCurrencyEvent', [name, count, goods]);
  }
  static levelStartEvent(name: string) {
    if (name) call(data, 'levelStartEventWithLevelName:', 'levelStartEvent', [name]);
  }
  static levelEndEventWithLevelName(name: string, isDone: boolean) {
    if (name) call(data, 'levelEndEventWithLevelName:success:', 'levelEndEvent', [name, isDone]);
  }
  static reportEvent(name: string, values?: ReadonlyMap<string, unknown>, channel = KRESTDataChannelType.ALL) {
    if (!name) return;
    // A map is spread into pairs first, because JSON would write it as `{}`; level 3 becomes
    // `[["level",3]]`.
    const text = values ? JSON.stringify([...values]) : '';
    // ADJUST is 3 on iOS and 'Adjust' on Android; a number without a name falls back to 'All'
    // there.
    const who = host.kind === 'ios' ? channel : (channels[channel] ?? channels[0]);
    call(data, 'reportEvent:params:channelType:', 'report', [name, text, who]);
  }
}
