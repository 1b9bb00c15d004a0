/** Who has come how far on a ladder of monsters: players, and the neighbours whom nobody plays. */
import type { RankDataDTO } from '../src/proto/server';
import { Config, long, number, type Player, type World } from './game';
import { neighbours } from './neighbours';

/** Longest list that is sent. */
const listed = 100;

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

/** Everybody who has come anywhere, the farthest first. */
export function climbers(world: World, reached: (player: Player) => number) {
  const power = (player: Player) => number(player.role.base.power);
  return [...neighbours(world).values(), ...world.players.values()]
    .map((player) => ({ player, step: reached(player) }))
    .filter(({ step }) => step)
    .sort((a, b) => b.step - a.step || power(b.player) - power(a.player));
}

/** The ranking of a ladder, with the player's own place if he has one. */
export function rankingOf(player: Player, reached: (player: Player) => number) {
  const datas = climbers(player.world, reached).map(
    ({ player: { role, allinfo, serverName }, step }, i): RankDataDTO => {
      const info = { ...role.base, skin: allinfo.skin, serverName };
      return { id: info.id, rank: i + 1, score: long(step), info, serverName };
    },
  );
  const own = datas.find(({ id }) => id === player.id);
  return { datas: datas.slice(0, listed), rank: own?.rank, score: own?.score };
}
