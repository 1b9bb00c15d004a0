/*
 * Draws the five tabs of the event and hands tasks, gift packs and the attempt to helpers built in
 * onInit, which must exist before the first update. onShown picks the tab, enter sets it back to
 * its start, and update refreshes the four hint marks before it draws just the open tab. The state
 * of the trial is read from rules.ts at each draw, so no copy of it is kept here.
 */
import { Config } from '../../config';
import { ask } from '../../net';
import type { UI_ComTaskTwo, UI_PanelActMoLi } from '../../ui/views/Activity';
import { EventScreen } from '../../widgets/event/EventScreen';
import { PackList } from '../../widgets/event/packs';
import { drawPaymentStep } from '../../widgets/event/payments';
import { drawOwnRank } from '../../widgets/event/ranks';
import { TaskList } from '../../widgets/event/tasks';
import { Attempt } from './Attempt';
import { dots, end, taskGroup, trialNow } from './rules';

const packs = 16;

/** The cave of trials: arts are tried on its guards, once a day each. */
export class PanelActMoLi extends EventScreen<UI_PanelActMoLi> {
  protected override readonly eventName = '灵洞考验';
  private tasks!: TaskList<UI_ComTaskTwo>;
  private packs!: PackList;
  private attempt!: Attempt;

  protected override onInit() {
    const { body } = this.panel;
    this.tasks = new TaskList(this, body.listTask, taskGroup);
    const gifts = Config.Data.ConstShopId.FreeLingDongKaoYanLBSD;
    this.packs = new PackList(this, body.listGiftBag, { gifts, type: packs });
    this.attempt = new Attempt(this, body);
    body.listLeiChong.itemRenderer = (i, row) => {
      const { id, recharge, title, rewards } = Config.Data.MoLiLeiPayAward[i];
      const { paymentNum, lastAccPayAwardId } = trialNow();
      // Taken awards are known by one number, the id of the last one, so ids must rise in the
      // order of taking: with 3 taken last, rows 1 to 3 count as taken.
      drawPaymentStep(row, { title, rewards, paid: paymentNum, need: recharge, isTaken: lastAccPayAwardId >= id });
    };
    this.addStageListItemClick(body.listLeiChong, ({ btnGet }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'moLiAccPaymentAward');
    });
    this.addStageClick(body.btnClose, () => this.hide());
    this.addStageChanged(body.c_tab, () => this.enter());
    this.addStageChanged(body.c_rankTab, () => this.update());
  }

  protected override onShown() {
    const { task, gift, payments, attempt } = dots;
    const { c_tab } = this.panel.body;
    // The first tab with something waiting wins, in this order: with payments and an attempt both
    // waiting, payments open. The ranking comes up when nothing waits.
    c_tab.page = task() ? 'task' : gift() ? 'giftBag' : payments() ? 'leiChong' : attempt() ? 'kaoYan' : 'rank';
    super.onShown();
    this.enter();
  }

  /** A tab begins at its top, the ranking with what its places are worth. */
  private enter() {
    const { c_rankTab, listTask } = this.panel.body;
    c_rankTab.page = 'award';
    this.update();
    listTask.scrollTo(0);
  }

  override update() {
    const { body } = this.panel;
    body.tabTask.c_hint.page = dots.task() ? 'yes' : 'no';
    body.tabGiftBag.c_hint.page = dots.gift() ? 'yes' : 'no';
    body.tabLeiChong.c_hint.page = dots.payments() ? 'yes' : 'no';
    body.tabKaoYan.c_hint.page = dots.attempt() ? 'yes' : 'no';
    const draw = {
      rank: () => this.drawRanks(),
      task: () => this.tasks.update(),
      giftBag: () => this.packs.update(),
      leiChong: () => this.drawPayments(),
      kaoYan: () => this.attempt.update(),
    };
    draw[body.c_tab.page]();
  }

  private drawRanks() {
    const { c_rankTab_is_rank, comRankList, comRankRewardList, comRankSelfAward } = this.panel.body;
    // The list page stops here; the player's own place is drawn on the award page alone.
    if (c_rankTab_is_rank) return comRankList.component.showMoLi();
    const { rank, score } = trialNow();
    comRankRewardList.component.showMoLi();
    drawOwnRank(comRankSelfAward, rank, score);
  }

  private drawPayments() {
    const { tfLeiChong, listLeiChong } = this.panel.body;
    const { paymentNum, lastAccPayAwardId } = trialNow();
    // Awards compare the raw number, the label shows hundreds of it: 600 gives 6.
    tfLeiChong.setVars(paymentNum / 100);
    listLeiChong.numItems = Config.Data.MoLiLeiPayAward.length;
    // The first award not yet taken; −1 when all are, and the list then stays where it is.
    const next = Config.Data.MoLiLeiPayAward.findIndex(({ id }) => id > lastAccPayAwardId);
    if (next >= 0) listLeiChong.scrollTo(next);
  }

  protected override end = end;

  protected override onSecond() {
    if (this.panel.body.c_tab_is_kaoYan) this.attempt.tick();
  }
}
