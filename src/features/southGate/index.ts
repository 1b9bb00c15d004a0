import { onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { shownPanel } from '../../ui';
import { followStage, forgetTournament } from './stage';

/** The tournament goes on while the line is down. */
export function register() {
  onAccountChange('featureScreens', forgetTournament);
  netEvents.on('loginData', () => {
    if (!shownPanel('PanelFightCuZhi')) followStage();
  });
}
