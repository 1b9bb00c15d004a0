import type { ItemDTO, RewardDTO } from '../proto';
import { openPanel } from '../ui';

/** Shows the player what has just been won. */
export const showItems = (items: ItemDTO[] = []) =>
  openPanel('PanelItemGet', (panel) => panel.setDataByItemDTOList(items));

export const showRewards = (rewards: RewardDTO[] = []) =>
  openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards));
