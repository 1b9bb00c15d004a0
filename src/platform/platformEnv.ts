/*
 * Answers questions about the host by asking the engine and the App anew at each read. Nothing is
 * kept, so the answers follow a host that changes, as it does in tests. The desktop getters for
 * WeChat also decide which letters count in the routes.
 */
import { App } from '../app';
import { host, wechat } from '../engine';

/**
 * The kind is tested first, so other hosts never ask for the WeChat runtime. The name of the
 * system is compared in lower case and by a part of it, so a version behind it does not matter;
 * without a runtime the answer is false.
 */
const isWeChatOn = (system: string) =>
  host.kind === 'wechat' && !!wechat()?.getSystemInfoSync().system.toLowerCase().includes(system);

/** Where the client runs, in yes and no. */
export const platformEnv = {
  get isNativeAPP() {
    return this.isNativeAndroidAPP || this.isNativeIOSAPP;
  },
  get isNativeAndroidAPP() {
    return host.kind === 'android';
  },
  get isNativeIOSAPP() {
    return host.kind === 'ios';
  },
  get isWX() {
    return host.kind === 'wechat';
  },
  get isWXWindows() {
    return isWeChatOn('windows');
  },
  get isWXMac() {
    return isWeChatOn('mac');
  },
  /** @contract */
  get isWXIOS() {
    return isWeChatOn('ios');
  },
  get isH5() {
    return host.kind === 'browser';
  },
  get isDebug() {
    return App.isDebug;
  },
};
