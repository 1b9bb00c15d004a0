import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { PanelManager, PanelNames, refreshPanel } from '../../ui';
import { addDots } from './home/dots';
import { PanelMainIns } from './home/PanelMainIns';

export function register() {
  addDots();
  // A connection that returns may bring other numbers.
  netEvents.on('loginData', () => {
    PanelMainIns.updater?.updateAll();
    refreshPanel('PanelTupo');
  });
  netEvents.on('activities', () => PanelMainIns.updater?.updateNGMJ());
  onAccountChange('home', () => PanelMainIns.role?.stopAllAction());
  onAccountChange('featureScreens', () => PanelManager.disposePanelByKey(PanelNames.PanelMain));
}
