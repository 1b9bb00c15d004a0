/*
 * Lists the player's own reward for each spring and lets him claim those he has won. Each state is
 * worked out anew from `Datas.allData`, so a refresh after a claim is enough to change the row and
 * scroll on to the next.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelYyqReward } from '../../ui/views/FightYyq';

/** What the springs have for the player once he has won them. */
export class PanelYyqReward extends Dialog<UI_PanelYyqReward> {
  protected override onInit() {
    super.onInit();
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { id, stageReward } = Config.Data.YueYaQuanLevelReward[i];
      row.tfTitle.setVars(id);
      row.btnGet.data = id;
      row.c_state.page = stateOf(id);
      ListRender.render_UI_ComItemIcon(row.listRewards, stageReward as [number, number][]);
    };
    this.addStageListItemClick(list, ({ btnGet }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'yueYaSpringAward', btnGet.data, 1);
    });
  }

  /** Begins where something is left to do. */
  override update() {
    const { list } = this.panel.body;
    const rows = Config.Data.YueYaQuanLevelReward;
    list.numItems = rows.length;
    // When everything is claimed `findIndex` gives -1, and the list begins at the top.
    list.scrollTo(
      Math.max(
        rows.findIndex(({ id }) => stateOf(id) !== 'geted'),
        0,
      ),
    );
  }
}

/**
 * With `stageId` 3 and spring 1 claimed, 1 is 'geted', 2 and 3 are 'waitGet' and 4 is
 * 'notComplete'. This needs ids that rise along the way.
 */
function stateOf(stage: number) {
  const { stageId = 0, stagePersonRank } = Datas.allData.yueYaSpringGamerInfo;
  if (stage > stageId) return 'notComplete';
  return stagePersonRank.includes(stage) ? 'geted' : 'waitGet';
}
