/** For tests of the small server. */
import { vi } from 'vitest';
import { Player } from './player';
import { World } from './world';

/** A new player in a new world. Its dice fall in the same way each time, and its clock stands still until it is set. */
export function someone(isRich = false) {
  vi.useFakeTimers({ toFake: ['Date'] });
  const world = new World({}, 1);
  const player = new Player(world, { uid: 1, code: '', session: '', players: [] }, 10001, 1, 1, isRich);
  world.players.set(player.id, player);
  return player;
}

/** The number with which something is refused, if it is. */
export function refusal(act: () => unknown) {
  try {
    act();
  } catch (error) {
    return (error as { code: number }).code;
  }
}
