/*
 * Lists the groups of rewards that prayers can bring and marks those already drawn to their limit.
 * `update` sets the number of rows, and the renderer takes the texts from the config and the
 * counts from `drawn`.
 */
import { Config } from '../../config';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActShouYeAwardShow } from '../../ui/views/Activity';
import { drawn } from './rules';

/** What prayers may bring, and how often. */
export class PanelActShouYeAwardShow extends Dialog<UI_PanelActShouYeAwardShow> {
  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { desc, item } = Config.Data.ZhaoShiPrayItemsRateShow[i];
      row.tfName.setVars(desc);
      ListRender.render_UI_ComFundIcon(row.listReward, item);
      for (const [place, cell] of row.listReward.rows().entries())
        cell.c_award.page = isUsedUp(item[place]) ? 'yes' : 'no';
    };
  }

  override update() {
    this.panel.body.list.numItems = Config.Data.ZhaoShiPrayItemsRateShow.length;
  }
}

/** Prayers have brought it as often as they can. */
function isUsedUp([item, count]: readonly number[]) {
  // Item and count must both match the first goods of a pool row.
  const row = Config.Data.ZhaoShiPrayItemsPool.find(({ item: [goods] }) => goods[0] === item && goods[1] === count);
  // No row, or a limit of 0, means never used up; with a limit of 2 the mark comes at the second
  // draw.
  return !!row?.limit && drawn(row.id) >= row.limit;
}
