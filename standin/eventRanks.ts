import { long, type Player } from './game';
import { neighbours } from './neighbours';

/** A ranking of an event: the best neighbours, each `step` points behind the one before, and the player where he belongs. */
export function eventRanks(player: Player, score: number, step: number) {
  const others = [...neighbours(player.world).values()]
    .slice(0, 30)
    .map((each, i) => ({ each, score: step * (32 - i) }));
  const all = [...others, ...(score ? [{ each: player, score }] : [])].sort((a, b) => b.score - a.score);
  const rankList = all.map(({ each, score }, i) => ({
    id: each.id,
    rank: i + 1,
    score: long(score),
    info: { ...each.role.base, skin: each.allinfo.skin },
  }));
  return { rankList, rank: rankList.find(({ id }) => id === player.id)?.rank };
}
