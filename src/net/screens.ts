import type { ItemDTO, RewardDTO } from '../proto';
import { type BasePanel, PanelManager, PanelNames } from '../ui';
import type { PanelKey } from '../ui/PanelNames';

/** Calls a method of a screen while that is on stage. Screens lie above this floor, so both go by their names. */
export function onStage(key: PanelKey, method: string, ...args: unknown[]) {
  const panel = PanelManager.getPanel(key);
  if (panel?.onStage)
    (panel as unknown as Record<string, ((...args: unknown[]) => void) | undefined>)[method]?.(...args);
}

interface Rewards extends BasePanel {
  setDataByItemDTOList(items: ItemDTO[]): void;
  setDataByRewardDTOList(rewards: RewardDTO[]): void;
}

/** Shows the player what has just been won. */
export const showItems = (items: ItemDTO[] = []) =>
  PanelManager.open(PanelNames.PanelItemGet, (panel) => (panel as Rewards).setDataByItemDTOList(items));

export const showRewards = (rewards: RewardDTO[] = []) =>
  PanelManager.open(PanelNames.PanelItemGet, (panel) => (panel as Rewards).setDataByRewardDTOList(rewards));
