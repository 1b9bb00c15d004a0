/*
 * Ends the forging for good: the wait for the player's return is dropped too, so closing a panel
 * does not start it again.
 */
import { BaseHandler } from '../../../app';
import { timer } from '../../../engine';
import { madePanel } from '../../../ui';
import { updateDots } from '../../../widgets/homeDot';
import { PanelMainIns } from '../../main/home/PanelMainIns';
import { ForgeHandlerData, ForgeState } from './ForgeHandlerData';

export class StopAutoForge extends BaseHandler {
  override run() {
    const data = ForgeHandlerData.instance;
    data.cancelWaitPanelMainToContinue();
    data.nowState = ForgeState.Stop;
    timer.cancel(data.itvForgeId);
    // Zero tells resume() that the forging is off; a leftover number would make it set Ready with
    // no timer running.
    data.itvForgeId = 0;
    updateDots();
    PanelMainIns.updater?.stopForgeGear();
    madePanel('PanelForgeEquip')?.stopForge();
  }
}

/** Only the button in the forge comes to rest. */
export class StopPanelAutoForge extends BaseHandler {
  override run() {
    madePanel('PanelForgeEquip')?.stopForge();
  }
}
