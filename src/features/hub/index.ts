import { onAccountChange } from '../../data';
import { netEvents, registerListener } from '../../net';
import { PanelEvents, PanelNames, refreshPanel, registerPanels } from '../../ui';
import { stopWaiting, updateAdventureEntry, updateBtnQiYu } from './adventures';
import { Hd_ServerMsgListenerQiYu } from './Hd_ServerMsgListenerQiYu';
import { PanelJiangHu } from './PanelJiangHu';
import { PanelQiYu } from './PanelQiYu';
import { PanelShiJing } from './PanelShiJing';

/** The landscapes behind the tabs, and whom the player meets on the way. */
export function registerHub() {
  registerPanels({ PanelJiangHu, PanelShiJing, PanelQiYu });
  registerListener('QiYu', Hd_ServerMsgListenerQiYu);
  PanelEvents.onPanelOpen(PanelNames.PanelMain, updateAdventureEntry);
  netEvents.on('loginData', () => {
    updateAdventureEntry();
    refreshPanel(PanelNames.PanelQiYu);
  });
  PanelEvents.onPanelClose(PanelNames.PanelQiYu, updateBtnQiYu);
  onAccountChange('redPoints', stopWaiting);
}
