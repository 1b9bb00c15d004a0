import type { ItemDTO, RewardDTO } from '../../proto';
import { BasePanel, ListRender, PanelEvents, type PanelKey, PanelManager, PanelNames } from '../../ui';
import type { UI_PanelItemGetAutoClose } from '../../ui/views/Bag';
import { fitWindowToList } from '../../widgets/fit';
import { entriesOf } from '../../widgets/item/rewards';

const battles: readonly PanelKey[] = [PanelNames.PanelFightMain, PanelNames.PanelFightCuZhi];

/** Rewards that come by the way: shown for a moment, and never over a battle. */
export class PanelItemGetAutoClose extends BasePanel<UI_PanelItemGetAutoClose> {
  /** What waits to be shown, in the order in which it came. */
  static readonly needShowItemList = new Map<number, number>();
  readonly autoCloseSec = 3;
  passTime = 0;
  /** What can be read now: each item with its number. */
  private shown = new Map<number, number>();

  static add(rewards: readonly RewardDTO[] = [], items: ItemDTO[] = []) {
    const { needShowItemList: waiting } = PanelItemGetAutoClose;
    for (const { id, num } of entriesOf([...rewards, { items }])) add(waiting, id, num);
    showWaiting();
  }

  static override dispose() {
    PanelItemGetAutoClose.needShowItemList.clear();
    for (const key of battles) PanelEvents.offPanelClose(key, showWaiting);
    PanelManager.disposePanelByKey(PanelNames.PanelItemGetAutoClose);
  }

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
    this.tick('close', () => this.count(1), 1000, false);
  }

  protected override onHide() {
    super.onHide();
    this.shown.clear();
  }

  /** What has come since joins what is on screen, and that can be read for its time again. */
  showGathered() {
    const { body } = this.panel;
    const { needShowItemList: waiting } = PanelItemGetAutoClose;
    this.passTime = 0;
    this.count(0);
    for (const [id, num] of waiting) add(this.shown, id, num);
    ListRender.render_UI_ComBagInnerItem(body.list, [...this.shown]);
    fitWindowToList(body, body.list);
    waiting.clear();
  }

  private count(seconds: number) {
    this.passTime += seconds;
    const left = this.autoCloseSec - this.passTime;
    this.panel.body.tfAutoCloseTm.setVars(left);
    if (left <= 0) this.hide();
  }
}

const add = (counts: Map<number, number>, id: number, num: number) => counts.set(id, (counts.get(id) ?? 0) + num);

function showWaiting() {
  if (!PanelItemGetAutoClose.needShowItemList.size) return;
  const inBattle = battles.some((key) => PanelManager.getPanel(key)?.onStage);
  for (const key of battles) {
    PanelEvents.offPanelClose(key, showWaiting);
    if (inBattle) PanelEvents.onPanelClose(key, showWaiting, undefined, true);
  }
  if (!inBattle) PanelItemGetAutoClose.show().showGathered();
}
