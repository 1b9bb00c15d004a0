/*
 * Shows the rewards of the opening race with its dates and the time left, or the ranking on the
 * other tab. A change of tab runs `update`, which either hands over to the rank list or fills the
 * awards and dates. The countdown runs apart from that, once a second while the panel is shown.
 */
import { DateTimeTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { BasePanel, ListRender } from '../../ui';
import type { UI_PanelActStageRank } from '../../ui/views/Activity';
import { drawSpan } from '../../widgets/rank/drawSpan';

const day = 86400;
const race = () => Config.getActivityList(Config.Data.ConstActivityId.KaiFuYouLiCB)!;

/** Who has come furthest in the first days of a server, and what that brings. */
export class PanelActStageRank extends BasePanel<UI_PanelActStageRank> {
  protected override onInit() {
    const { btnClose, c_tab, listAward } = this.panel.body;
    this.addStageClick(btnClose, () => this.hide());
    this.addStageChanged(c_tab, () => this.update());
    listAward.itemRenderer = (i, row) => {
      const { minRank, maxRank, rewards } = Config.Data.OpenStageRankReward[i];
      drawSpan(row, minRank, maxRank);
      ListRender.render_UI_ComItemIcon(row.list, rewards);
    };
  }

  protected override onShown() {
    this.panel.body.c_tab_to_award();
    super.onShown();
    this.tick('end', () => this.countDown(), 1000, true);
  }

  override update() {
    const { c_tab_is_ranklist, comRankList, listAward, tfTime } = this.panel.body;
    if (c_tab_is_ranklist) return comRankList.component.showOpenStage();
    listAward.numItems = Config.Data.OpenStageRankReward.length;
    const { startServerOpenDay, stopServerOpenDay } = race();
    // Day 1 is the server start itself, hence `nth - 1`. The result is flat, month and day of the
    // start, then month and day of the stop.
    const dates = [startServerOpenDay, stopServerOpenDay].flatMap((nth) => {
      const date = DateTimeTools.getDateBySecTemp(Datas.serverStartTm + day * (nth - 1));
      return [date.getMonth() + 1, date.getDate()];
    });
    tfTime.setVars(...dates);
  }

  private countDown() {
    // The stop day counts in full, so nothing is subtracted here, unlike in the dates above.
    const end = Datas.serverStartTm + day * race().stopServerOpenDay;
    const left = Math.max(0, Math.round(end - ServerTime.getServerTime()));
    // With 90061 seconds left this gives 1 day and the clock of the remaining 3661 seconds,
    // 01:01:01.
    this.panel.body.tfTimeLess.setVars(Math.floor(left / day), DateTimeTools.getSecFormatHHmmss(left % day));
  }
}
