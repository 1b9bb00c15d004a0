import type { ItemDTO, RewardDTO } from '../proto';
import { openPanel } from '../ui';

/** Shows the player his new items, if any. */
export function showItems(items: ItemDTO[] = []) {
  if (items.length) openPanel('PanelItemGet', (panel) => panel.setDataByItemDTOList(items));
}

export function showRewards(rewards: RewardDTO[] = []) {
  if (rewards.length) openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards));
}
