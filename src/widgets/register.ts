import { onAccountChange } from '../data';
import { ComEquipPropertyTipCtrl } from './equip/ComEquipPropertyTipCtrl';
import { ComItemIcon } from './item/ComItemIcon';

/** What the shared widgets forget when another account takes over. */
export function registerWidgets() {
  onAccountChange('tips', () => {
    ComItemIcon.disposeTip();
    ComEquipPropertyTipCtrl.dispose();
  });
}
