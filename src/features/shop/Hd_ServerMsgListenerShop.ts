import { Config } from '../../config';
import { Datas } from '../../data';
import { type Handlers, netEvents, ServerMsgListener } from '../../net';
import { openPanel, type PanelKey, refreshPanel } from '../../ui';

/** They sell goods for items, or show what was bought. */
// biome-ignore format: a list
const sellers: readonly PanelKey[] = [
  'PanelGangShop', 'PanelExchangeShop', 'PanelActLeiChong', 'PanelActPayChaoZhi', 'PanelActOpenServerFest',
  'PanelActFuYuan', 'PanelActShouYe', 'PanelActMoLi', 'PanelActLinMo', 'PanelAcCuZhiWuDe', 'PanelActQIYao',
  'PanelActZhanBu', 'PanelChessWarGift', 'PanelActQIYaoNew', 'PaneloXiWarGift', 'PanelBoXiMain', 'PanelBoXiFight',
  'PanelTongRenGift', 'PanelTongRenFight', 'PanelShiWangMain', 'PanelShiWangGift',
];

/** Their gifts come anew, and what was sold out is there again. */
// biome-ignore format: a list
const newEachDay: readonly PanelKey[] = [
  'PanelGangShop', 'PanelExchangeShop', 'PanelActPayChaoZhi', 'PanelActLeiChong', 'PanelActPayJuBaoPen',
  'PanelActPayCardMonth', 'PanelActPayCardLife', 'PanelActFirstPayNew', 'PanelBuyItem', 'PanelActOpenServerFest',
  'PanelActFuYuan', 'PanelActLinMo', 'PanelAcCuZhiWuDe', 'PanelActZhanBu',
];

/** Shops for everything but money. */
export class Hd_ServerMsgListenerShop extends ServerMsgListener {
  protected readonly handlers = {
    ShopInfo({ logs }) {
      Datas.setShopInfo(logs);
      newEachDay.forEach(refreshPanel);
      netEvents.emit('activities');
    },

    ShopBuy({ logs, tplId = 0, count = 1 }) {
      Datas.setShopInfo(logs);
      const { items = [] } = Config.getShopItems(tplId) ?? {};
      // A challenge token goes straight to its counter at home.
      if (tplId !== Config.Data.ConstShopId.YanWuLing)
        openPanel('PanelItemGet', (panel) => panel.setData(items.map(([id, each]) => ({ id, num: each * count }))));
      sellers.forEach(refreshPanel);
      netEvents.emit('activities');
    },
  } satisfies Handlers;
}
