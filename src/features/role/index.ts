import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** Who the player is, and who the others are. */
export function register() {
  netEvents.on('loginData', () => refreshPanel('PanelSkin'));
}
