import { BaseHandler, calls, toast } from '../../../app';
import { DataEquip, GameSeting } from '../../../data';
import { clock, log } from '../../../engine';
import { openPanel, PanelManager, shownPanel } from '../../../ui';
import { PanelAni } from '../../../widgets/spine/PanelAni';
import { ForgeHandler } from './ForgeHandler';
import { ForgeHandlerData, ForgeState, isAtAnvil } from './ForgeHandlerData';

/** The first piece that anybody makes: he is to pick it up himself. */
const firstPiece = 39900020;

/** Puts the next piece before the player, unless everything goes into the store. */
export class AutoForgeEquipCtrl extends BaseHandler {
  override run() {
    const data = ForgeHandlerData.instance;
    data.nowState = ForgeState.CtrIng;
    const piece = DataEquip.getNotWearEquip();
    if (piece?.tplId === firstPiece) {
      log.info('锻造停止：第一件装备主动停止主动锻造');
      ForgeHandler.runStopAutoForge();
      // Whoever has left the guide there may light the furnace again and again.
      if (!calls.guide?.isLeading()) toast('新器已上兵器架，点开看看');
      return;
    }
    if (!piece || GameSeting.autoForgeData.isStore) data.nowState = ForgeState.CtrComplete;
    else if (isBusy()) return;
    else if (!isAtAnvil()) data.stopAndWaitPanelMainToContinue();
    else {
      data.nowState = ForgeState.PanelEquipCtrlIng;
      data.askedPlayerAt = clock.ticks();
      openPanel('PanelEquipCtrl', (panel) => panel.setData(piece));
    }
  }
}

/** Something else has the player's eyes; the next beat looks again. */
const isBusy = () =>
  !!shownPanel('PanelEquipCtrl') ||
  PanelManager.isBringing() ||
  calls.guide?.canShowEquipCtrl() === false ||
  !!PanelAni.instance()?.baseResDir.endsWith('spine/effect');
