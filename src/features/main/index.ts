import { onAccountChange } from '../../data';
import { registerListener } from '../../net';
import { registerPanels } from '../../ui';
import { Hd_ServerMsgListenerHome } from './home/Hd_ServerMsgListenerHome';
import { PanelMain } from './home/PanelMain';
import { PanelTupo } from './home/PanelTupo';

export function registerMain() {
  registerPanels({ PanelMain, PanelTupo });
  registerListener('Home', Hd_ServerMsgListenerHome);
  onAccountChange('featureScreens', () => PanelMain.dispose());
}
