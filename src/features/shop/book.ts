/*
 * Opens shop screens with fixed ids or prepared data, so each can be looked at without the play
 * that leads to it.
 */
import { LongTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActDiyItemChoose: () => openPanel('PanelActDiyItemChoose', (panel) => panel.setData(10610)),
  PanelBuyItem: () => openPanel('PanelBuyItem', (panel) => panel.setShowItemId(100010010)),
  PanelExchangeShop: () => openPanel('PanelExchangeShop', (panel) => panel.setShopItemType(1)),
  PanelGaoEFanLi() {
    // Replaces the triggers in Datas by two from a minute ago; this comes before opening, as the
    // panel closes itself without a live offer.
    const lastTime = LongTools.numberToLong(ServerTime.getServerTime() - 60);
    Datas.TriggerInfo.trigger = [2, 3].map((sort) => ({ sort, lastTime, count: 1 }));
    openPanel('PanelGaoEFanLi');
  },
};
