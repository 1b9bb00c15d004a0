import { DataEquip } from '../../data';
import { showRewards } from '../../net';
import type { RewardDTO } from '../../proto';
import { openPanel } from '../../ui';

/**
 * Shows what has arrived. With equipment among it, the player then decides about the first piece of the last reward that
 * has some; the pieces of what is delivered meanwhile wait in the store.
 */
export function showGoods(rewards: RewardDTO[] = []) {
  const pieces = rewards.flatMap(({ equips = [] }) => equips);
  if (!pieces.length) return showRewards(rewards);
  const [decided] = rewards.findLast(({ equips }) => equips?.length)!.equips!;
  DataEquip.addEquips(pieces);
  openPanel('PanelItemAndEquipGet', (panel) => {
    panel.setDataByRewardDTOList(rewards);
    panel.onClose ??= () => {
      panel.onClose = undefined;
      openPanel('PanelEquipCtrl', (screen) => screen.setData(decided));
    };
  });
}
