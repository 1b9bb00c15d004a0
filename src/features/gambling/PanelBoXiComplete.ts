/*
 * Lists the event's tasks with progress and rewards, those ready to claim on top. `update`
 * rebuilds and sorts `tasks` before it sets the list's length, since the renderer reads them by
 * index.
 */
import { Config } from '../../config';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelBoXiComplete } from '../../ui/views/CuZhi';
import { taskOf } from './rules';

/** What can be done in the event; one tap claims all that is done. */
export class PanelBoXiComplete extends Dialog<UI_PanelBoXiComplete> {
  private tasks: ReturnType<typeof taskOf>[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, view) => {
      const { row, progress, drawed, isDone } = this.tasks[i];
      // Progress is capped for display: 12 of 10 shows as 10 of 10.
      const done = Math.min(progress, row.needNum);
      view.tfName.setVars(row.desc);
      view.tfProgress.setVars(done, row.needNum);
      Object.assign(view.bar, { max: row.needNum, value: done });
      view.c_state.page = drawed ? 'geted' : isDone ? 'yes' : 'no';
      ListRender.render_UI_ComFundIcon(view.listReward, row.award);
    };
    this.addStageListItemClick(list, ({ btnGet }, { initiator }) => {
      if (initiator === btnGet) ask(btnGet, 'cricketGamblingTaskReceive');
    });
  }

  override update() {
    // Ready tasks get 0, unfinished ones 1 and claimed ones 2; equal places are ordered by id.
    const place = ({ drawed, isDone }: ReturnType<typeof taskOf>) => (drawed ? 2 : isDone ? 0 : 1);
    this.tasks = Config.Data.CricketFightTask.map(taskOf).sort((a, b) => place(a) - place(b) || a.row.id - b.row.id);
    this.panel.body.list.numItems = this.tasks.length;
  }
}
