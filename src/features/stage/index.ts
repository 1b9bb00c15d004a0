import { netEvents } from '../../net';
import { refreshPanel } from '../../ui';

/** The road through the country, stage by stage. */
export function register() {
  netEvents.on('loginData', () => {
    refreshPanel('PanelLevel');
    refreshPanel('PanelChapterReward');
  });
}
