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

/**
 * Shows what the server has granted: `show()`, then at once one of the `setData…`. What comes while it is open joins what
 * the player has not taken yet.
 */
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
  private isUnread = false;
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
    this.isUnread = false;
    timer.cancel(this.closeIvt);
    this.onClose?.();
  }

  /** Without seconds the player closes it. `merge` off: each is a tile of its own. */
  setData(entries: readonly RewardEntry[] = [], autoCloseSeconds = 0, merge = true) {
    const { body } = this.panel;
    const { isUnread } = this;
    if (PanelItemGet._cache && entries.length) {
      PanelItemGet._cacheData.push(...entries);
      PanelItemGet._autoCloseTm = autoCloseSeconds;
      if (!isUnread) this.hide();
      return;
    }
    const arrived = entries.filter(({ num }) => num > 0);
    this.itemList = isUnread ? join(this.itemList, arrived, merge) : arrived;
    this.hasKungfu = this.itemList.some(({ id }) => Config.getItem(id)?.type === itemType.kungfuChip);
    if (!isUnread) body.c_hasTxt_to_no();
    body.c_hasItem.page = entries.length || this.itemList.length ? 'yes' : 'no';
    body.list.numItems = this.itemList.length;
    fitWindowToList(body, body.list, 156);
    // What waits for the player goes on waiting.
    if (!isUnread || this.closeIvt) this.autoClose(entries.length ? autoCloseSeconds : 0);
    this.isUnread = true;
  }

  setDataByRewardDTOList(rewards: readonly RewardDTO[] = [], autoCloseSeconds = 0, merge = true) {
    if (rewards.some(({ items }) => !items?.length)) log.warn('奖励项中存在道具为空的情况 ：', rewards);
    this.setData(entriesOf(rewards, merge), autoCloseSeconds, merge);
  }

  setDataByItemDTOList(items: readonly ItemDTO[] = [], autoCloseSeconds = 0) {
    this.setData(items.map(entryOf), autoCloseSeconds);
  }

  /** A line above the items; values are shown letter by letter. After the items. */
  setTxt(template: string, ...values: unknown[]) {
    const { body } = this.panel;
    const text = StrExt.fillMarkup(template, values);
    body.tfTxt.text = body.c_hasTxt_is_yes ? `${body.tfTxt.text}　${text}` : text;
    body.c_hasTxt_to_yes();
  }

  private autoClose(seconds: number) {
    const { tfAutoCloseTm } = this.panel.body;
    let left = seconds;
    timer.cancel(this.closeIvt);
    this.closeIvt = 0;
    tfAutoCloseTm.visible = left > 0;
    if (!left) return;
    tfAutoCloseTm.setVars(left);
    this.closeIvt = timer.every(1000, () => {
      tfAutoCloseTm.setVars(--left);
      if (left <= 0) this.hide();
    });
  }
}

/** Adds to the tiles of the same items; what turns into something else has its own. */
function join(shown: readonly RewardEntry[], arrived: readonly RewardEntry[], merge: boolean) {
  const all = [...shown];
  for (const entry of arrived) {
    const place = merge ? shown.findIndex(({ id, id_2 }) => id === entry.id && !id_2 && !entry.id_2) : -1;
    if (place < 0) all.push(entry);
    else all[place] = { ...all[place], num: all[place].num + entry.num };
  }
  return all;
}

function drawItem(row: UI_ComBagInnerItemWhite, entry: RewardEntry) {
  const { comAniChange, component } = row;
  // It may have turned into something else already.
  if (row.data === entry) return;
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
