import { offer } from '../app';
import { onAccountChange } from '../data';
import * as widgetCalls from './calls';
import { ComEquipPropertyTipCtrl } from './equip/ComEquipPropertyTipCtrl';
import { watchHomeDots } from './homeDot';
import { ComItemIcon } from './item/ComItemIcon';
import { PanelAni } from './spine/PanelAni';
import { PanelPowUpAni } from './spine/PanelPowUpAni';

/** Makes the shared screens known, and what the shared widgets forget when another account takes over. */
export function registerWidgets() {
  offer('widgets', widgetCalls);
  watchHomeDots();
  onAccountChange('tips', () => {
    ComItemIcon.disposeTip();
    ComEquipPropertyTipCtrl.dispose();
  });
  onAccountChange('screens', () => {
    PanelAni.reset();
    PanelPowUpAni.reset();
  });
}
