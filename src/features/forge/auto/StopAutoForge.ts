import { BaseHandler } from '../../../app';
import { timer } from '../../../engine';
import { madePanel } from '../../../ui';
import { PanelMainIns } from '../../main/home/PanelMainIns';
import { showForgeMarks } from '../marks';
import { ForgeHandlerData, ForgeState } from './ForgeHandlerData';

export class StopAutoForge extends BaseHandler {
  override run() {
    const data = ForgeHandlerData.instance;
    data.cancelWaitPanelMainToContinue();
    data.nowState = ForgeState.Stop;
    timer.cancel(data.itvForgeId);
    data.itvForgeId = 0;
    showForgeMarks();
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
