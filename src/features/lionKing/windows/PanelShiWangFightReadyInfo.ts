/*
 * Lists the effect of each lion level, one row per entry of the level table and in its order. A
 * level without a description reads '无'.
 */
import { Config } from '../../../config';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangFightReadyInfo } from '../../../ui/views/ShiWang';

/** What the lion can do at each level. */
export class PanelShiWangFightReadyInfo extends Dialog<UI_PanelShiWangFightReadyInfo> {
  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { id, des } = Config.Data.LionKingLevel[i];
      row.tfLv.setVars(id);
      row.tfAdd.setVars(des || '无');
    };
  }

  override update() {
    this.panel.body.list.numItems = Config.Data.LionKingLevel.length;
  }
}
