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

/** Connects the sounds of buttons, the dots on the home screen, and what shared widgets reset with the account. */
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
