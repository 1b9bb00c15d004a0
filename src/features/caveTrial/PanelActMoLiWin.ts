/*
 * Shows score, rank and items of one attempt, filled in by a single setData, until a tap outside
 * comBg closes the panel.
 */
import { BasePanel, ListRender, PanelManager } from '../../ui';
import type { UI_PanelActMoLiWin } from '../../ui/views/Activity';
import { notListed } from '../../widgets/rank/rankings';
import type { Result } from './PanelActMoLiAni';
import { trialNow } from './rules';

/** What an attempt was worth. */
export class PanelActMoLiWin extends BasePanel<UI_PanelActMoLiWin> {
  protected override onInit() {
    this.addStageClickBeside(this.panel.comBg, () => PanelManager.disposePanelByKey('PanelActMoLiWin'));
  }

  setData({ score, items, rank }: Result) {
    const { tfRank, tfNumber, c_state, list } = this.panel;
    c_state.page = 'yes';
    tfNumber.setVars(score);
    // A rank of 0 counts as none: the last known one stands in, and notListed if that is 0 too.
    tfRank.setVars(rank || trialNow().rank || notListed);
    ListRender.render_UI_ComBagInnerItem(
      list,
      items.map(({ tplId = 0, count }) => [tplId, count]),
    );
  }
}
