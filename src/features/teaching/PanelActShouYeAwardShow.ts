import { Config } from '../../config';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActShouYeAwardShow } from '../../ui/views/Activity';

/** What prayers may bring, and how often. */
export class PanelActShouYeAwardShow extends Dialog<UI_PanelActShouYeAwardShow> {
  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { desc, item } = Config.Data.ZhaoShiPrayItemsRateShow[i];
      row.tfName.setVars(desc);
      ListRender.render_UI_ComFundIcon(row.listReward, item);
    };
  }

  override update() {
    this.panel.body.list.numItems = Config.Data.ZhaoShiPrayItemsRateShow.length;
  }
}
