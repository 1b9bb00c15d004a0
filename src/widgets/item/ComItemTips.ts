import { Config } from '../../config';
import type { KitObject } from '../../kit';
import { ItemTip } from './ItemTip';

/** Tells what an item is, at anything that stands for it. */
export class ComItemTips {
  private static readonly tip = new ItemTip();

  static show(itemId: number, anchor: KitObject) {
    const item = Config.getItem(itemId);
    if (item) ComItemTips.tip.show(anchor, item);
  }
}
