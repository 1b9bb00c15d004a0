/*
 * Checks room and charcoal, then asks the server to forge. A lack of either stops the forging and
 * tells the player why. Otherwise the state stays RequestIng while the answer is due.
 */
import { BaseHandler } from '../../../app';
import { Config } from '../../../config';
import { DataEquip, DataItem, GameSeting } from '../../../data';
import { clock, log } from '../../../engine';
import { ask } from '../../../net';
import { PanelManager } from '../../../ui';
import { ComTipsCtrl } from '../../../widgets/dialogs/ComTipsCtrl';
import { ForgeHandler } from './ForgeHandler';
import { ForgeHandlerData, ForgeState } from './ForgeHandlerData';

/** Spends charcoal on the next pieces. */
export class AutoForgeSendForging extends BaseHandler {
  override run() {
    const data = ForgeHandlerData.instance;
    data.nowState = ForgeState.RequestIng;
    const charcoal = Config.Data.ConstItemId.MuTan;
    // The smaller number counts: a setting of 5 with 3 charcoal left asks for 3.
    const count = Math.min(GameSeting.autoForgeData.foodNum, DataItem.getItemCountNum(charcoal));
    if (DataEquip.equipBagEmptyPosNum < 1) {
      log.info('锻造停止：空位不足');
      ForgeHandler.runStopAutoForge();
      ComTipsCtrl.show(Config.Data.Lang.equipStoreBarFull);
    } else if (count < 1) {
      log.info('锻造停止：道具不够');
      ForgeHandler.runStopAutoForge();
      // Who is busy elsewhere is not led away.
      ComTipsCtrl.showItemLess(charcoal, undefined, PanelManager.getTopPanelKey() === 'PanelForgeEquip');
    } else {
      // Taken at the request and not at the answer, so the pause of the Ready state also covers
      // the time spent waiting.
      data.preAutoForgeTm = clock.ticks();
      data.waitFor(ask('forging', count));
    }
  }
}
