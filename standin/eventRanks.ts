import { type Items, long, type Player } from './game';
import { reward } from './handlers/mail';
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

/** A letter with what his place is worth, when the event is over. */
export function rewardPlace(
  player: Player,
  type: 'MT_MOLI_AWARD' | 'MT_ZHAOSHI_AWARD',
  rank: number | undefined,
  rows: readonly { maxRank: number; rewards: Items }[],
) {
  const prizes = rows.map(({ maxRank, rewards }) => ({ rank: maxRank, rewards }));
  if (rank) reward(player, type, rank, prizes);
}
