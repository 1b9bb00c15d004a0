import { App, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { DataItem, PayTools } from '../../data';
import { clock, log } from '../../engine';
import { PanelManager } from '../../ui';

/** One tap buys once: the next purchase begins after so many ms. */
const pause = 2000;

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

  private begunAt = Number.NEGATIVE_INFINITY;

  /** Takes a row of `payment`. */
  buyProduct(productId: number) {
    const product = Config.getpayment(productId);
    if (!product) return log.error('商品不存在', productId);
    if (clock.ticks() - this.begunAt < pause) return;
    if (PayTools.getIsPaymentLimitBuyNum(productId)) return toast(Config.Data.Lang.buyItemLimit);
    this.begunAt = clock.ticks();

    const { daiBi } = Config.Data.ConstItemId;
    const { cost, showName } = product;
    if (Config.getpayToken(productId) || !DataItem.isItemEnough(daiBi, cost))
      return PanelManager.withScreen('PanelLoading', (mask) => mask.order('requestPayment', productId, App.platform));
    const [title, content, ...answers] = Config.Data.Lang.tipUseDaiBi;
    const texts = [title, StrExt.replacePlaceholder(content, [cost, showName]), ...answers];
    PanelManager.withScreen('PanelTipJiaoZI', (question) => {
      question.showWithLangConf('tipUseDaiBi', texts, () => {
        PanelManager.withScreen('PanelLoading', (mask) => mask.order('payToken', productId));
      });
      question.instance()?.panel.body.comLevelUpNeed.component.setData(daiBi, cost);
    });
  }
}
