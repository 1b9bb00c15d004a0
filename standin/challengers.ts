/** Who steps up against players, by the clock. */
import { type Player, store } from './game';

/** So many have come at most while the machine slept. */
const most = 20;

/** Somebody comes for each player after every pause, in seconds: `attack` says what he does, if there is anybody. */
export function challengers(pause: () => number, attack: (player: Player, time: number) => void) {
  const last = store(({ world }: Player) => ({ time: world.now() }));
  return (player: Player, until: number) => {
    const then = last(player);
    const step = pause();
    // The clock can also have been set back.
    then.time = Math.min(Math.max(then.time, until - most * step), until);
    while (then.time + step <= until) {
      then.time += step;
      attack(player, then.time);
    }
  };
}
