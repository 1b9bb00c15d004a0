import { App, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { DataItem, PayTools } from '../../data';
import { clock, log } from '../../engine';
import type { Requests } from '../../proto';
import { PanelManager } from '../../ui';

/** One tap buys once: the same goods can be ordered again so many ms later. */
const pause = 2000;
/** So long after a popup has closed, in ms, a tap may still be meant for it. */
const afterPopup = 300;

/**
 * The way to every purchase: with vouchers if the player has enough of them, else with money. It books nothing: goods
 * come with the server's delivery, `NotifyPayment`.
 */
export class Purchase {
  private static _instance?: Purchase;
  static get instance() {
    Purchase._instance ??= new Purchase();
    return Purchase._instance;
  }

  /** By product. */
  private readonly orderedAt = new Map<number, number>();
  private popupClosedAt = Number.NEGATIVE_INFINITY;

  /** What shows goods has closed; a price may lie right below. */
  popupClosed() {
    this.popupClosedAt = clock.ticks();
  }

  /** Takes a row of `payment`. */
  buyProduct(productId: number) {
    const product = Config.getpayment(productId);
    if (!product) return log.error('商品不存在', productId);
    const now = clock.ticks();
    const ordered = this.orderedAt.get(productId) ?? Number.NEGATIVE_INFINITY;
    if (now - ordered < pause || now - this.popupClosedAt < afterPopup) return;
    if (PayTools.getIsPaymentLimitBuyNum(productId)) return toast(Config.Data.Lang.buyItemLimit);

    const { daiBi } = Config.Data.ConstItemId;
    const { cost, showName } = product;
    if (Config.getpayToken(productId) || !DataItem.isItemEnough(daiBi, cost))
      return this.order('requestPayment', productId, App.platform);
    const [title, content, ...answers] = Config.Data.Lang.tipUseDaiBi;
    const texts = [title, StrExt.replacePlaceholder(content, [cost, showName]), ...answers];
    PanelManager.withScreen('PanelTipJiaoZI', (question) => {
      question.showWithLangConf('tipUseDaiBi', texts, () => this.order('payToken', productId));
      question.instance()?.panel.body.comLevelUpNeed.component.setData(daiBi, cost);
    });
  }

  private order<Name extends 'requestPayment' | 'payToken'>(
    request: Name,
    ...args: Parameters<(typeof Requests)[Name]>
  ) {
    this.orderedAt.set(args[0]!, clock.ticks());
    PanelManager.withScreen('PanelLoading', (mask) => mask.order(request, ...args));
  }
}
