/*
 * Shows one of three reward lists according to the chosen tab, and draws again whenever the tab
 * changes.
 */
import { Dialog } from '../../ui';
import type { UI_PanelTongJiLingAward } from '../../ui/views/TongJiLing';
import { fitWindowToList } from '../../widgets/fit';
import { DataTongJiLing } from './DataTongJiLing';

/** What places among hunters, fighters and servers are worth. */
export class PanelTongJiLingAward extends Dialog<UI_PanelTongJiLingAward> {
  protected override onInit() {
    const { c_tab } = this.panel.body;
    // The first tab follows the current phase: the list for fights while the servers compete,
    // otherwise the one for hunting.
    c_tab.page = DataTongJiLing.moment ? 'qiecuo' : 'tongji';
    this.addStageChanged(c_tab, () => this.update());
  }

  override update() {
    const { c_tab, comRankRewardList } = this.panel.body;
    const { component: list } = comRankRewardList;
    if (c_tab.page === 'tongji') list.showTongJiLingTongJiRewards();
    else if (c_tab.page === 'qiecuo') list.showTongJiLingQieChuoRewards();
    else list.showTongJiLingZhouFuRewards();
    // The window is fitted last, since the list has to hold its new rows by then.
    fitWindowToList(this.panel.body, comRankRewardList.list);
  }
}
