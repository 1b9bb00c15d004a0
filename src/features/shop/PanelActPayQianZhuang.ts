/*
 * Shows one row of BankList at a time, with a tab for each bank on offer. The update method
 * collects the banks, replaces a choice that is no longer among them, and lets drawBank fill the
 * steps, which drawStep then draws by place. The getters isBought and taken read this.bank without
 * a check, so they may be used only after update has settled on one. Calling setData merely notes
 * the choice; nothing is drawn until the next update.
 */
import { type BankListRow, type BankRewardRow, Config } from '../../config';
import { Datas, DatasActivity, PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComFund, UI_PanelActPayQianZhuang } from '../../ui/views/Activity';
import { canTakeStep, drawTrackStep } from '../../widgets/event/track';
import { Purchase } from './Purchase';

type Body = UI_PanelActPayQianZhuang['body'];

/** The bank: each deed pays on a track of its own; a part of it is for everybody. */
export class PanelActPayQianZhuang extends Dialog<UI_PanelActPayQianZhuang> {
  /** On offer now. */
  private banks: BankListRow[] = [];
  /**
   * Holds the very row of the table, not a copy: the tabs and update compare it by identity.
   */
  private bank?: BankListRow;
  /**
   * The steps of the chosen bank by rising id; drawBank fills them before anything reads them.
   */
  private steps: BankRewardRow[] = [];
  /** Another fund is shown than before. */
  private isTurned = true;

  protected override onInit() {
    const { tabList, list, btnBuy } = this.panel.body;
    tabList.itemRenderer = (i, tab) => {
      const bank = this.banks[i];
      const page = `${bank.activityId}`;
      // An activity without a page of its own leaves the controller as it is.
      if (tab.c_tab.hasPage(page)) tab.c_tab.page = page as typeof tab.c_tab.page;
      tab.c_hint.page = DatasActivity.getBankHasCanGet(bank) ? 'yes' : 'no';
      tab.c_states.page = bank === this.bank ? 'down' : 'up';
      tab.c_bottom.page = i === this.banks.length - 1 ? 'yes' : 'no';
    };
    list.itemRenderer = (i, row) => this.drawStep(row, i);
    this.addStageListItemClick(tabList, (tab) => {
      // The tabs stand in the order of banks, so the place of a tab is its index there.
      this.setData(this.banks[tabList.rows().indexOf(tab)].activityId);
      this.update();
    });
    this.addStageListItemClick(list, (row) => {
      // The request names the bank and not the step.
      if (canTakeStep(row)) ask(row, 'bankAward', this.bank!.id);
    });
    this.addStageClick(btnBuy, () => this.bank && Purchase.instance.buyProduct(this.bank.paymentId));
  }

  /** Chooses the fund of an activity; its first step with something to take comes into sight. */
  setData(activityId: number) {
    // An unknown id leaves no bank chosen, and update then takes the first on offer.
    this.bank = Config.Data.BankList.find((bank) => bank.activityId === activityId);
    this.isTurned = true;
  }

  /** A fund that is used up makes room for the next one; after the last one the bank closes. */
  override update() {
    const { body } = this.panel;
    // The tabs follow the order of ActivityList; activities without a bank fall out.
    this.banks = Config.Data.ActivityList.flatMap(
      ({ id }) => Config.Data.BankList.find((bank) => bank.activityId === id) ?? [],
    ).filter(DatasActivity.isBankOffered);
    if (!this.bank || !this.banks.includes(this.bank)) {
      if (!this.banks.length) return this.close();
      this.setData(this.banks[0].activityId);
    }
    body.tabList.numItems = this.banks.length;
    this.drawBank(this.bank!);
  }

  private drawBank({ id, activityId, paymentId, desc }: BankListRow) {
    const { c_tab, c_buyed, btnBuy, tfDesc1, tfDesc2, tfDesc3, list } = this.panel.body;
    this.steps = Config.Data.BankReward.filter(({ bankId }) => bankId === id).sort((a, b) => a.id - b.id);
    const page = `${activityId}`;
    if (c_tab.hasPage(page)) c_tab.page = page as Body['c_tab']['page'];
    c_buyed.page = this.isBought ? 'yes' : 'no';
    btnBuy.title = PayTools.priceOf(paymentId);
    tfDesc1.text = desc[0] ?? '';
    tfDesc2.text = desc[1] ?? '';
    tfDesc3.text = `${this.now}`;
    list.numItems = this.steps.length;
    // A redraw of the same fund stops here, so the list stays where the player has scrolled it.
    if (!this.isTurned) return;
    this.isTurned = false;
    const { lastBaseAwardId = 0, lastSuperAwardId = 0 } = this.taken;
    // Finds the first step with a reward not yet taken, reached or not; the paid track counts only
    // after the purchase. With ids 1 to 5, lastBaseAwardId 3 and lastSuperAwardId 1, that is step
    // 4, or step 2 for a buyer.
    const open = this.steps.findIndex(
      (step) => step.id > lastBaseAwardId || (this.isBought && step.id > lastSuperAwardId),
    );
    // With everything taken findIndex gives -1, and the list starts at the top.
    list.scrollTo(Math.max(open, 0));
  }

  private get isBought() {
    return Datas.getPaymentBuyedNum(this.bank!.paymentId) > 0;
  }

  private get now() {
    // One value serves the whole track, by the valueType of its first step; without steps the type
    // is 0.
    return DatasActivity.getBankNowValue(this.steps[0]?.valueType ?? 0);
  }

  private get taken() {
    // The record keeps the last id taken on each track, and every step up to it counts as taken.
    // No record means that nothing has been taken.
    return Datas.bankInfo.GetAwardInfo.find(({ bankId }) => bankId === this.bank!.id) ?? {};
  }

  private drawStep(row: UI_ComFund, place: number) {
    const step = this.steps[place];
    const { isBought, now, taken } = this;
    const need = needOf(step);
    row.data = step.id;
    drawTrackStep(row, {
      place,
      length: this.steps.length,
      label: step.des,
      now,
      need,
      before: place ? needOf(this.steps[place - 1]) : 0,
      free: step.baseAward,
      paid: step.superAward,
      isFreeTaken: (taken.lastBaseAwardId ?? 0) >= step.id,
      isPaidTaken: (taken.lastSuperAwardId ?? 0) >= step.id,
      hasPaid: isBought,
    });
  }
}

const needOf = ({ valueType, needValue }: BankRewardRow) => DatasActivity.getBankNeedValue(valueType, needValue);
