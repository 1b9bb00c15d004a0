/*
 * Names the three packs on offer by their ids in ConstShopId, and leaves it to ContestShop to show
 * and sell them.
 */
import { Config } from '../../config';
import type { UI_PanelTongRenGift } from '../../ui/views/TongRen';
import { ContestShop } from '../../widgets/contest/ContestShop';

const product = 33;

/** What helps in the bronze-men alley. */
export class PanelTongRenGift extends ContestShop<UI_PanelTongRenGift> {
  protected get offer() {
    const { BronzeMenFree, BronzeMenAD, BronzeMenYuanBao } = Config.Data.ConstShopId;
    return { gifts: [BronzeMenFree, BronzeMenAD, BronzeMenYuanBao], type: product, alertKey: 'BoXiGiftPackBuy' };
  }
}
