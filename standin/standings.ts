/** Rankings: one for all who play in this world, and for neighbours whom nobody plays. */
import type { RankDataDTO } from '../src/proto/server';
import { long, number, type Player, store, type World } from './game';
import { doneBetween, neighbours } from './neighbours';

/** Longest list that is sent. */
const listed = 100;

/** Everybody who has a score, the best first; the stronger one first among equals. */
export function placed(world: World, scoreOf: (player: Player) => number) {
  const power = (player: Player) => number(player.role.base.power);
  return [...neighbours(world).values(), ...world.players.values()]
    .map((player) => ({ player, score: scoreOf(player) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score || power(b.player) - power(a.player));
}

/** The ranking as it is sent, with the player's own place if he has one. */
export function rankingOf(player: Player, scoreOf: (player: Player) => number) {
  const datas = placed(player.world, scoreOf).map(
    ({ player: { role, allinfo, serverName }, score }, i): RankDataDTO => {
      const info = { ...role.base, skin: allinfo.skin, serverName };
      return { id: info.id, rank: i + 1, score: long(score), info, serverName };
    },
  );
  const own = datas.find(({ id }) => id === player.id);
  return { datas: datas.slice(0, listed), rank: own?.rank, score: own?.score };
}

/** So many neighbours take part in each contest. */
const count = 30;

/** Their places among each other: they come from all ranks, the strongest first. */
const rivals = store((world: World) => {
  const all = [...neighbours(world).values()];
  return new Map(Array.from({ length: count }, (_, place) => [all[Math.floor((place * all.length) / count)], place]));
});

interface Contest {
  own(player: Player, isOver: boolean): number;
  /** What a neighbour has by now, or will have at the end. */
  rival(place: number, rival: Player, isOver: boolean): number;
}

/** Which part of their points neighbours have won in an event so far: in so many steps, not all of them at once. */
const steps = 12;
export const wonSoFar = (world: World, { start, end }: { start: number; end: number }) =>
  Math.floor(steps * doneBetween(world, start, end)) / steps;

/**
 * A contest for points: `list(player)` is how it stands, `final(player)` his place at its end. That is reckoned for all
 * when the first one is paid, before the points of anybody begin anew.
 */
export function contestFor({ own, rival }: Contest) {
  const scores = (world: World, isOver: boolean) => (player: Player) => {
    if (world.players.has(player.id)) return own(player, isOver);
    const place = rivals(world).get(player);
    return place === undefined ? 0 : rival(place, player, isOver);
  };
  const ended = store((_: World) => ({ at: 0, places: new Map<Player, number>() }));
  return {
    list: (player: Player) => rankingOf(player, scores(player.world, false)),
    final(player: Player, at = player.world.today) {
      const { world } = player;
      const last = ended(world);
      if (last.at !== at) {
        const places = placed(world, scores(world, true)).map(({ player }, i) => [player, i + 1] as const);
        Object.assign(last, { at, places: new Map(places) });
      }
      return last.places.get(player);
    },
  };
}
