import { Config } from '../../config';

/** What stands for one more fight. */
export const token = 4010260;

/** The row of the shop that sells it. */
export const goodsForFight = () => Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === token)!;
