/*
 * Draws one turn with its two tabs, targets and packs, and leaves to its subclasses where the
 * event comes from, what is sold and which requests are sent. update() finds the kind that belongs
 * to event(), sets the title, figure and dots, and then fills just the tab that is open. For the
 * targets, roundOf() gives the rows and the score at which the round began; drawTarget() reads
 * both from fields, so they are stored before the list is filled.
 */
import { LongTools, toast } from '../../app';
import { Config, type QiYaoRewardRow } from '../../config';
import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import type { QiYaoEventDTO } from '../../proto';
import { ListRender, openPanel, PanelManager } from '../../ui';
import type { UI_ComTaskThree, UI_PanelActQIYaoNew } from '../../ui/views/Activity';
import { PanelInfo } from '../../widgets/dialogs';
import { EventScreen } from '../../widgets/event/EventScreen';
import { PackList } from '../../widgets/event/packs';
import { showRoleFigure } from '../../widgets/rank/roles';
import { canTake, cricketLock, isFree, type Kind, kinds, lastReached, roundOf, type ShopId } from './rules';

/**
 * The highest showOrd comes first. filter() makes a new array, so the sort leaves the config table
 * as it is.
 */
const treasuresOf = (wanted: number) =>
  Config.Data.ShopItems.filter(({ type }) => type === wanted)
    .sort((one, other) => other.showOrd - one.showOrd)
    .map(({ id }) => id);

/** A turn with its targets and packs. */
export abstract class TurnScreen extends EventScreen<UI_PanelActQIYaoNew> {
  /** That of the turn which is shown: another one may go on. */
  protected override eventName = '七曜轮值';
  private packs!: PackList;
  private targets: readonly QiYaoRewardRow[] = [];
  /**
   * The score with which this round began; progress in a row counts from here.
   */
  private before = 0;

  protected abstract event(): QiYaoEventDTO | undefined;
  /** The free gift, the type of the packs, and that of the treasures in `ShopItems`. */
  protected abstract sale(kind: Kind): { gift: ShopId; packs: number; treasures: number };
  protected abstract take(button: KitObject, target: number): void;
  /** Its time is over: what is on now? */
  protected abstract askAnew(): void;

  protected override onInit() {
    const { body } = this.panel;
    this.packs = new PackList(this, body.listGiftBag, { gifts: [] });
    body.listTask.itemRenderer = (i, row) => this.drawTarget(row, this.targets[i]);
    this.addStageListItemClick(body.listTask, (row, { initiator }) => {
      // Other taps on the row do nothing.
      if (initiator === row.btnGet) this.take(row.btnGet, row.data.id);
    });
    this.addStageClick(body.btnClose, () => PanelManager.disposePanelByKey(this.panelKey));
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorQiyfs));
    this.addStageClick(body.btnBaoGe, () => body.c_tab_to_giftBag());
    this.addStageClick(body.btnGet, () => {
      // The turn's position in `kinds` selects the draw panel, so the order of that table matters
      // here.
      const draws = kinds.findIndex(({ type }) => type === this.event()?.eventType);
      openPanel('PanelKungfu', (panel) => panel.showDrawPanel(draws));
    });
    this.addStageClick(body.btnGetCuZhi, () => {
      const lock = cricketLock();
      if (lock) toast(lock);
      else openPanel('PanelCuZhiMain', (home) => home.setToCuZhiGet());
    });
    this.addStageChanged(body.c_tab, () => {
      this.update();
      if (body.c_tab_is_giftBag) body.listGiftBag.scrollToTop();
    });
  }

  override update() {
    const event = this.event();
    const kind = kinds.find(({ type }) => type === event?.eventType);
    // Without an event of a known kind the screen stays as it was last drawn.
    if (!event || !kind) return;
    this.eventName = `七曜${kind.name}`;
    const { body } = this.panel;
    const { gift, packs, treasures } = this.sale(kind);
    body.c_title.page = kind.page;
    const { realmId } = Datas.role.base;
    showRoleFigure(
      body.comStand.comRole,
      { skin: Datas.allData.skin, realmId },
      kind.page === 'Nei' ? 'ningqi' : 'r_rank',
    );
    // Both dots are set before the tabs part ways, since the dot of the hidden tab has to be right
    // too.
    body.tabTask.c_hint.page = lastReached(event) ? 'yes' : 'no';
    body.tabGiftBag.c_hint.page = isFree(gift) ? 'yes' : 'no';
    if (body.c_tab_is_task) return this.drawTargets(event);
    const free = Config.Data.ConstShopId[gift];
    const lock = kind.type === 'QiYaoTypeCricket' ? cricketLock() : '';
    // When packs is 0 the free gift leads a list of treasures; otherwise the packs of that type
    // are offered beside it, with the cricket lock if there is one.
    this.packs.offer = packs
      ? { gifts: free, type: packs, lock }
      : { gifts: [free, ...treasuresOf(treasures)], alertKey: 'QiYaoBaoGeGiftPackBuy', period: 'activity' };
    this.packs.update();
  }

  private drawTargets(event: QiYaoEventDTO) {
    const { listTask, tfTImeAward } = this.panel.body;
    const { now, last, before, targets } = roundOf(event);
    Object.assign(this, { targets, before });
    tfTImeAward.setVars(now, last);
    listTask.numItems = targets.length;
    const first = targets.findIndex((target) => canTake(event, target));
    const open = targets.findIndex(({ id }) => !event.awardIds?.includes(id));
    // The list goes to the first target that can be taken, else to the first not yet taken. If the
    // first of three is taken and no other is reached, that is index 1; if all are taken, both
    // searches give -1 and it goes to 0.
    listTask.scrollTo(Math.max(0, first < 0 ? open : first));
  }

  private drawTarget(row: UI_ComTaskThree, target: QiYaoRewardRow) {
    const event = this.event() ?? {};
    const need = target.TargetCount - this.before;
    // With 100 before the round and a target of 150, need is 50. A score of 130 gives 30, while 90
    // and 170 are held to 0 and 50.
    const done = Math.min(need, Math.max(0, (event.taskScore ?? 0) - this.before));
    row.data = target;
    row.tfName.setVars(target.Name);
    row.tfProgress.setVars(done, need);
    Object.assign(row.bar, { max: need, value: done });
    ListRender.render_UI_ComFundIcon(row.listReward, target.rewards);
    // Targets already taken are sorted out first, so canTake() decides only about the rest.
    row.c_state.page = event.awardIds?.includes(target.id) ? 'geted' : canTake(event, target) ? 'yes' : 'no';
  }

  protected override end() {
    return LongTools.toNumber(this.event()?.endTime);
  }

  protected override onEnd() {
    // With no event there is no turn whose end would call for a new request.
    if (this.event()) this.askAnew();
    super.onEnd();
  }
}
