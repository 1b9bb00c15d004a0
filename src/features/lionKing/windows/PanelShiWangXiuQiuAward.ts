/*
 * Lists the rows of Config.Data.LionKingHydrangea from the end to the start, each with its grand
 * prize; the top row also gets the rewards of constant 22.
 */
import { CnTools } from '../../../app';
import { Config } from '../../../config';
import { Dialog, ListRender } from '../../../ui';
import type { UI_PanelShiWangXiuQiuAward } from '../../../ui/views/ShiWang';
import { constant } from './rules';

/** The grand prize of each board, the last one first. */
export class PanelShiWangXiuQiuAward extends Dialog<UI_PanelShiWangXiuQiuAward> {
  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      // With three rows, i = 0 takes at(-1), the third, and i = 2 takes at(-3), the first.
      const { id, grandPrize } = Config.Data.LionKingHydrangea.at(-1 - i)!;
      row.tfTitle.text = `第${CnTools.getNumStr(id)}重绣球奖励`;
      row.c_two.page = i ? 'no' : 'yes';
      ListRender.render_UI_ComItemIcon(row.listRewards, grandPrize);
      ListRender.render_UI_ComItemIcon(row.listRewards2, i ? [] : constant(22).value2);
    };
  }

  override update() {
    this.panel.body.list.numItems = Config.Data.LionKingHydrangea.length;
  }
}
