import { netEvents } from '../../net';
import { shownPanel } from '../../ui';
import { followStage } from './stage';

/** The tournament goes on while the line is down. */
export function register() {
  netEvents.on('loginData', () => {
    if (!shownPanel('PanelFightCuZhi')) followStage();
  });
}
