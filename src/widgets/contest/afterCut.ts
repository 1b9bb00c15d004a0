import { Datas } from '../../data';
import { netEvents } from '../../net';

/** A contest goes on while the line is down. When that is back, `follow` hears the stage that the player has last seen. */
export function afterCut(stage: () => number, follow: (seen: number) => void) {
  let seen = 0;
  const look = () => {
    if (Datas.loginDataGeted) seen = stage();
  };
  look();
  netEvents.on('heard', look);
  netEvents.on('loginData', () => follow(seen));
}
