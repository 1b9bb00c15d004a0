import { calls } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Datas, DatasTask } from '../../../data';
import type { KitObject } from '../../../kit';
import type { TaskDTO } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangTask } from '../../../ui/views/Faction';
import { claimTasks, go } from '../../../widgets/event/tasks';
import { openHunt } from '../openHunt';
import { ComBoxInnerItemTip } from './ComBoxInnerItemTip';

/** Groups of the table `Task`. */
const daily = 3;
const boxes = 4;

/** Done at places of the guild, by the type of the task. */
const places: Record<number, (() => void) | undefined> = {
  61: openHunt,
  62: () => openPanel('PanelGangSecretShop'),
};

/** What the guild has to do today: tasks for each, and boxes that all have filled together. */
export class PanelGangTask extends Dialog<UI_PanelGangTask> {
  /** Their places are kept until the player has claimed something. */
  private order: number[] = [];

  protected override onInit() {
    const { listActivityTask, listDayTask } = this.panel.body;
    listActivityTask.itemRenderer = (i, box) => {
      const task = DatasTask.allTasksOf(boxes)[i];
      box.data = task.taskId;
      box.tfValue.text = `${ConfigTools.getTaskNeedNum(task.taskId!)}`;
      box.c_state.page = task.drawed ? 'turnAfter' : DatasTask.isClaimable(task) ? 'open' : 'lock';
    };
    this.addStageListItemClick(listActivityTask, (box) => {
      if (box.c_state_is_open) claimTasks(box, boxes);
      else ComBoxInnerItemTip.show(box.data, box);
    });
    listDayTask.itemRenderer = (i, row) => {
      const task = DatasTask.allTasksOf(daily).find(({ taskId }) => taskId === this.order[i])!;
      const { desc, award } = Config.getTask(this.order[i])!;
      const needed = ConfigTools.getTaskNeedNum(this.order[i]);
      row.data = task.taskId;
      row.tfIndex.text = desc;
      row.tfPro.setVars(Math.min(ConfigTools.getTaskFinishNum(task), needed), needed);
      row.c_state.page = task.drawed ? 'turnAfter' : DatasTask.isClaimable(task) ? 'yes' : 'no';
      row.list.itemRenderer = (i, goods) => goods.component.setItem(award[i]);
      row.list.numItems = award.length;
    };
    this.addStageListItemClick(listDayTask, (row, { initiator }) => {
      if (initiator === row.btnGet) this.claim(row.btnGet);
      else if (initiator === row.btnGo) go(row.btnGo, { taskId: row.data }, daily, leadInGuild);
    });
  }

  protected override onShown() {
    this.updateNormal();
    super.onShown();
  }

  updateActivity() {
    this.panel.body.listActivityTask.numItems = Config.getTask_group(boxes).length;
  }

  /** Puts what can be claimed first, and what is claimed last. */
  updateNormal() {
    this.order = DatasTask.sortTaskList(DatasTask.allTasksOf(daily)).map(({ taskId = 0 }) => taskId);
    this.panel.body.listDayTask.numItems = this.order.length;
  }

  override update() {
    const { listDayTask, barActivity, tfDayActivity } = this.panel.body;
    this.updateActivity();
    listDayTask.numItems = this.order.length;
    const tasks = DatasTask.allTasksOf(boxes);
    barActivity.max = tasks.length;
    barActivity.value = tasks.filter((task) => task.drawed || DatasTask.isClaimable(task)).length;
    tfDayActivity.text = `${Datas.allData.gangdata.day?.activeCoin ?? 0}`;
  }

  /** One tap claims all that is done. */
  private async claim(button: KitObject) {
    if (await claimTasks(button, daily)) this.updateNormal();
  }
}

/** To where a task is done. */
function leadInGuild({ taskId = 0 }: TaskDTO) {
  const place = places[Config.getTask(taskId)!.type];
  if (place) place();
  else calls.guide?.on('gangTaskGo', taskId);
  return true;
}
