/*
 * Shows the tiers of the first recharge as tabs, with the awards of the selected one below. update
 * works out which tiers are open and keeps the selection if it can; drawTier then fills the lower
 * part, and a tap on a tab runs that step alone. Purchases go through Purchase, while awards are
 * asked for one by one by id.
 */
import { CnTools } from '../../app';
import { Config, type FirstPayRow, type PaymentRow } from '../../config';
import { DatasActivity, firstRecharges, PayTools } from '../../data';
import { timer } from '../../engine';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_ComFirstNew, UI_PanelActFirstPayNew } from '../../ui/views/Activity';
import { wasBought } from '../../widgets/event/packs';
import { Purchase } from './Purchase';

type Page = UI_PanelActFirstPayNew['body']['c_tab']['page'];

/**
 * filter makes a new array, so sorting it leaves the order of the config table alone.
 */
const awardsOf = (tier: PaymentRow) =>
  Config.Data.FirstPay.filter(({ paymentId }) => paymentId === tier.id).sort((a, b) => a.awardId - b.awardId);
/**
 * State 2 is the one that drawDay shows as 'already'. A tier without any awards counts as used up
 * too, since every holds for an empty list.
 */
const isUsedUp = (tier: PaymentRow) =>
  awardsOf(tier).every(({ id }) => DatasActivity.getFirstPaySubAwardItemGetState(id) === 2);

/** By state of an award: taken, to be taken, still to come. */
const pages = ['day', 'get', 'already'] as const;

/** The first recharge: one box after the other, each with gifts for three days. */
export class PanelActFirstPayNew extends Dialog<UI_PanelActFirstPayNew> {
  private tiers: PaymentRow[] = [];
  private shown?: PaymentRow;

  protected override onInit() {
    const { listTabDangWei, listDayAward, btnBuy } = this.panel.body;
    listTabDangWei.itemRenderer = (i, tab) => {
      const tier = this.tiers[i];
      tab.title = PayTools.getPayNumStr(tier.cost);
      tab.c_buy.page = wasBought(tier) ? 'yes' : 'no';
      tab.c_hint.page = DatasActivity.getFirstPaySubAwardHasCanGet(tier.id) ? 'yes' : 'no';
    };
    listDayAward.itemRenderer = (i, row) => this.drawDay(row, awardsOf(this.shown!)[i]);
    this.addStageListItemClick(listTabDangWei, () => {
      this.shown = this.tiers[listTabDangWei.selectedIndex];
      this.drawTier();
    });
    this.addStageClick(btnBuy, () => this.shown && Purchase.instance.buyProduct(this.shown.id));
  }

  /** What was shown stays, as long as something is left in it. */
  override update() {
    const all = firstRecharges();
    // A tier opens once the one before it in the full list is bought, and goes when all its awards
    // are taken. With the first of three bought and the second not, the first two show; when the
    // first is used up, the second remains alone.
    this.tiers = all.filter((tier, i) => (!i || wasBought(all[i - 1])) && !isUsedUp(tier));
    const { listTabDangWei, c_boxes } = this.panel.body;
    if (!this.tiers.length) {
      // The panel may have left the stage during these 300 ms, so that is checked before closing.
      timer.once(300, () => this.onStage && this.close());
      return;
    }
    // findIndex gives -1 when the shown tier has gone or none was shown yet; the first tab is
    // taken then.
    const place = Math.max(
      this.tiers.findIndex(({ id }) => id === this.shown?.id),
      0,
    );
    this.shown = this.tiers[place];
    c_boxes.page = this.tiers.length > 1 ? 'more' : 'one';
    listTabDangWei.numItems = this.tiers.length;
    listTabDangWei.selectedIndex = place;
    this.drawTier();
  }

  private drawTier() {
    const { c_tab, c_buy, btnBuy, listDayAward } = this.panel.body;
    const { cost } = this.shown!;
    // The pages are named after the cost divided by 100, so 600 looks for page '6'. Without such a
    // page the controller stays where it was.
    const page = `${cost / 100}`;
    if (c_tab.hasPage(page)) c_tab.page = page as Page;
    c_buy.page = wasBought(this.shown!) ? 'yes' : 'no';
    btnBuy.title = PayTools.getPayNumStr(cost);
    listDayAward.numItems = awardsOf(this.shown!).length;
  }

  private drawDay(row: UI_ComFirstNew, { id, awardId, awards, cond }: FirstPayRow) {
    row.data = id;
    // The entry of kind 2 carries the level: [2, 30] shows a limit of 30. Without one, level is
    // undefined and the limit is hidden.
    const [, level] = cond.find(([kind]) => kind === 2) ?? [];
    ListRender.render_UI_ComFundIcon(row.list, awards);
    for (const { comItem } of row.list.rows()) comItem.component.showEquipLevel();
    row.tfName.setVars(CnTools.getNumStr(awardId));
    row.c_levelLimit.page = level ? 'yes' : 'no';
    if (level) row.tfLevelLimit.setVars(CnTools.getNumStr(level));
    // The state of the award counts only after the tier is bought; before that every row is
    // 'nonactivated'.
    row.c_state.page = wasBought(this.shown!)
      ? pages[DatasActivity.getFirstPaySubAwardItemGetState(id)]
      : 'nonactivated';
    this.addStageClick(row.btnBuy, () => ask(row.btnBuy, 'receiveFirstPayAward', id));
  }

  protected override close() {
    this.hide();
  }
}
