/*
 * Draws the result of a fight: both fighters with head and name, then the rewards. The same steps
 * serve left and right, and each call replaces what the last one drew.
 */
import { ConfigTools } from '../../data';
import type { ItemDTO, SkinDTO } from '../../proto';
import type { UI_ComFightRstWinBase } from '../../ui/views/Common';

/**
 * All fields are optional, so that players and monsters both fit.
 */
interface Fighter {
  name?: string;
  skin?: SkinDTO | null;
  monsterId?: number;
  realmId?: number;
  level?: number;
}

/** Two fighters side by side, and what the winner gets. */
export class ComFightRstWinBase {
  constructor(readonly ui: UI_ComFightRstWinBase) {}

  setData(left: Fighter, right: Fighter, rewards: readonly ItemDTO[] = []) {
    const { ui } = this;
    for (const [fighter, head, name] of [
      [left, ui.comHeadLeft, ui.tfNameLeft],
      [right, ui.comHeadRight, ui.tfNameRight],
    ] as const) {
      head.component.setData(fighter.skin, ConfigTools.getRealmIdByRole(fighter), fighter.monsterId);
      name.plainText = fighter.name ?? '';
    }
    // The whole group is hidden when there is nothing to win.
    ui.g_reward.visible = rewards.length > 0;
    ui.listReward.itemRenderer = (i, row) => {
      const { tplId = 0, count = 0 } = rewards[i];
      row.component.setData(tplId, count);
    };
    ui.listReward.numItems = rewards.length;
  }
}
