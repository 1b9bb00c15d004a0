/*
 * Confirms a reset against the price the player last saw. The price follows the main panel's
 * current level, so it is worked out anew on each access, while a remembered count reveals any
 * change. The request itself is left to onSure, which the opener sets.
 */
import { sayChanged, toast } from '../../../app';
import { Config } from '../../../config';
import { DataItem, Datas } from '../../../data';
import { Dialog } from '../../../ui';
import type { UI_PanelMiyaoChongZhi } from '../../../ui/views/Miyao';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { showItem } from '../../../widgets/item/picture';
import { PanelKungfuMiyaoMain } from './PanelKungfuMiyaoMain';

/** Asks whether a secret manual shall be begun anew, which returns what was spent on it and has its price. */
export class PanelMiyaoChongZhi extends Dialog<UI_PanelMiyaoChongZhi> {
  onSure?: () => void;
  /** The price as the player has read it. */
  private read = 0;

  protected override onInit() {
    super.onInit();
    const { btnYes, btnNo } = this.panel.body;
    this.addStageClick(btnNo, () => this.close());
    this.addStageClick(btnYes, () => this.confirm());
    this.goWithScreen();
  }

  protected override onShown() {
    super.onShown();
    [, this.read] = this.price;
  }

  private get timesLeft() {
    const { kungfuConfidentialResetDailyFrequency: limit } = Config.Data.ConstServer;
    // A missing counter means no resets so far, and a count above the limit still gives 0.
    return Math.max(0, limit - (Datas.numRecord.resetNum ?? 0));
  }

  private get price(): [item: number, count: number] {
    const [item, perLevel] = Config.Data.ConstServer.kungfuConfidentialReset;
    // The price grows with the level: at 20 per level, level 3 costs 60.
    return [item, perLevel * (PanelKungfuMiyaoMain.instance()?.level ?? 0)];
  }

  override update() {
    const { miyaoConf, level = 0 } = PanelKungfuMiyaoMain.instance() ?? {};
    const { ld, tfIcon, tfTpis, comNeed } = this.panel.body;
    // Steps up to the current level count as spent: with counts 5, 10 and 20, level 2 gives 15.
    // The sum is shown under the first step's item, which presumes that the steps share one item
    // and that a manual has at least one.
    const spent = miyaoConf?.upGrade.filter(([at]) => at <= level) ?? [];
    showItem(ld, Config.getItem(miyaoConf?.upGrade[0][1] ?? 0));
    tfIcon.text = `${spent.reduce((sum, [, , count]) => sum + count, 0)}`;
    tfTpis.setVars(this.timesLeft);
    comNeed.component.setData(...this.price);
  }

  private confirm() {
    const [item, count] = this.price;
    // If the level rose from 2 to 3 at 20 each, the count read is 40 and the price now 60. This
    // press only shows the new price; the next one can go through.
    if (count !== this.read) {
      this.read = count;
      this.update();
      return sayChanged();
    }
    if (!this.timesLeft) return toast('今日重置次数已用完');
    if (!DataItem.isItemEnough(item, count)) return ComTipsCtrl.showItemLess(item);
    this.onSure?.();
    this.close();
  }
}
