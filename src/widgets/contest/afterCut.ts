import { Datas } from '../../data';
import { netEvents } from '../../net';

/**
 * A contest goes on while the client is offline. After a reconnect `follow` gets the stage that the player last saw.
 */
export function afterCut(stage: () => number, follow: (seen: number) => void) {
  let seen = 0;
  const look = () => {
    if (Datas.loginDataGeted) seen = stage();
  };
  look();
  netEvents.on('heard', look);
  netEvents.on('loginData', () => follow(seen));
}
