import type { RewardDTO } from '../../proto';
import { PanelManager } from '../../ui';

/** Shows rewards that come by the way, and takes them off again by itself. */
export function showPassingRewards(rewards: readonly RewardDTO[]): void {
  PanelManager.withScreen('PanelItemGetAutoClose', (screen) => screen.add(rewards));
}
