/*
 * Lists the configured tasks with the player's progress and sends a claim when the button of a row
 * is tapped. Each update joins the tasks with stateOf and sorts them afresh, so a claimed task
 * moves down once the new record has been stored.
 */
import { Config } from '../../config';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelCuzhiNanTask } from '../../ui/views/CuZhi';
import { fitWindowToList } from '../../widgets/fit';
import { stateOf } from './rules';

/** What can be claimed comes first, what has been claimed last. */
const order = { yes: 0, no: 1, geted: 2 };

/** What there is to do at the South Gate, by day and by week. */
export class PanelCuzhiNanTask extends Dialog<UI_PanelCuzhiNanTask> {
  protected override onInit() {
    this.addStageListItemClick(this.panel.body.list, (row, { initiator }) => {
      // Taps elsewhere on the row do nothing. The id in row.data was put there by the renderer in
      // update.
      if (initiator === row.btnGet) ask(row.btnGet, 'cricketSouthGateTask', row.data);
    });
  }

  override update() {
    const { list } = this.panel.body;
    // Equal states fall back to the id: with 1 claimed, 2 unfinished and 3 and 4 claimable, the
    // order is 3, 4, 2, 1.
    const tasks = Config.Data.SouthGateTask.map((task) => ({ ...task, ...stateOf(task) })).sort(
      (one, other) => order[one.page] - order[other.page] || one.id - other.id,
    );
    list.itemRenderer = (i, row) => {
      const { id, desc, needNum, award, progress, page } = tasks[i];
      row.data = id;
      row.c_state.page = page;
      row.c_number.page = award.length > 1 ? 'two' : 'one';
      row.tfName.text = desc;
      row.tfProgress.setVars(progress, needNum);
      Object.assign(row.bar, { max: needNum, value: progress });
      ListRender.render_UI_ComFundIcon(row.listReward, award);
    };
    list.numItems = tasks.length;
    fitWindowToList(this.panel.body, list);
  }
}
