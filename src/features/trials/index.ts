import { GameServerSenderNew, netEvents } from '../../net';
import { refreshPanel, shownPanel } from '../../ui';

/** The line was down, and what the last request has changed is in the new data. */
export function register() {
  netEvents.on('loginData', () => {
    refreshPanel('PanelFightCjg');
    refreshPanel('PanelFightNyg');
    // Who holds the last seat is not among them.
    if (shownPanel('PanelFightLjf')) GameServerSenderNew.swordInfo();
  });
}
