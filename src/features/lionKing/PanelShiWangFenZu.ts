/*
 * Lists the groups of the contest, marks the player's own and the one on the board, and switches
 * the board when another is tapped. setGroups has to come before update, which draws the rows from
 * what it stored.
 */
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelShiWangFenZu } from '../../ui/views/ShiWang';

const names: Record<number, string | undefined> = {
  1: '低级场甲',
  2: '低级场乙',
  3: '低级场丙',
  4: '低级场丁',
  5: '中级场甲',
  6: '中级场乙',
  7: '高级场甲',
};

/** Which group the board shows; the player fights only in that of his guild. */
export class PanelShiWangFenZu extends Dialog<UI_PanelShiWangFenZu> {
  private groups: readonly number[] = [];
  private own = 0;
  private shown = 0;

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const group = this.groups[i];
      row.data = group;
      // A group without a name here gets an empty text instead of undefined.
      row.tfServer.text = names[group] ?? '';
      row.c_current.page = group === this.own ? 'yes' : 'no';
      row.c_shown.page = group === this.shown ? 'yes' : 'no';
    };
    this.addStageListItemClick(list, async (row) => {
      // A tap on the group already shown does nothing. For another the dialog waits for the server
      // and stays open if the request fails.
      if (row.data !== this.shown && (await ask(row, 'lionKingEnterFight', row.data))) this.close();
    });
  }

  setGroups(groups: readonly number[], own = 0, shown = 0) {
    Object.assign(this, { groups, own, shown });
  }

  override update() {
    this.panel.body.list.numItems = this.groups.length;
  }
}
