import { offer, SoundPlayer } from '../app';
import { onAccountChange } from '../data';
import { sounds } from '../kit';
import { hearBackKey } from './backKey';
import * as widgetCalls from './calls';
import { ComEquipPropertyTipCtrl } from './equip/ComEquipPropertyTipCtrl';
import { watchHomeDots } from './homeDot';
import { ComItemIcon } from './item/ComItemIcon';
import { PanelAni } from './spine/PanelAni';
import { PanelPowUpAni } from './spine/PanelPowUpAni';

/**
 * Connects the sounds of buttons, the red dots on the home screen, the back key, and what a change of account resets.
 */
export function registerWidgets() {
  offer('widgets', widgetCalls);
  sounds.play = SoundPlayer.playEffect;
  watchHomeDots();
  hearBackKey();
  onAccountChange('tips', () => {
    ComItemIcon.disposeTip();
    ComEquipPropertyTipCtrl.dispose();
  });
  onAccountChange('screens', () => {
    PanelAni.reset();
    PanelPowUpAni.reset();
  });
}
