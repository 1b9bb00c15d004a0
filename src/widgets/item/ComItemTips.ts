import { Config } from '../../config';
import type { KitObject } from '../../kit';
import { itemTip } from './ItemTip';

/** Tells what an item is, at anything that stands for it. */
export class ComItemTips {
  static show(itemId: number, anchor: KitObject) {
    const item = Config.getItem(itemId);
    if (item) itemTip.show(anchor, item);
  }
}
