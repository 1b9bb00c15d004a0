import { toast } from '../../app';
import { clock, timer } from '../../engine';
import { ask, questions } from '../../net';
import type { Requests } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelLoading } from '../../ui/views/Common';

/** Timeout of a purchase, in ms. */
const patience = 15_000;

/** The loading mask over everything while the game waits for the server; whoever shows it hides it. */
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

  /**
   * For a purchase: blocks all taps until the server has answered. When it grants the order, the mask stays while the
   * host takes the money. After the timeout the player can go on: an order that has not left
   * is given up, and a late answer still counts.
   */
  static async order<Name extends 'requestPayment' | 'payToken'>(
    request: Name,
    ...args: Parameters<(typeof Requests)[Name]>
  ) {
    PanelLoading.show();
    const giveUp = timer.once(patience, () => {
      PanelLoading.hide();
      questions.withdraw(request);
      toast('掌柜一时没有回话。若已付过账，货品随后自会送到');
    });
    const answer = await ask(request, ...args);
    timer.cancel(giveUp);
    if (!answer) PanelLoading.hide();
    return answer;
  }

  setData(text: string, touchable: boolean) {
    this.txtTemp = text;
    this.panel.tfContent.plainText = text;
    this.touchable = touchable;
  }

  /**
   * Counts the seconds since `startTm`, by `clock.ticks()`, from one number to another, where the text has the
   * placeholder.
   */
  startTickTm(startTm: number, from: number, to: number, placeholder = '{a}') {
    const count = () => {
      const seconds = Math.floor((clock.ticks() - startTm) / 1000);
      const value = to > from ? Math.min(from + seconds, to) : Math.max(from - seconds, to);
      this.panel.tfContent.plainText = this.txtTemp.replace(placeholder, `${value}`);
    };
    this.tick(this.panelKey, count);
  }
}
