import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** The tower, after a lost line. */
export function register() {
  netEvents.on('loginData', () => refreshPanel('PanelZxlNew'));
}
