/*
 * Draws three pages: the track, the tasks and the packs. update marks all tabs but fills only the
 * page that is open, reading scores and taken ids from Datas each time. Taps send requests and
 * change nothing here themselves; the server's answer updates Datas and refreshes the panel. A
 * tick each second keeps the remaining time current, and `seen` decides whether drawing the track
 * also scrolls it.
 */
import { calls, DateTimeTools, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, DatasActivity, DatasTask, PayTools, ServerTime } from '../../data';
import { ask } from '../../net';
import { trackBusiness } from '../../platform';
import type { TaskDTO } from '../../proto';
import { Dialog, ListRender } from '../../ui';
import type { UI_ComTask, UI_PanelActFuYuan } from '../../ui/views/Activity';
import { claimTasks, drawTask } from '../../widgets/event/tasks';
import { canTakeStep, drawTrackStep } from '../../widgets/event/track';
import { fortuneDots, groups, hasPass, nextPurchaseGift } from './rules';

/** Stands above the others. */
const greatDeed = 2050130;
const week = 7 * 86400;

/** Luck comes to who does good: a track with two banks, good deeds, and packs. It begins anew every week. */
export class PanelActFuYuan extends Dialog<UI_PanelActFuYuan> {
  /**
   * The rows of listTask, without the great deed. The renderer reads them by index, so they must
   * be set before numItems.
   */
  private tasks: TaskDTO[] = [];
  /** The score at which the player has been shown his place on the track; without one the next drawing goes there. */
  private seen?: number;

  protected override onInit() {
    const { body } = this.panel;
    const { FuYuan, FuYuanFeiFanLB, FuYuanJiZhiLB } = Config.Data.ConstPaymentId;
    const gift = Config.Data.ConstShopId.FreeFuYuan_XianYLBJM;
    body.listFuYuan.itemRenderer = (i, row) => {
      const steps = Config.Data.FuYuanReward;
      const { id, score, baseAwards, superAwards } = steps[i];
      // One last id per bank tells what is taken: every step up to it counts as taken, so ids must
      // rise along the track.
      const { fuYuanScore, lastFuYuanAwardId, lastFuYuanSupAwardId } = Datas.numRecord;
      // `before` is the score of the step below, or 0 for the first: with steps at 100 and 200,
      // the second gets before 100 and need 200.
      drawTrackStep(row, {
        place: i,
        length: steps.length,
        label: `${score}`,
        now: fuYuanScore,
        need: score,
        before: steps[i - 1]?.score ?? 0,
        free: baseAwards,
        paid: superAwards,
        isFreeTaken: lastFuYuanAwardId >= id,
        isPaidTaken: lastFuYuanSupAwardId >= id,
        hasPaid: hasPass(),
      });
    };
    // The request names no step. The answer brings the new last ids for both banks.
    this.addStageListItemClick(body.listFuYuan, (row) => canTakeStep(row) && ask(row, 'getFuYuanAward'));
    body.listTask.itemRenderer = (i, row) => drawTask(row, this.tasks[i]);
    this.addStageListItemClick(body.listTask, (row, { initiator }) => this.choose(row, initiator));
    const { itemDown } = body;
    // itemDown stands outside the list, so the list's click handler does not reach it; its two
    // buttons lead to the same choose.
    for (const button of [itemDown.btnGet, itemDown.btnGoing])
      this.addStageClick(button, () => this.choose(itemDown, button));
    this.addStageChanged(body.c_tab, () => {
      // Forgetting the score makes the track scroll to the player's place again when he comes back
      // to it.
      this.seen = undefined;
      this.update();
    });
    this.addStageClick(body.listProgressAward, () => {
      if (fortuneDots.purchases()) ask(body.listProgressAward, 'getFuYuanPaymentAward');
    });
    this.addStageClick(body.btnBuyGiftFree, () => ask(body.btnBuyGiftFree, 'shopBuy', gift, 1));
    this.addStageClick(body.btnBuyFuYuan, () => calls.shop?.buyProduct(FuYuan));
    this.addStageClick(body.btnBuyGiftBag1, () => calls.shop?.buyProduct(FuYuanFeiFanLB));
    this.addStageClick(body.btnBuyGiftBag2, () => calls.shop?.buyProduct(FuYuanJiZhiLB));
  }

  protected override onShown() {
    this.seen = undefined;
    // Opens on the tasks when one can be claimed, otherwise on the track.
    this.panel.body.c_tab.page = fortuneDots.task() ? 'task' : 'fuyuan';
    super.onShown();
    this.tick('time', () => this.countDown(), 1000, true);
    trackBusiness('ViewContentActivity');
  }

  private choose({ data, btnGet }: UI_ComTask, button: unknown) {
    // A claim goes out for the whole task group, whichever row was tapped. Any other place on the
    // row leads the player to that task, provided the row holds one.
    if (button === btnGet) claimTasks(btnGet, groups.fortune);
    else if (data) calls.guide?.on('fuYuanTaskGo', data.taskId);
  }

  override update() {
    const { body } = this.panel;
    body.tabGiftBag.c_hint.page = fortuneDots.gift() || fortuneDots.purchases() ? 'yes' : 'no';
    body.tabTask.c_hint.page = fortuneDots.task() ? 'yes' : 'no';
    body.tabFuYuan.c_hint.page = fortuneDots.score() ? 'yes' : 'no';
    body.c_fuyuanBuyed.page = hasPass() ? 'yes' : 'no';
    body.tfScore.setVars(Datas.numRecord.fuYuanScore);
    if (body.c_tab_is_fuyuan) this.drawTrack();
    else if (body.c_tab_is_task) this.drawTasks();
    else this.drawPacks();
    this.countDown();
  }

  private drawTrack() {
    const { listFuYuan, btnBuyFuYuan } = this.panel.body;
    const { fuYuanScore, lastFuYuanAwardId, lastFuYuanSupAwardId } = Datas.numRecord;
    btnBuyFuYuan.title = PayTools.priceOf(Config.Data.ConstPaymentId.FuYuan);
    listFuYuan.numItems = Config.Data.FuYuanReward.length;
    // The first step that is reached and still has something to take. With steps 1 to 3 reached,
    // free gifts taken up to 2 and paid ones up to 0, that is step 1 with the pass and step 3
    // without it. It is -1 when nothing waits.
    const next = Config.Data.FuYuanReward.findIndex(
      ({ id, score }) => score <= fuYuanScore && (id > lastFuYuanAwardId || (hasPass() && id > lastFuYuanSupAwardId)),
    );
    // Scrolls only if the score differs from the last drawing, so a redraw after taking a gift
    // does not move the list under the player's finger.
    if (next >= 0 && this.seen !== fuYuanScore) listFuYuan.scrollTo(next);
    this.seen = fuYuanScore;
  }

  private drawTasks() {
    const { listTask, itemDown } = this.panel.body;
    const all = DatasTask.tasksOf(groups.fortune);
    const great = all.find(({ taskId }) => taskId === greatDeed);
    // The great deed has its own row below and is left out here, as are tasks that the config does
    // not know.
    this.tasks = DatasTask.sortTaskList(all.filter((task) => task !== great && Config.getTask(task.taskId!)));
    listTask.numItems = this.tasks.length;
    // Without the great deed among the tasks its row is hidden, not left with old content.
    itemDown.visible = !!great;
    if (great) this.setLastTask(great);
  }

  setLastTask(task: TaskDTO) {
    drawTask(this.panel.body.itemDown, task);
  }

  private drawPacks() {
    const { body } = this.panel;
    const { FuYuanFeiFanLB, FuYuanJiZhiLB } = Config.Data.ConstPaymentId;
    body.c_feifanBuyed.page = PayTools.getIsPaymentLimitBuyNum(FuYuanFeiFanLB) ? 'yes' : 'no';
    body.c_jizhiBuyed.page = PayTools.getIsPaymentLimitBuyNum(FuYuanJiZhiLB) ? 'yes' : 'no';
    // The gift's dot also tells whether it was taken: no dot means bought.
    body.c_freeBuyed.page = fortuneDots.gift() ? 'no' : 'yes';
    body.btnBuyGiftFree.c_hint.page = fortuneDots.gift() ? 'yes' : 'no';
    ListRender.render_UI_ComItemIcon(
      body.listFree,
      Config.getShopItems(Config.Data.ConstShopId.FreeFuYuan_XianYLBJM)?.items ?? [],
    );
    ListRender.render_UI_ComItemIcon(body.listGiftBag1, Config.getpayment(FuYuanFeiFanLB)?.awards ?? []);
    ListRender.render_UI_ComItemIcon(body.listGiftBag2, Config.getpayment(FuYuanJiZhiLB)?.awards ?? []);
    body.btnBuyGiftBag1.title = PayTools.priceOf(FuYuanFeiFanLB);
    body.btnBuyGiftBag2.title = PayTools.priceOf(FuYuanJiZhiLB);

    const { score, baseAwards } = nextPurchaseGift();
    const { fuYuanPayCount } = Datas.numRecord;
    const canTake = fortuneDots.purchases();
    Object.assign(body.bar, { max: score, value: fuYuanPayCount });
    // With a goal of 10, 7 purchases leave 3 to go; 12 leave 0 rather than -2.
    body.tfNeedBuyCount.setVars(Math.max(0, score - fuYuanPayCount));
    body.c_proAward.page = canTake ? 'yes' : 'no';
    ListRender.render_UI_ComItemIcon(body.listProgressAward, baseAwards);
    // A tap on a gift that can be taken takes it.
    for (const cell of body.listProgressAward.rows()) {
      // A touchable cell handles the tap itself. While the gift can be taken the cells let it
      // through to the list, whose click handler sends the request.
      cell.touchable = !canTake;
      cell.component.showRed(canTake);
    }
  }

  private countDown() {
    // Runs every second and also from update, so a change of tab does not leave the label of the
    // page before. The track and the tasks share tfLessTm with different ends; the packs count
    // down to the end of the day.
    const { c_tab_is_fuyuan, c_tab_is_task, tfLessTm, tfFeifanJizhiTm } = this.panel.body;
    if (c_tab_is_fuyuan) {
      const passed = ServerTime.getServerTime() - LongTools.toNumber(Datas.timeRecord.fuYuanStartTime);
      // Eight days after the start, passed % week is one day, so six days are shown. At the full
      // week it jumps back to seven days.
      tfLessTm.setVars(DateTimeTools.getSecFormatHHmmssByDayHour(week - (passed % week)));
    } else if (c_tab_is_task) {
      const left = DatasActivity.getActResetLessTm(Config.Data.ConstActivityId.FuYuanRenWu);
      tfLessTm.setVars(DateTimeTools.getSecFormatHHmmss(left));
    } else tfFeifanJizhiTm.setVars(ServerTime.getDayRemainTimeHHmmss());
  }
}
