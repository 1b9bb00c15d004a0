/*
 * Fills a line made of an item's picture, its name and a count. A server record goes through
 * setItemData, which hides the line when there is no record and otherwise hands id and count to
 * the two setters.
 */
import { type Int64Like, LongTools } from '../../app';
import { Config } from '../../config';
import type { ItemDTO } from '../../proto';
import type { UI_ComItemIconNameNum } from '../../ui/views/Common';
import { showItemName } from './itemName';
import { showItem } from './picture';

/** An item in a line: picture, name, count. */
export class ComItemIconNameNum {
  constructor(readonly ui: UI_ComItemIconNameNum) {}

  setData(id: number) {
    const item = Config.getItem(id);
    // An unknown id leaves the picture and name as they were.
    if (!item) return;
    showItem(this.ui.ldIcon, item);
    showItemName(this.ui.tfName, item);
  }

  setNum(count: Int64Like) {
    this.ui.tfNum.text = LongTools.toString(count);
  }

  /** Without an item nothing is shown. @contract */
  setItemData(item?: ItemDTO | null) {
    this.ui.visible = !!item;
    if (!item) return;
    this.setData(item.tplId ?? 0);
    this.setNum(item.count);
  }
}
