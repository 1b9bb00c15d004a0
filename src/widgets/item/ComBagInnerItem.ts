import type { Int64Like } from '../../app';
import { Config } from '../../config';
import { log } from '../../engine';
import type { ItemDTO } from '../../proto';
import type { UI_ComBagInnerItem, UI_ComBagInnerItemWhite } from '../../ui/views/Common';
import { showItemName } from './itemName';

/** An item with its name below, in lists of rewards and choices. */
export class ComBagInnerItem {
  /** The last one given to `setItemData`. */
  itemData?: ItemDTO | null;
  /** What the name is written on. */
  protected readonly ground: 'dark' | 'paper' = 'dark';

  constructor(readonly ui: UI_ComBagInnerItem | UI_ComBagInnerItemWhite) {}

  /** -1 shows an empty place. */
  setData(id: number, count: Int64Like) {
    const { comIcon, tfName } = this.ui;
    const item = Config.getItem(id);
    if (!item && id !== -1) log.error('未找到物品配置', id);
    comIcon.component.setData(id, count);
    showItemName(tfName, item, this.ground);
  }

  /** Without an item only the empty row is left. @contract */
  setItemData(item?: ItemDTO | null) {
    this.itemData = item;
    this.ui.comIcon.visible = !!item;
    if (item) this.setData(item.tplId ?? -1, item.count);
    else this.ui.tfName.text = '';
  }
}
