import { Dialog } from '../../ui';
import type { UI_PanelYxlWeekDayAwardAchieve } from '../../ui/views/FightYxl';
import { showAchievements } from './achievements';
import { showTimeLeft } from './timeLeft';

/** What places of the Hero Ring are worth: once for who reaches them, and at the end of each day and week. */
export class PanelYxlWeekDayAwardAchieve extends Dialog<UI_PanelYxlWeekDayAwardAchieve> {
  protected override onInit() {
    this.addStageChanged(this.panel.body.c_award, () => this.update());
    this.tick('timeEnd', () => showTimeLeft(this.panel.body), 1000, false);
  }

  override update() {
    const { body } = this.panel;
    if (body.c_award_is_Achieve) showAchievements(body.list);
    else body.comRankRewardList.component.showYxl(body.c_award_is_day ? 1 : 7);
    showTimeLeft(body);
  }
}
