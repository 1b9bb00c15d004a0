/*
 * Shows two views of one reward table: by place within the player's group, or by group. The tab
 * decides which rows update keeps and how they are labelled, and changing it runs update again.
 * The player's own rank and score stand beside both.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelNanAward } from '../../ui/views/CuZhi';
import { fitWindowToList } from '../../widgets/fit';
import { placesText } from '../../widgets/rank/placeRewards';

/**
 * Indexed by type - 1, so type 1 is 地字丙等 and type 6 is 天字甲等.
 */
const groups = ['地字丙等', '地字乙等', '地字甲等', '天字丙等', '天字乙等', '天字甲等'];

/** What places in the player's group are worth each night, and the groups themselves at the end of the season. */
export class PanelNanAward extends Dialog<UI_PanelNanAward> {
  protected override onInit() {
    this.addStageChanged(this.panel.body.c_tab, () => this.update());
  }

  override update() {
    const { body } = this.panel;
    const { comAwardRank, list, c_tab_is_day: isDaily } = body;
    const { myRank = 0, myScore = 0 } = Datas.allData.cricketSouthGateMatchInfo ?? {};
    const group = Datas.allData.cricketUserSouthGateInfo?.currentGroup;
    // Rows without a dateType are the daily ones, and only those of the player's own group count.
    // While the group is unknown the daily list is empty.
    const rows = Config.Data.SouthGate.filter(({ type, dateType }) =>
      isDaily ? !dateType && type === group : dateType,
    );
    comAwardRank.btnGat.visible = false;
    comAwardRank.tfRank.setVars(myRank);
    comAwardRank.tfValue.setVars(myScore);
    list.itemRenderer = (i, row) => {
      const { type, mixRank, Rank: last, rewards } = rows[i];
      row.tfRank.text = isDaily ? `第${placesText(mixRank, last)}名` : groups[type - 1];
      ListRender.render_UI_ComItemIcon(row.list, rewards);
    };
    list.numItems = rows.length;
    fitWindowToList(body, list);
  }
}
