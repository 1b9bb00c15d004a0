/** Pages of arts that have nothing left to learn. */
import type { Player } from './player';
import { Config } from './tables';

export const essence = 4020770;
/** What a page gives then, by the quality of its art. */
export const essenceOf = [1, 2, 3, 5, 8];

/** The art is at its last rank. */
export function isComplete({ allinfo }: Player, art: number) {
  const skill = allinfo.skill.skills.find(({ tplId }) => tplId === art);
  return !!skill && (skill.rank ?? 0) >= Config.getKungFu(art)!.multiLevelUpNeedPropNumNew.length - 1;
}

/** What so many of an item become at once: pages that no art of his takes any more turn into essence. */
export function turned(player: Player, item: number, count: number) {
  const arts = Config.Data.KungFu.filter(
    ({ multiLevelUpNeedPropId: page, wztsUse: universal }) => page === item || universal === item,
  );
  if (count <= 0 || !arts.length || !arts.every(({ id }) => isComplete(player, id))) return;
  return [essence, count * essenceOf[arts[0].quality - 1]] as const;
}
