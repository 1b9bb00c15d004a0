import { calls } from '../app';
import type { PaymentRow } from '../config';
import { Datas } from '../data';
import { host, log, rest, wechat } from '../engine';
import { NewLoginRunnerData } from '../net';
import { platform } from './platform';

type Store = (product: PaymentRow, orderId: string) => unknown;

/** How each host takes money. In the browser there is no store: the order is all that the server wants. */
const stores: { [kind in typeof host.kind]?: Store } = {
  android: ({ cost }, orderId) => platform.pay({ orderId, money: cost }),
  wechat: ({ cost }, orderId) => platform.pay({ orderId, money: cost, showJumpCustomerTip }),
  async ios(product, orderId) {
    const { KRESTPayment, KRESTRoleInfo, krestsdk } = await import('./hosts/krest');
    const { id, name, level } = Datas.role.base;
    const order = { orderId, productId: product.id, testMode: NewLoginRunnerData.instance.isReleaseVersion ? 0 : 1 };
    const amount = Number((product.cost / 100).toFixed(2));
    return krestsdk.requestKrestSDKPayment(
      new KRESTPayment(product.productId, product.showName, amount, JSON.stringify(order)),
      new KRESTRoleInfo(`${id}`, name, `${level}`, `${calls.data?.areaId() ?? ''}`),
    );
  },
};

/** By then a store has appeared over the game, or never will; in ms. */
const patience = 15_000;

/**
 * Hands an order of the server to the store of this host. Whatever the store says of it, the goods come only when the
 * server has heard that it is paid. Of the stores only that of iOS is waited for, since it appears late: the others
 * stand over the game at once.
 */
export async function pay(product: PaymentRow, orderId: string) {
  const ended = open(product, orderId);
  if (host.kind === 'ios') await Promise.race([ended, rest(patience)]);
}

/** What the store answers may hold a receipt, so it is not logged. */
async function open(product: PaymentRow, orderId: string) {
  try {
    await stores[host.kind]?.(product, orderId);
    log.info('支付已拉起', orderId);
  } catch {
    log.warn('支付未能拉起，或被取消', orderId);
  }
}

/** WeChat may have to go on in a conversation with the customer service. */
function showJumpCustomerTip(goOn: (answer?: { isCancel: true }) => void) {
  const cancel = () => goOn({ isCancel: true });
  wechat()?.showModal({
    title: '提示',
    content: '进入客服会话',
    confirmText: '确定',
    cancelText: '取消',
    success: ({ confirm }) => (confirm ? goOn() : cancel()),
    fail: cancel,
  });
}
