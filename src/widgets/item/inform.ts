import { calls } from '../../app';
import type { ItemRow } from '../../config';
import { type KitObject, root } from '../../kit';
import { openPanel } from '../../ui';
import { ComEquipPropertyTipCtrl } from '../equip/ComEquipPropertyTipCtrl';
import { equipOf } from './equipOf';
import { itemTip } from './ItemTip';

/** Types of items on which a tap does something special. */
export const itemType = {
  box: 3,
  kungfuChip: 5,
  choice: 6,
  openedBox: 7,
  equipment: 9,
  revealed: 11,
  cricket: 12,
  look: 20,
};

/** Tells what an item is: gear has a card of its own, and so have chips; boxes show what is in them. */
export function inform(anchor: KitObject, item: ItemRow, count: number) {
  if (item.type === itemType.equipment) showEquip(anchor, item);
  else informBriefly(anchor, item, count, true);
}

/** The same, but gear, crickets and looks are told about like any other thing. */
export function informBriefly(anchor: KitObject, item: ItemRow, count: number, details = false) {
  const { id, type, data } = item;
  if (type === itemType.kungfuChip) calls.kungfu?.showByChip(anchor, id);
  else if ([itemType.box, itemType.choice].includes(type) && data.length) showContents(id, count);
  else itemTip.show(anchor, item, details);
}

export const showContents = (id: number, count: number) =>
  openPanel('PanelContents', (panel) => panel.setData(id, count));

export function showEquip(anchor: KitObject, item: ItemRow, rank?: number) {
  const tip = ComEquipPropertyTipCtrl.ins;
  tip.setData(equipOf(item, rank));
  root.openPopup(tip.ui, anchor, 'below');
}

/** Opens the screen that acts on an item, where its type has one. */
export function useItem(item: ItemRow) {
  const { box, openedBox, choice, revealed } = itemType;
  if (item.type === box || item.type === openedBox) openPanel('PanelItemPerpertyUse', (panel) => panel.setData(item));
  else if (item.type === choice) openPanel('PanelItemPerpertyChoose', (panel) => panel.setData(item));
  else if (item.type === revealed) openPanel('PanelItemDrawShow', (panel) => panel.setItemId(item.id));
}
