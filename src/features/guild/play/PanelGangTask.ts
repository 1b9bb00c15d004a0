import { calls } from '../../../app';
import { Config, type TaskRow } from '../../../config';
import { ConfigTools, Datas, DatasTask } from '../../../data';
import type { KitObject } from '../../../kit';
import { ask, GameServerSenderNew } from '../../../net';
import { RewardAd } from '../../../platform';
import type { TaskDTO } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_PanelGangTask } from '../../../ui/views/Faction';
import { openHunt } from '../openHunt';
import { ComBoxInnerItemTip } from './ComBoxInnerItemTip';

/** Groups of the table `Task`. */
const daily = 3;
const boxes = 4;

const watching = 999;
/** Done at places of the guild, by the type of the task. */
const places: Record<number, (() => void) | undefined> = {
  61: openHunt,
  62: () => openPanel('PanelGangSecretShop'),
};

/** The player's records of a group, in the order of the table. What he has not begun has none yet. */
function tasksOf(group: number): TaskDTO[] {
  const known = Datas.allData.taskLists.find((list) => list.group === group)?.tasks ?? [];
  return Config.getTask_group(group).map(({ id }) => known.find(({ taskId }) => taskId === id) ?? { taskId: id });
}

const isDone = (task: TaskDTO) => !task.drawed && ConfigTools.isTaskFinished(task);
const claimable = (group: number) =>
  tasksOf(group)
    .filter(isDone)
    .map(({ taskId = 0 }) => taskId);

/** What the guild has to do today: tasks for each, and boxes that all have filled together. */
export class PanelGangTask extends Dialog<UI_PanelGangTask> {
  /** Their places are kept until the player has claimed something. */
  private order: number[] = [];

  protected override onInit() {
    const { listActivityTask, listDayTask } = this.panel.body;
    listActivityTask.itemRenderer = (i, box) => {
      const task = tasksOf(boxes)[i];
      box.data = task.taskId;
      box.tfValue.text = `${ConfigTools.getTaskNeedNum(task.taskId!)}`;
      box.c_state.page = task.drawed ? 'turnAfter' : isDone(task) ? 'open' : 'lock';
    };
    this.addStageListItemClick(listActivityTask, (box) => {
      if (box.c_state_is_open) ask(box, 'groupTaskCommit', boxes, claimable(boxes));
      else ComBoxInnerItemTip.show(box.data, box);
    });
    listDayTask.itemRenderer = (i, row) => {
      const task = tasksOf(daily).find(({ taskId }) => taskId === this.order[i])!;
      const { desc, award } = Config.getTask(this.order[i])!;
      const needed = ConfigTools.getTaskNeedNum(this.order[i]);
      row.data = task.taskId;
      row.tfIndex.text = desc;
      row.tfPro.setVars(Math.min(ConfigTools.getTaskFinishNum(task), needed), needed);
      row.c_state.page = task.drawed ? 'turnAfter' : isDone(task) ? 'yes' : 'no';
      row.list.itemRenderer = (i, goods) => goods.component.setItem(award[i]);
      row.list.numItems = award.length;
    };
    this.addStageListItemClick(listDayTask, (row, { initiator }) => {
      if (initiator === row.btnGet) this.claim(row.btnGet);
      else if (initiator === row.btnGo) go(Config.getTask(row.data)!);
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
    this.order = DatasTask.sortTaskList(tasksOf(daily)).map(({ taskId = 0 }) => taskId);
    this.panel.body.listDayTask.numItems = this.order.length;
  }

  override update() {
    const { listDayTask, barActivity, tfDayActivity } = this.panel.body;
    this.updateActivity();
    listDayTask.numItems = this.order.length;
    const tasks = tasksOf(boxes);
    barActivity.max = tasks.length;
    barActivity.value = tasks.filter((task) => task.drawed || isDone(task)).length;
    tfDayActivity.text = `${Datas.allData.gangdata.day?.activeCoin ?? 0}`;
  }

  /** One tap claims all that is done. */
  private async claim(button: KitObject) {
    if (await ask(button, 'groupTaskCommit', daily, claimable(daily))) this.updateNormal();
  }
}

/** To where a task is done. */
function go({ id, type }: TaskRow) {
  const place = places[type];
  if (type === watching) RewardAd.show((watched) => watched && complete());
  else if (place) place();
  else calls.guide?.on('gangTaskGo', id);
}

/** One video does for all tasks of its kind. */
function complete() {
  const known = Datas.allData.taskLists.find((list) => list.group === daily)?.tasks ?? [];
  const open = known.filter((task) => !task.drawed && !ConfigTools.isTaskFinished(task));
  const ids = open.map(({ taskId = 0 }) => taskId);
  GameServerSenderNew.specifyTaskCompletion(ids.filter((id) => Config.getTask(id)?.type === watching));
}
