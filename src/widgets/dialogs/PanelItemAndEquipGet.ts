/*
 * Shows gained items and equipment in two lists. Rewards from the server are gathered in `unread`,
 * and each new batch redraws both lists from the whole of it; the other setters replace a list
 * directly and leave `unread` alone. Closing empties it.
 */
import { Config } from '../../config';
import type { EquipDTO, ItemDTO, RewardDTO } from '../../proto';
import { BasePanel } from '../../ui';
import type { UI_PanelItemAndEquipGet } from '../../ui/views/Common';
import { fitWindowToList } from '../fit';
import { itemType } from '../item/inform';
import { entriesOf, entryOf, type RewardEntry } from '../item/rewards';

type Row = readonly [itemId: number, count: number];

/** Rewards with equipment among them. What comes while it is open is added to the list. */
export class PanelItemAndEquipGet extends BasePanel<UI_PanelItemAndEquipGet> {
  /** Runs at each closing. */
  onClose?: () => void;
  itemList: readonly Row[] = [];
  /** Something for the martial arts is among the items: their button may want a red dot. */
  hasKungfu = false;
  private unread: readonly RewardDTO[] = [];

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
    body.list.itemRenderer = (i, row) => row.component.setItem(this.itemList[i]);
  }

  setItemDataIdNum(rows: readonly Row[]) {
    // Must precede `numItems`, as the row renderer reads `itemList` by index. Rows with a count of
    // zero or less get no tile.
    this.itemList = rows.filter(([, count]) => count > 0);
    this.hasKungfu = this.itemList.some(([id]) => Config.getItem(id)?.type === itemType.kungfuChip);
    const { body } = this.panel;
    body.list.numItems = this.itemList.length;
    fitWindowToList(body, body.list);
  }

  /** @contract */
  setItemData(items: readonly ItemDTO[]) {
    this.setItemDataIdNum(items.map(entryOf).map(rowOf));
  }

  setEquipData(equips: readonly EquipDTO[]) {
    const { listEquip } = this.panel.body;
    listEquip.itemRenderer = (i, row) => row.component.setData(equips[i]);
    listEquip.numItems = equips.length;
  }

  setDataByRewardDTOList(rewards: readonly RewardDTO[]) {
    this.unread = [...this.unread, ...rewards];
    // Redrawn from the sum, not the new batch alone: 2 of an item, then 3 more, become one tile of
    // 5.
    this.setItemDataIdNum(entriesOf(this.unread).map(rowOf));
    this.setEquipData(this.unread.flatMap(({ equips = [] }) => equips));
  }

  protected override onHide() {
    super.onHide();
    // Cleared before the callback, so rewards that `onClose` puts into a reopened panel are not
    // lost.
    this.unread = [];
    this.onClose?.();
  }
}

const rowOf = ({ id, num }: RewardEntry): Row => [id, num];
