/** How far neighbours, whom nobody plays, come on a ladder of monsters. */
import { Config, number, type Player, type World } from './game';

export interface Step {
  id: number;
  monster: number;
}

/** A neighbour gets past whoever has this share of his power, and as much more every month. */
const beaten = 0.9;
const month = 30 * 24 * 3600;

/** The last step that a neighbour has got past; 0 before the first. */
export function reachOf(world: World, steps: readonly Step[]) {
  const share = beaten * (1 + (world.now() - world.openedAt) / month);
  const powers = steps.map(({ id, monster }) => ({ id, power: Config.getMonster(monster)!.pow }));
  return ({ role }: Player) => powers.findLast(({ power }) => power < share * number(role.base.power))?.id ?? 0;
}
