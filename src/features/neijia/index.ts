import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** A connection that returns may bring another state of the armour. */
export function register() {
  for (const screen of ['PanelNeijia', 'PanelNeijiaUpgrade'] as const)
    netEvents.on('loginData', () => refreshPanel(screen));
}
