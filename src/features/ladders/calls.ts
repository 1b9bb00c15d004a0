import { Config } from '../../config';
import { DataItem, Datas } from '../../data';
import { ownRank } from './ladder';

/** The Hero Ring has a reward to claim, or its money buys pills for the exercise. */
export const hasRingReward = (): boolean => hasYxlCjjl() || hasYxlExchange();

/** The easiest achievement that is still open has been reached. */
export function hasYxlCjjl(): boolean {
  const { heroAchieves } = Datas.allData.hero;
  const next = Config.Data.YxlAchieve.findLast(({ id }) => !heroAchieves.includes(id));
  return !!next && !!ownRank() && ownRank() <= next.rank;
}

export function hasYxlExchange(): boolean {
  const pills = Config.getShopItems_type(2).filter(({ items }) => items[0]?.[0] === Config.Data.ConstItemId.PeiYuanDan);
  for (const { id, price, limitNum } of pills) {
    if (Datas.getShopBuyedNum(id) >= limitNum) return false;
    if (DataItem.isItemEnough_need(price)) return true;
  }
  return false;
}
