import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** The guild, after a lost line. */
export function register() {
  netEvents.on('loginData', () => refreshPanel('PanelGang'));
}
