import { BaseHandlerFacade } from '../../../app';

/** The steps of the automatic forging, for all who start, stop or drive it. */
export class ForgeHandler extends BaseHandlerFacade {
  static runStartAutoForge() {
    ForgeHandler.doHandler('StartAutoForge');
  }
  static runStopAutoForge() {
    ForgeHandler.doHandler('StopAutoForge');
  }
  static runStopPanelAutoForge() {
    ForgeHandler.doHandler('StopPanelAutoForge');
  }
  static runAutoForgeSelect() {
    ForgeHandler.doHandler('AutoForgeSelect');
  }
  static runAutoForgeEquipCtrl() {
    ForgeHandler.doHandler('AutoForgeEquipCtrl');
  }
  static runAutoForgeSendForging() {
    ForgeHandler.doHandler('AutoForgeSendForging');
  }
}
