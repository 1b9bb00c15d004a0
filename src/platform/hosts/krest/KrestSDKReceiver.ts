import { EventBus, log } from '../../../engine';

/** What the plugins tell, and what the log says of it. */
const news = {
  EmitInitSuccessEvent: '初始化成功',
  EmitInitFailedEvent: '初始化失败',
  EmitLoginSuccessEvent: '登录成功',
  EmitLoginFailedEvent: '登录失败',
  EmitPayQuerySuccessEvent: '获取商品信息成功',
  EmitPayQueryFailedEvent: '获取商品信息失败',
  EmitPaySuccessEvent: '支付成功',
  EmitPayFailedEvent: '支付失败',
  EmitLogoutSuccessEvent: '登出成功',
  EmitUserInfoSuccessEvent: '获取用户信息成功',
  EmitUserInfoFailedEvent: '获取用户信息失败',
  EmitUserBindInfoSuccessEvent: '获取用户绑定信息成功',
  EmitUserBindInfoFailedEvent: '获取用户绑定信息失败',
  EmitBindSuccessEvent: '绑定成功',
  EmitBindFailedEvent: '绑定失败',
  EmitUserCenterCloseSuccessEvent: '用户中心已关闭',
};
type News = keyof typeof news;

/** Each brings what the plugin said, read from its JSON; nothing when that was none. */
export const KrestSDKEmitter = new EventBus<{ [name in News]: [said?: unknown] }>();

const hear = ([name, text]: [string, string]) => [
  name,
  (payload?: string) => {
    // Tokens, receipts and names are nobody's business: the log hears only that they came.
    log.info('KrestSDK', text);
    KrestSDKEmitter.emit(name as News, read(payload));
  },
];

/** What the plugins find as `globalThis.KrestSDK`: a method for each event, which takes URI-encoded JSON. */
export const KrestSDKReceiver = Object.fromEntries(Object.entries(news).map(hear));

function read(payload = ''): unknown {
  try {
    return JSON.parse(decodeURIComponent(payload));
  } catch {
    return undefined;
  }
}
