import { Config } from '../config';
import { DataItem } from '../data';
import { ComTipsCtrl, PanelAlert } from './dialogs';

/** Calls `pay` when the player has enough tokens; else asks whether to buy the missing ones with it (`isBuying`). */
export function payWith(token: number, count: number, pay: (isBuying: boolean) => void) {
  const lacking = () => count - DataItem.getItemCountNum(token);
  if (lacking() <= 0) return pay(false);
  const offer = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === token);
  if (!offer) return ComTipsCtrl.showItemLess(token);
  const [currency, price] = offer.price;
  const terms = () => (lacking() > 0 ? [price * lacking(), Config.getItem(token)!.name, lacking()] : undefined);
  PanelAlert.showWithKeyContentsArgs(
    `AlertBuyUseDiamond${token}`,
    Config.Data.Lang.alertBuyTianJiLingToDraw,
    terms,
    () => {
      if (price * lacking() > DataItem.getItemCountNum(currency)) ComTipsCtrl.showItemLess(currency);
      else pay(true);
    },
    () => ComTipsCtrl.showItemLess(token),
  );
}
