import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { PanelEvents, PanelNames, refreshPanel } from '../../ui';
import { stopWaiting, updateAdventureEntry, updateBtnQiYu } from './adventures';

/** The landscapes behind the tabs, and whom the player meets on the way. */
export function register() {
  PanelEvents.onPanelOpen(PanelNames.PanelMain, updateAdventureEntry);
  netEvents.on('loginData', () => {
    updateAdventureEntry();
    refreshPanel('PanelQiYu');
  });
  PanelEvents.onPanelClose(PanelNames.PanelQiYu, updateBtnQiYu);
  onAccountChange('redPoints', stopWaiting);
}
