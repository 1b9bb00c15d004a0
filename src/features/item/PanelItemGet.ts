import { SoundPlayer, StrExt } from '../../app';
import { Config } from '../../config';
import { log, timer } from '../../engine';
import { playOnce } from '../../kit';
import type { ItemDTO, RewardDTO } from '../../proto';
import { BasePanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelItemGet } from '../../ui/views/Bag';
import type { UI_ComBagInnerItemWhite } from '../../ui/views/Common';
import { fitWindowToList } from '../../widgets/fit';
import { itemType } from '../../widgets/item/inform';
import { entriesOf, entryOf, type RewardEntry } from '../../widgets/item/rewards';

/** Shows what the server has granted: `show()`, then at once one of the `setData…`. */
export class PanelItemGet extends BasePanel<UI_PanelItemGet> {
  /** While a guide leads the player, rewards are gathered and shown together at its end. */
  private static _cache = false;
  private static _cacheData: RewardEntry[] = [];
  private static _autoCloseTm = 0;

  itemList: readonly RewardEntry[] = [];
  /** Something for the martial arts is among the items: their button may want a red dot. */
  hasKungfu = false;
  /** Runs at each closing. */
  onClose?: () => void;
  private closeIvt = 0;

  static startCache() {
    PanelItemGet.forget();
    PanelItemGet._cache = true;
  }

  static stopCache() {
    const gathered = PanelItemGet._cacheData;
    PanelItemGet.forget();
    if (gathered.length) PanelItemGet.show().setData(gathered, PanelItemGet._autoCloseTm);
  }

  /** Drops what was gathered: the next account does not see it. */
  static forget() {
    PanelItemGet._cache = false;
    PanelItemGet._cacheData = [];
  }

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
    this.addStageClick(body.list, ({ initiator }) => initiator === body.list && this.hide());
    body.list.itemRenderer = (i, row) => drawItem(row, this.itemList[i]);
  }

  protected override onShown() {
    super.onShown();
    SoundPlayer.playEffect('itemGet');
  }

  protected override onHide() {
    super.onHide();
    timer.cancel(this.closeIvt);
    this.onClose?.();
  }

  /** Without seconds the player closes it. */
  setData(entries: readonly RewardEntry[] = [], autoCloseSeconds = 0) {
    const { body } = this.panel;
    if (PanelItemGet._cache && entries.length) {
      PanelItemGet._cacheData.push(...entries);
      PanelItemGet._autoCloseTm = autoCloseSeconds;
      return this.hide();
    }
    this.itemList = entries.filter(({ num }) => num > 0);
    this.hasKungfu = this.itemList.some(({ id }) => Config.getItem(id)?.type === itemType.kungfuChip);
    body.c_hasTxt_to_no();
    body.c_hasItem.page = entries.length ? 'yes' : 'no';
    body.list.numItems = this.itemList.length;
    fitWindowToList(body, body.list, 156);
    this.autoClose(entries.length ? autoCloseSeconds : 0);
  }

  setDataByRewardDTOList(rewards: readonly RewardDTO[] = [], autoCloseSeconds = 0, merge = true) {
    if (rewards.some(({ items }) => !items?.length)) log.warn('奖励项中存在道具为空的情况 ：', rewards);
    this.setData(entriesOf(rewards, merge), autoCloseSeconds);
  }

  setDataByItemDTOList(items: readonly ItemDTO[] = [], autoCloseSeconds = 0) {
    this.setData(items.map(entryOf), autoCloseSeconds);
  }

  /** A line above the items; values are shown letter by letter. After the items. */
  setTxt(template: string, ...values: unknown[]) {
    const { body } = this.panel;
    body.c_hasTxt_to_yes();
    body.tfTxt.text = StrExt.fillMarkup(template, values);
  }

  private autoClose(seconds: number) {
    const { tfAutoCloseTm } = this.panel.body;
    let left = seconds;
    timer.cancel(this.closeIvt);
    tfAutoCloseTm.visible = left > 0;
    if (!left) return;
    tfAutoCloseTm.setVars(left);
    this.closeIvt = timer.every(1000, () => {
      tfAutoCloseTm.setVars(--left);
      if (left <= 0) this.hide();
    });
  }
}

function drawItem(row: UI_ComBagInnerItemWhite, entry: RewardEntry) {
  const { comAniChange, component } = row;
  row.data = entry;
  comAniChange.visible = false;
  component.setData(entry.id, entry.num);
  if (!entry.id_2) return;
  const effect = SpineData.instance.Fx_ui_daojuzhuanhuan;
  SpineResLoad.loadBySpineData(effect, (data) => {
    // The row may show something else by now.
    if (row.data !== entry) return;
    comAniChange.visible = true;
    comAniChange.component.setData(data);
    playOnce(comAniChange, effect.ani_start.name, () => {
      if (row.data !== entry) return;
      comAniChange.visible = false;
      component.setData(entry.id_2!, entry.num_2!);
    });
  });
}
