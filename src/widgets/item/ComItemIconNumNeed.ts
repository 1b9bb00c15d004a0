/*
 * Shows a price and answers whether the player can pay it. setData stores item and amount;
 * isEnough puts them to DataItem anew at each reading, so nothing has to be stored about what the
 * player has.
 */
import { Config } from '../../config';
import { DataItem } from '../../data';
import { log } from '../../engine';
import type { UI_ComItemIconNumNeed } from '../../ui/views/Common';
import { showItem } from './picture';

/** A price: an item and how many of it are needed. */
export class ComItemIconNumNeed {
  itemId = -1;
  needNum = 0;

  constructor(readonly ui: UI_ComItemIconNumNeed) {}

  setData(id: number, need: number) {
    const item = Config.getItem(id);
    if (!item) return log.error('道具不存在：', id);
    this.itemId = id;
    this.needNum = need;
    showItem(this.ui.ldIcon, item);
    this.ui.tfNeedNum.text = `${need}`;
  }

  /** @contract */
  get isEnough() {
    // Before setData has met a known item, itemId is -1 and the answer is false.
    return this.itemId > 0 && DataItem.isItemEnough(this.itemId, this.needNum);
  }
}
