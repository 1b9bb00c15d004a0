import { Config } from '../../config';
import { Datas } from '../../data';
import type { UI_PanelShiWangGift } from '../../ui/views/ShiWang';
import { ContestShop } from '../../widgets/contest/ContestShop';
import { isIn } from './rules';

const product = 37;
const firecrackers = 100340040;
const balls = 100340050;

/** What helps in the lion-king contest, until its rewards are given; who has no lion finds there what he can use. */
export class PanelShiWangGift extends ContestShop<UI_PanelShiWangGift> {
  protected get offer() {
    const { ShiWangFree, ShiWangAD, ShiWangYuanBao } = Config.Data.ConstShopId;
    return {
      gifts: [ShiWangFree, ShiWangAD, ShiWangYuanBao, ...(isIn() ? [firecrackers] : []), balls],
      type: isIn() ? product : undefined,
      isById: true,
      alertKey: 'ShiWangGiftPackBuy',
      lock: Datas.allData.lionKingServerInfo?.stage === 8 ? '领奖阶段不可购买礼包' : undefined,
    };
  }
}
