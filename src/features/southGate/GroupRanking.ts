import type { GamerCricketSouthGateRankInfoS2C } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelCuzhiNanRuanke, UI_PanelCuzhiNanRuankePro } from '../../ui/views/CuZhi';

/** A ranking of the tournament; it says that it waits until the server has told. */
export class GroupRanking<V extends UI_PanelCuzhiNanRuanke | UI_PanelCuzhiNanRuankePro> extends Dialog<V> {
  setRankData(ranking: GamerCricketSouthGateRankInfoS2C) {
    this.panel.body.comRankList.component.showNanMenQiXi(ranking);
  }
}
