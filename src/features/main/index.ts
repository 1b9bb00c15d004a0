import { onAccountChange } from '../../data';
import { netEvents, registerListener } from '../../net';
import { PanelNames, refreshPanel, registerPanels } from '../../ui';
import { ComBottomTabs } from './home/ComBottomTabs';
import { Hd_ServerMsgListenerHome } from './home/Hd_ServerMsgListenerHome';
import { PanelMain } from './home/PanelMain';
import { PanelMainIns } from './home/PanelMainIns';
import { PanelTupo } from './home/PanelTupo';

export function registerMain() {
  registerPanels({ PanelMain, PanelTupo });
  registerListener('Home', Hd_ServerMsgListenerHome);
  // A connection that returns may bring other numbers.
  netEvents.on('loginData', () => {
    PanelMainIns.updater?.updateAll();
    refreshPanel(PanelNames.PanelTupo);
  });
  onAccountChange('home', () => PanelMainIns.role?.stopAllAction());
  onAccountChange('featureScreens', () => {
    PanelMain.dispose();
    ComBottomTabs.nowShowPageKey = PanelNames.PanelMain;
  });
}
