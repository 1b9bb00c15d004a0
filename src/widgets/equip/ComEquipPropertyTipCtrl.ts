import { UI_ComEquipPropertyTip } from '../../ui/views/Common';
import type { ComEquipPropertyTip } from './ComEquipPropertyTip';

/** The one card of equipment: callers fill it and open its view as a pop-up. */
export class ComEquipPropertyTipCtrl {
  private static tip?: ComEquipPropertyTip;

  static get ins() {
    ComEquipPropertyTipCtrl.tip ??= UI_ComEquipPropertyTip.createInstance().component;
    return ComEquipPropertyTipCtrl.tip;
  }

  static dispose() {
    ComEquipPropertyTipCtrl.tip?.ui.dispose();
    ComEquipPropertyTipCtrl.tip = undefined;
  }
}
