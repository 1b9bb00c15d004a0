/*
 * Lists the rewards by rank for one of two ladders, for the day or for the week. The ladder is
 * kept in a field that the opener sets through showYwt or showYxl, and the period is the page of a
 * controller. Each update reads both, so a change of tab needs no more than another update.
 */
import { Dialog } from '../../ui';
import type { UI_PanelWeekDayAward } from '../../ui/views/Common';
import { fitWindowToList } from '../../widgets/fit';
import { showTimeLeft } from './timeLeft';

/** What ranks are worth at the end of the day and of the week. */
export class PanelWeekDayAward extends Dialog<UI_PanelWeekDayAward> {
  showType: 'ywt' | 'yxl' = 'ywt';

  protected override onInit() {
    this.addStageChanged(this.panel.body.c_award, () => this.update());
    this.tick('timeEnd', () => this.tickTimeEnd(), 1000, false);
  }

  showYwt() {
    this.open('ywt');
  }

  showYxl() {
    this.open('yxl');
  }

  private open(type: typeof this.showType) {
    this.showType = type;
    this.panel.body.c_award_to_day();
  }

  override update() {
    const { comRankRewardList, c_award_is_day: isDay } = this.panel.body;
    const type = isDay ? 1 : 7;
    if (this.showType === 'ywt') comRankRewardList.component.showYwt(type);
    else comRankRewardList.component.showYxl(type);
    // Comes after the rows are filled in, since the window takes its size from them.
    fitWindowToList(this.panel.body, comRankRewardList.list);
    this.tickTimeEnd();
  }

  tickTimeEnd() {
    showTimeLeft(this.panel.body);
  }
}
