/** For tests of the small server. */
import { vi } from 'vitest';
import { Player } from './player';
import { World } from './world';

/** Its dice fall in the same way each time, and its clock stands still until it is set. */
export function stillWorld(seed = 1) {
  vi.useFakeTimers({ toFake: ['Date'] });
  return new World({}, seed);
}

/** A new player, in a new world unless there is one. */
export function someone(isRich = false, world = stillWorld(), id = 10001) {
  const player = new Player(world, { uid: id, code: `${id}`, session: '', players: [] }, id, 1, 1, isRich);
  world.players.set(id, player);
  return player;
}

/** Comes into a running server by its login calls. */
export async function newcomer({ address, world }: { address: string; world: World }, name: string, area = 2) {
  const get = async (call: string) => (await fetch(address + call)).json();
  await get(`/register?name=${name}`);
  const { session } = await get(`/login?name=${name}`);
  await get(`/newrole?session=${session}&server=${area}&skin=1`);
  return [...world.players.values()].at(-1)!;
}

/** The number with which something is refused, if it is. */
export function refusal(act: () => unknown) {
  try {
    act();
  } catch (error) {
    return (error as { code: number }).code;
  }
}
