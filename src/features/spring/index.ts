import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** The springs, after a lost line. */
export function register() {
  for (const screen of ['PanelYyq', 'PanelYyqReward'] as const) netEvents.on('loginData', () => refreshPanel(screen));
}
