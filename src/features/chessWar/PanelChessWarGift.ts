/*
 * Picks what the contest shop sells: one trio of gift ids and shop type when isAcrossServers()
 * holds, another trio and type otherwise. ContestShop does the rest.
 */
import { Config } from '../../config';
import { netEvents } from '../../net';
import { shownPanel } from '../../ui';
import type { UI_PanelChessWarGift } from '../../ui/views/ChessWar';
import { ContestShop } from '../../widgets/contest/ContestShop';
import { isAcrossServers } from './rules';

/** What the contest at the board has to give and to sell. */
export class PanelChessWarGift extends ContestShop<UI_PanelChessWarGift> {
  protected get offer() {
    const shop = Config.Data.ConstShopId;
    return {
      ...(isAcrossServers()
        ? { gifts: [shop.ChessWarFree, shop.ChessWarAD, shop.ChessWarYuanbao], type: 25 }
        : { gifts: [shop.ChessWarFirstFree, shop.ChessWarFirstAD, shop.ChessWarFirstYuanbao], type: 24 }),
      alertKey: 'ChessGiftPackBuy',
    };
  }

  /**
   * The gift dots of two other screens depend on what happens here, so they are refreshed as well.
   * Either may be closed, hence the optional calls.
   */
  override update() {
    super.update();
    netEvents.emit('activities');
    shownPanel('PanelChessWarMain')?.updateRedPointGift();
    shownPanel('PanelChessWarFight')?.updateRedPointGift();
  }
}
