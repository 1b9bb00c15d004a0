import { calls, toast } from '../../app';
import { Config } from '../../config';
import { ConfigTools, Datas, DatasTask } from '../../data';
import type { Component, KitObject, List, ProgressBar, TextField } from '../../kit';
import { ask } from '../../net';
import { platformEnv, RewardAd, share } from '../../platform';
import type { TaskDTO } from '../../proto';
import { type BasePanel, ListRender } from '../../ui';
import type { UI_ComTask } from '../../ui/views/Activity';
import { PanelAlert } from '../dialogs';

/** What the rows of events have in common; some show a bar. */
type Row = Component &
  Pick<UI_ComTask, 'c_state' | 'tfName' | 'btnGet'> & {
    listReward: List;
    btnGoing?: KitObject;
    tfProgress?: TextField;
    bar?: ProgressBar;
  };

/** Types of tasks that the client reports as done: a video was watched, the game was shared. */
const watching = 999;
const sharing = 28;

/** Tasks of a group that have a row; the others are nothing to show. */
const tasksOf = (group: number) => DatasTask.tasksOf(group).filter(({ taskId }) => Config.getTask(taskId!));

const idsOf = (tasks: readonly TaskDTO[]) => tasks.map(({ taskId = 0 }) => taskId);

/** Something can be claimed among the tasks of a group. */
export const hasFinishedTask = (group: number) => !!Datas.allData && tasksOf(group).some(DatasTask.isClaimable);

/**
 * The tab of an event's tasks. In `onInit` of the screen: `this.tasks = new TaskList(this, body.listTask, 11)`, in
 * `update()`: `this.tasks.update()`. Screens with several groups set `group` before.
 */
export class TaskList<View extends Row> {
  private tasks: TaskDTO[] = [];

  constructor(
    screen: BasePanel<Component>,
    private readonly list: List<View>,
    public group = 0,
    /** Leads to where a task is done, if the screen knows better. */
    private readonly lead?: (task: TaskDTO) => boolean,
  ) {
    list.itemRenderer = (i, row) => drawTask(row, this.tasks[i]);
    screen.addStageListItemClick(list, (row, { initiator }) => {
      if (initiator === row.btnGet) claimTasks(row.btnGet, this.group);
      else if (row.btnGoing && initiator === row.btnGoing) go(row.btnGoing, row.data, this.group, this.lead);
    });
  }

  update() {
    this.tasks = DatasTask.sortTaskList(tasksOf(this.group));
    this.list.numItems = this.tasks.length;
  }
}

/** One tap claims all that is done. */
export const claimTasks = (button: KitObject, group: number) =>
  ask(button, 'groupTaskCommit', group, idsOf(tasksOf(group).filter(DatasTask.isClaimable)));

/** Fills a row with a task. */
export function drawTask(row: Row, task: TaskDTO) {
  const { desc, award } = Config.getTask(task.taskId!)!;
  const needed = ConfigTools.getTaskNeedNum(task.taskId!);
  const done = Math.min(ConfigTools.getTaskFinishNum(task), needed);
  row.data = task;
  row.tfName.setVars(desc);
  row.tfProgress?.setVars(done, needed);
  if (row.bar) Object.assign(row.bar, { max: needed, value: done });
  ListRender.render_UI_ComFundIcon(row.listReward, award);
  row.c_state.page = task.drawed ? 'geted' : done >= needed ? 'yes' : 'no';
}

/** Leads to where a task is done, or does it. */
export function go(button: KitObject, task: TaskDTO, group: number, lead?: (task: TaskDTO) => boolean) {
  const { taskId = 0 } = task;
  const { type } = Config.getTask(taskId)!;
  if (type === watching) RewardAd.show((watched) => watched && complete(button, group, type));
  else if (type === sharing) tellFriends(() => complete(button, group, type));
  else if (!lead?.(task)) calls.guide?.on('openServerFestTaskGo', taskId);
}

/** Browsers cannot share the game: there a dialog simulates it. */
function tellFriends(onShared: () => void) {
  const fail = () => toast('分享失败!');
  if (platformEnv.isH5) PanelAlert.showWithContents(['模拟分享', '分享中...', '成功返回', '失败返回'], onShared, fail);
  else share(onShared);
}

/** One video, or one share, completes all tasks of the type. */
function complete(button: KitObject, group: number, kind: number) {
  const open = tasksOf(group).filter(DatasTask.isOpen);
  const ids = idsOf(open.filter(({ taskId }) => Config.getTask(taskId!)!.type === kind));
  if (ids.length) ask(button, 'specifyTaskCompletion', ids);
}
