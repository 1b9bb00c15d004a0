import { toast } from '../../app';
import { openPanel } from '../../ui';
import { award, hasShop, stage } from './rules';

/** Opens the shop of the alley, or says why it is closed. */
export function openShop() {
  if (hasShop()) openPanel('PanelTongRenGift');
  else toast(stage() === award ? '领奖阶段不可购买礼包' : '开巷后方可购买礼包');
}
