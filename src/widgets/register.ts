import { onAccountChange } from '../data';
import { registerPanels } from '../ui';
import { ComEquipPropertyTipCtrl } from './equip/ComEquipPropertyTipCtrl';
import { ComItemIcon } from './item/ComItemIcon';
import { PanelAni } from './spine/PanelAni';
import { PanelAniNormal } from './spine/PanelAniNormal';
import { PanelPowUpAni } from './spine/PanelPowUpAni';

/** Makes the shared screens known, and what the shared widgets forget when another account takes over. */
export function registerWidgets() {
  registerPanels({ PanelAniNormal });
  onAccountChange('tips', () => {
    ComItemIcon.disposeTip();
    ComEquipPropertyTipCtrl.dispose();
  });
  onAccountChange('screens', () => {
    PanelAni.reset();
    PanelPowUpAni.reset();
  });
}
