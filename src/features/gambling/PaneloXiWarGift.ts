import { Config } from '../../config';
import type { UI_PaneloXiWarGift } from '../../ui/views/CuZhi';
import { ContestShop } from '../../widgets/contest/ContestShop';

/** The packs of the event. */
export class PaneloXiWarGift extends ContestShop<UI_PaneloXiWarGift> {
  protected override get offer() {
    const { CricketFightFree, CricketFightAD, CricketFightYuanBao } = Config.Data.ConstShopId;
    return { gifts: [CricketFightFree, CricketFightAD, CricketFightYuanBao], type: 32, alertKey: 'BoXiGiftPackBuy' };
  }
}
