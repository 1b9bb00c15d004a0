/*
 * Adds the home dots and connects two signals to the main panel: activities refresh its updater,
 * an account change stops its role.
 */
import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { addDots } from './home/dots';
import { PanelMainIns } from './home/PanelMainIns';

export function register() {
  addDots();
  netEvents.on('activities', () => PanelMainIns.updater?.updateNGMJ());
  onAccountChange('home', () => PanelMainIns.role?.stopAllAction());
}
