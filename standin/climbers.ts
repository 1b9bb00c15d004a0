/** How far neighbours, whom nobody plays, come on a ladder of monsters. */
import { Config, number, type Player, type World } from './game';

export interface Step {
  id: number;
  monster: number;
}

/** A neighbour gets past whoever has this share of his power, and as much more every month. */
const beaten = 0.9;
const month = 30 * 24 * 3600;

const powersOf = (steps: readonly Step[]) =>
  steps.map(({ id, monster }) => ({ id, power: Config.getMonster(monster)!.pow }));

/** The last step that a neighbour has got past; 0 before the first. */
export function reachOf(world: World, steps: readonly Step[]) {
  const share = beaten * (1 + (world.now() - world.openedAt) / month);
  const powers = powersOf(steps);
  return ({ role }: Player) => powers.findLast(({ power }) => power < share * number(role.base.power))?.id ?? 0;
}

/** When a neighbour has got past a step, or will. Those whom it never stopped have passed it in the order of their power. */
export function reachedAt({ openedAt }: World, steps: readonly Step[]) {
  const powers = powersOf(steps);
  return ({ role }: Player, step: number) => {
    const least = Math.min(...powers.filter(({ id }) => id >= step).map(({ power }) => power));
    return openedAt + month * (least / (beaten * number(role.base.power)) - 1);
  };
}
