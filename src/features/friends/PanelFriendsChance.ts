/*
 * Lists the companions of one pool by rising drawRate, with equal rates ordered by friendId.
 */
import { App } from '../../app';
import { Config } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelFriendsChance } from '../../ui/views/Friends';

/** Whom a visit may lead to, and how often: the rarest first. */
export class PanelFriendsChance extends Dialog<UI_PanelFriendsChance> {
  private pool = 1;

  /**
   * Called without a pool, it redraws the last one, which is 1 at first.
   */
  override update(pool = this.pool) {
    this.pool = pool;
    const { list } = this.panel.body;
    const chances = Config.getFriendsDrawRate_group(pool).sort(
      (a, b) => a.drawRate - b.drawRate || a.friendId - b.friendId,
    );
    list.itemRenderer = (i, row) => {
      const { friendId, drawRate } = chances[i];
      const friend = Config.getFriends(friendId);
      row.ldHead.url = App.getFriendsImgHead(friend?.pic ?? '');
      row.tfName.text = friend?.name ?? '';
      // Rates are in hundredths of a percent: 250 shows as 2.5.
      row.tfRate.setVars(drawRate / 100);
    };
    list.numItems = chances.length;
  }
}
