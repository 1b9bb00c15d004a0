import { type Int64, LongTools } from '../app';
import { Config } from '../config';
import { Datas } from './Datas';

/** How many of an item the player holds. */
export class DataItem {
  /** Exact, as the server counts; null when there is none. */
  static getItemCount(itemId: number): Int64 | null {
    // Fortune points are counted apart from the items.
    if (itemId === Config.Data.ConstItemId.FuYuanJiFen)
      return LongTools.numberToLong(Datas.numRecord?.fuYuanScore ?? 0);
    return Datas.allData?.items.find(({ tplId }) => tplId === itemId)?.count ?? null;
  }

  static getItemCountNum(itemId: number) {
    return LongTools.toNumber(DataItem.getItemCount(itemId));
  }

  static getItemCountStr(itemId: number) {
    return LongTools.toString(DataItem.getItemCount(itemId));
  }

  static isItemEnough(itemId: number, count: number) {
    return DataItem.getItemCountNum(itemId) >= count;
  }

  /** Takes a price: [item id, count]. */
  static isItemEnough_need([itemId, count]: readonly number[]) {
    return DataItem.isItemEnough(itemId, count);
  }
}
