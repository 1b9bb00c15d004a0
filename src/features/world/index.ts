import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { PanelEvents, PanelNames, refreshPanel } from '../../ui';
import { stopWaiting, updateAdventureEntry, updateBtnQiYu } from './adventures';

/** The town, the martial world and the adventures: their entries and dots on the home screen. */
export function register() {
  PanelEvents.onPanelOpen(PanelNames.PanelMain, updateAdventureEntry);
  netEvents.on('loginData', () => {
    updateAdventureEntry();
    refreshPanel('PanelQiYu');
  });
  PanelEvents.onPanelClose(PanelNames.PanelQiYu, updateBtnQiYu);
  onAccountChange('redPoints', stopWaiting);
}
