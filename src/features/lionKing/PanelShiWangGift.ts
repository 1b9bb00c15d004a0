import { Config } from '../../config';
import { Datas } from '../../data';
import type { UI_PanelShiWangGift } from '../../ui/views/ShiWang';
import { ContestShop } from '../../widgets/contest/ContestShop';

const product = 37;
const moreForIngots = [100340040, 100340050];

/** What helps in the lion-king contest, until its rewards are given. */
export class PanelShiWangGift extends ContestShop<UI_PanelShiWangGift> {
  protected get offer() {
    const { ShiWangFree, ShiWangAD, ShiWangYuanBao } = Config.Data.ConstShopId;
    return {
      gifts: [ShiWangFree, ShiWangAD, ShiWangYuanBao, ...moreForIngots],
      type: product,
      isById: true,
      alertKey: 'ShiWangGiftPackBuy',
      lock: Datas.allData.lionKingServerInfo?.stage === 8 ? '领奖阶段不可购买礼包' : undefined,
    };
  }
}
