import { Config } from '../../config';
import { Datas } from '../../data';
import { type Handlers, netEvents, ServerMsgListener } from '../../net';
import { openPanel, type PanelKey, PanelManager, refreshPanel } from '../../ui';

/** They sell goods for items, or show what was bought. */
const sellers: readonly PanelKey[] = [
  ...(['PanelGangShop', 'PanelExchangeShop', 'PanelActLeiChong', 'PanelActPayChaoZhi'] as const),
  ...(['PanelActOpenServerFest', 'PanelActFuYuan', 'PanelActShouYe', 'PanelActMoLi', 'PanelActLinMo'] as const),
  ...(['PanelAcCuZhiWuDe', 'PanelActQIYao', 'PanelActZhanBu', 'PanelChessWarGift', 'PanelActQIYaoNew'] as const),
  ...(['PaneloXiWarGift', 'PanelBoXiMain', 'PanelBoXiFight', 'PanelTongRenGift', 'PanelTongRenFight'] as const),
  ...(['PanelShiWangMain', 'PanelShiWangGift'] as const),
];

/** Shops for everything but money. */
export class Hd_ServerMsgListenerShop extends ServerMsgListener {
  protected readonly handlers = {
    ShopInfo({ logs }) {
      Datas.setShopInfo(logs);
      (['PanelGangShop', 'PanelExchangeShop', 'PanelActPayChaoZhi'] as const).forEach(refreshPanel);
      netEvents.emit('activities');
    },

    ShopBuy({ logs, tplId = 0, count = 1 }) {
      Datas.setShopInfo(logs);
      PanelManager.hidePanelByKey('PanelBuyItem');
      const { items = [] } = Config.getShopItems(tplId) ?? {};
      // A challenge token goes straight to its counter at home.
      if (tplId !== Config.Data.ConstShopId.YanWuLing)
        openPanel('PanelItemGet', (panel) => panel.setData(items.map(([id, each]) => ({ id, num: each * count }))));
      sellers.forEach(refreshPanel);
      netEvents.emit('activities');
    },
  } satisfies Handlers;
}
