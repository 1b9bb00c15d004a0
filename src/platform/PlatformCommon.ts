import { App } from '../app';
import { Datas } from '../data';
import { host, wechat } from '../engine';

/** What must not be offered on this host. */
export class PlatformCommon {
  /** WeChat decides once, when it is first asked: "1" hides. */
  private static _needShowPayEntry = '';

  static get needHidePayEntry() {
    if (host.kind === 'ios') return true;
    if (host.kind !== 'wechat') return false;
    PlatformCommon._needShowPayEntry ||= mustHideInWeChat() ? '1' : '0';
    return PlatformCommon._needShowPayEntry === '1';
  }

  static get needHideAdEntry() {
    return host.kind === 'ios';
  }
}

/** The server names the versions that sell nothing on Apple's devices. */
function mustHideInWeChat() {
  const { platform, model } = wechat()!.getSystemInfoSync();
  const isApple = ['ios', 'mac'].includes(platform) || (platform === 'devtools' && model.includes('iPhone'));
  return isApple && !!Datas.allData.hidePayEntryInfo?.includes(App.getClientVersion());
}
