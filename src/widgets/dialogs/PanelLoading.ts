import { clock } from '../../engine';
import { ask } from '../../net';
import { BasePanel } from '../../ui';
import type { UI_PanelLoading } from '../../ui/views/Common';

/** Lies over everything while the game waits for the server; whoever shows it takes it away. */
export class PanelLoading extends BasePanel<UI_PanelLoading> {
  override isTip = true;
  txtTemp = '';

  /** With `touchable` false, taps reach what lies below. */
  static override show(text = '', touchable = true) {
    const mask = super.show() as PanelLoading;
    mask.setData(text, touchable);
    return mask;
  }

  static override hide() {
    PanelLoading.dispose();
  }

  /** For a purchase: the mask stays while the host takes the money, unless the server wants no order. */
  static async order(productId: number, platform: string) {
    PanelLoading.show();
    const order = await ask('requestPayment', productId, platform);
    if (!order) PanelLoading.hide();
    return order;
  }

  setData(text: string, touchable: boolean) {
    this.txtTemp = text;
    this.panel.tfContent.plainText = text;
    this.touchable = touchable;
  }

  /** Counts the seconds since `startTm`, by `clock.ticks()`, from one number to another, where the text has the placeholder. */
  startTickTm(startTm: number, from: number, to: number, placeholder = '{a}') {
    const count = () => {
      const seconds = Math.floor((clock.ticks() - startTm) / 1000);
      const value = to > from ? Math.min(from + seconds, to) : Math.max(from - seconds, to);
      this.panel.tfContent.plainText = this.txtTemp.replace(placeholder, `${value}`);
    };
    this.tick(this.panelKey, count);
  }
}
