/*
 * Gathers the step classes under their own names, the same strings that ForgeHandler passes to
 * doHandler; a class renamed here without its string there would no longer match.
 */
import { BaseHanderIndex } from '../../../app';
import { AutoForgeEquipCtrl } from './AutoForgeEquipCtrl';
import { AutoForgeSelect } from './AutoForgeSelect';
import { AutoForgeSendForging } from './AutoForgeSendForging';
import { StartAutoForge } from './StartAutoForge';
import { StopAutoForge, StopPanelAutoForge } from './StopAutoForge';

/** All steps by their names. */
export class ForgeHandlerIndex extends BaseHanderIndex {
  constructor() {
    super({
      AutoForgeEquipCtrl,
      AutoForgeSelect,
      AutoForgeSendForging,
      StartAutoForge,
      StopAutoForge,
      StopPanelAutoForge,
    });
  }
}
