/*
 * Shows the oracle with its tabs for questions, tasks and gift packs, and redraws the open tab
 * from Datas.allData.divine. A question checks the coins, locks clicks and sends the request; the
 * message handler then calls answer, which plays the cracking. When that ends, clicks are freed,
 * the numbers are brought up to date and the gains are opened. While it runs, isCracking holds
 * back the list of chances, though the rest of the tab may be redrawn.
 */
import { DateTimeTools, LongTools } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas, GameSeting, ServerTime } from '../../data';
import { playOnce, root } from '../../kit';
import { ask } from '../../net';
import type { RewardDTO } from '../../proto';
import { Dialog, openPanel, PanelManager, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComFundIconLimit, UI_ComTask, UI_PanelActZhanBu } from '../../ui/views/Activity';
import type { UI_ComItemJInDo } from '../../ui/views/Common';
import { ComTipsCtrl, PanelInfo } from '../../widgets/dialogs';
import { PackList } from '../../widgets/event/packs';
import { TaskList } from '../../widgets/event/tasks';
import { awardsNow, dots, lastAward, taskGroup, typeNow } from './rules';

const packs = 23;
/**
 * Maps the server's event types to the pages of c_state. A type without an entry leaves the page
 * as it is.
 */
const pages = {
  DivineTypeSword: 'zhanBuJian',
  DivineTypeJueJi: 'zhanBuJue',
  DivineTypeNeiGong: 'zhanBuNei',
  DivineTypeShenFa: 'zhanBuShen',
} as const;

/** The oracle: a coin for each question, and the cracks in the shell are the answer. */
export class PanelActZhanBu extends Dialog<UI_PanelActZhanBu> {
  private tasks!: TaskList<UI_ComTask>;
  private packs!: PackList;
  /** The shell cracks: what is left of the chances would tell what it gives. */
  private isCracking = false;

  protected override onInit() {
    const { body } = this.panel;
    const { FreeZhanBu, ZhanBuYuanBao } = Config.Data.ConstShopId;
    this.tasks = new TaskList(this, body.listTask, taskGroup);
    const gifts = [FreeZhanBu, ZhanBuYuanBao];
    this.packs = new PackList(this, body.listGiftBag, { gifts, type: packs, alertKey: 'ZhanBuGiftPackBuy' });
    body.listScoreReward.itemRenderer = (i, row) => this.drawAward(row, i);
    body.listItemsPool.itemRenderer = (i, cell) => this.drawChance(cell, i);
    // Only a row that is reached and not yet taken sends the request; taps on the others end here.
    this.addStageListItemClick(body.listScoreReward, (row) => row.c_state_is_yes && ask(row, 'divineAward', 0));
    this.addStageChanged(body.c_tab, () => this.update());
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorZhanb));
    this.addStageClick(body.btnRateInfo, () =>
      openPanel('PanelZhanBuProBablilty', (panel) => panel.showZhanBu(typeNow())),
    );
    this.addStageClick(body.btnBuy1, () => this.question(body.btnBuy1, 1));
    this.addStageClick(body.btnBuy2, () => this.question(body.btnBuy2, 10));
    this.addStageChanged(body.checkNoAni, () => {
      GameSeting.zhanBuAniSkip = body.checkNoAni.selected;
      GameSeting.save();
    });
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_zhangua, (data) => {
      // Loading may end after the panel has been disposed, when there is no comAni left to fill.
      if (body.isDisposed) return;
      body.comAni.component.setData(data);
      body.comAni.component.play('idle', true);
    });
  }

  protected override onShown() {
    const isForCoins = dots.coin() || dots.count();
    // The first tab with something to do wins: with no coins or awards but both a task and a gift
    // waiting, the tasks open. With nothing waiting it is the oracle.
    const page = isForCoins ? 'zhanBu' : dots.task() ? 'task' : dots.gift() ? 'giftBag' : 'zhanBu';
    this.panel.body.c_tab.page = page;
    super.onShown();
    this.panel.body.listTask.scrollTo(0);
    this.tick('day', () => this.countDown(), 1000, true);
  }

  /** Its odds go with it. */
  protected override onHide() {
    super.onHide();
    PanelManager.disposePanelByKey('PanelZhanBuProBablilty');
  }

  override update() {
    const { body } = this.panel;
    const { eventType = 'DivineTypeNone', startTime, endTime } = Datas.allData.divine ?? {};
    if (eventType in pages) body.c_state.page = pages[eventType as keyof typeof pages];
    // One second is taken off the end, so an event that ends at midnight shows 23:59:59 of its
    // last day and not the day after.
    body.tfTimeLess.setVars(
      DateTimeTools.getSecFormatMMDDHHmmss(LongTools.toNumber(startTime)),
      DateTimeTools.getSecFormatMMDDHHmmss(LongTools.toNumber(endTime) - 1),
    );
    body.tabFuYuan.c_hint.page = dots.coin() || dots.count() ? 'yes' : 'no';
    body.tabTask.c_hint.page = dots.task() ? 'yes' : 'no';
    body.tabGiftBag.c_hint.page = dots.gift() ? 'yes' : 'no';
    if (body.c_tab_is_zhanBu) this.drawOracle();
    else if (body.c_tab_is_task) this.tasks.update();
    else {
      this.packs.update();
      body.listGiftBag.scrollTo(0);
    }
  }

  private drawOracle() {
    const { body } = this.panel;
    const awards = awardsNow();
    const most = awards.at(-1)?.count ?? 0;
    // Capped at the last award: with a highest count of 100 and 130 questions asked, text and bar
    // both show 100. Without awards both are 0.
    const asked = Math.min(Datas.allData.divine?.drawCount ?? 0, most);
    const { ZhanBuTQ: coin } = Config.Data.ConstItemId;
    body.checkNoAni.selected = GameSeting.zhanBuAniSkip;
    body.tfNumber.setVars(asked);
    Object.assign(body.barScore, { max: most, value: asked });
    body.listScoreReward.numItems = awards.length;
    if (!this.isCracking) body.listItemsPool.numItems = this.chances.length;
    body.comGetNeed1.component.setData(coin, 1);
    body.comGetNeed2.component.setData(coin, 10);
  }

  private get chances() {
    return Config.Data.DivinePool.filter(({ type }) => type === typeNow());
  }

  private drawAward(row: UI_ComItemJInDo, place: number) {
    const { id, count, rewards } = awardsNow()[place];
    // One number tells what is taken: each award whose id is not above it. This relies on ids that
    // rise along the list.
    const isTaken = id <= lastAward();
    row.component.setData(rewards[0], count);
    row.c_state.page = isTaken ? 'geted' : count <= (Datas.allData.divine?.drawCount ?? 0) ? 'yes' : 'no';
    // While the award can be fetched, the tip is off, so that a tap on the item isn't spent on
    // showing it.
    row.component.clickTipAble = !row.c_state_is_yes;
  }

  private drawChance(cell: UI_ComFundIconLimit, place: number) {
    const { id, items, drawLimit } = this.chances[place];
    const { drawLimit: drawn = [], drawProgress = 0 } = Datas.allData.divine ?? {};
    // A chance with limit 5 that was drawn twice has 3 left. One that has no entry in drawn counts
    // as not drawn yet.
    const left = drawLimit - (drawn.find(({ key }) => key === id)?.val ?? 0);
    // A limit of 0 means no limit, so such a chance is never gone and shows no remainder.
    const isGone = drawLimit > 0 && left <= 0;
    cell.comItem.component.setItem(items[0]);
    cell.c_residue.page = drawLimit > 0 ? 'yes' : 'no';
    cell.tfResidue.setVars(left);
    cell.c_award.page = isGone ? 'yes' : 'no';
    // Only the first chance of the pool can carry this mark, and only while it is limited and
    // still to be had.
    cell.c_minimum.page = !place && drawLimit > 0 && !isGone ? 'yes' : 'no';
    Object.assign(cell.bar, { max: Config.getDivineBasePool(typeNow())?.outNum ?? 0, value: drawProgress });
  }

  private async question(button: UI_PanelActZhanBu['body']['btnBuy1'], times: number) {
    const { ZhanBuTQ: coin } = Config.Data.ConstItemId;
    // Too few coins end the matter before the lock and the request, with a hint about the coin
    // that is missing.
    if (DataItem.getItemCountNum(coin) < times) return ComTipsCtrl.showItemLess(coin);
    // The answer of the oracle frees the screen.
    root.lockClick(5);
    const answer = await ask(button, 'divineDraw', times);
    // After a refusal, or with the panel off the stage, the lock is lifted here; otherwise the end
    // of the cracking in answer does it.
    if (!answer || !this.onStage) root.unlockClick();
  }

  /** The shell cracks, then what it gives is shown, each thing for itself. */
  answer(rewards: RewardDTO[]) {
    const { comAni } = this.panel.body;
    root.lockClick(5);
    // Set before the animation starts, because the handler refreshes the panel right after this
    // call.
    this.isCracking = true;
    playOnce(comAni, GameSeting.zhanBuAniSkip ? 'quick' : 'start', () => {
      root.unlockClick();
      // Must be cleared before update, or drawOracle would skip the list of chances once more and
      // leave old remainders standing.
      this.isCracking = false;
      if (this.onStage) this.update();
      // The cracking can outlast the panel, so the shell returns to its idle motion only if it
      // still exists and is loaded.
      if (!comAni.isDisposed && comAni.component.loaded) comAni.component.play('idle', true);
      if (PanelManager.getPanel('PanelMain'))
        openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards, 0, false));
    });
  }

  private countDown() {
    this.panel.body.tfTime.text = DateTimeTools.getSecFormatHHmmss(ServerTime.getDayRemainTime());
  }

  /** It opens again where the player left it. */
  protected override close() {
    this.hide();
  }
}
