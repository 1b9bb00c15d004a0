import { Config } from '../../config';
import { Datas } from '../../data';

/** What stands for one more fight. */
export const token = 4010260;

/** The row of the shop that sells it. */
export const goodsForFight = () => Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === token)!;

/** Nobody can buy more of them today. */
export function isSoldOut() {
  const { id, limitNum } = goodsForFight();
  return limitNum > 0 && Datas.getShopBuyedNum(id) >= limitNum;
}
