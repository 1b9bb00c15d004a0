import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { PanelEvents, PanelNames, refreshPanel } from '../../ui';
import { tabDot, watch } from '../../widgets/homeDot';
import { stopWaiting, updateAdventureEntry, updateBtnQiYu } from './adventures';
import { areMountainsWaiting, isTownWaiting } from './waiting';

/** The town, the martial world and the adventures: their entries and dots on the home screen. */
export function register() {
  tabDot('btnBiwu', isTownWaiting);
  tabDot('btnJianghulu', areMountainsWaiting);
  watch(() => refreshPanel('PanelJiangHu'));
  watch(() => refreshPanel('PanelShiJing'));
  PanelEvents.onPanelOpen(PanelNames.PanelMain, updateAdventureEntry);
  netEvents.on('loginData', updateAdventureEntry);
  PanelEvents.onPanelClose(PanelNames.PanelQiYu, updateBtnQiYu);
  // Somebody on the way may want what has come.
  netEvents.on('items', updateBtnQiYu);
  onAccountChange('redPoints', stopWaiting);
}
