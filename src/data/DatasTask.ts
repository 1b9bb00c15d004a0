import { Config } from '../config';
import { encodeTaskType, type TaskDTO, type TaskUpDTO } from '../proto';
import { ConfigTools } from './ConfigTools';
import { Datas } from './Datas';

/** The player's tasks: main and realm tasks stand with the role, all others in groups. */
export class DatasTask {
  static updateTaskProgress(updates: readonly TaskUpDTO[] = []) {
    if (!Datas.allData) return;
    for (const { type = 'T_None', task = {} } of updates) {
      if (type === 'T_Main') Datas.role.mainTask = task;
      else put(type === 'T_Realm' ? Datas.role.realmTasks : begin(encodeTaskType[type]), task);
    }
  }

  /** The player's records of a group. Tasks that he has not begun may lack one. */
  static tasksOf(group: number): readonly TaskDTO[] {
    return Datas.allData.taskLists.find((list) => list.group === group)?.tasks ?? [];
  }

  /** The same for every task in the table, in its order. */
  static allTasksOf(group: number): TaskDTO[] {
    const known = DatasTask.tasksOf(group);
    return Config.getTask_group(group).map(({ id }) => known.find(({ taskId }) => taskId === id) ?? { taskId: id });
  }

  /** Done, and its reward waits. */
  static isClaimable(task: TaskDTO) {
    return !task.drawed && ConfigTools.isTaskFinished(task);
  }

  /** Still to be done. */
  static isOpen(task: TaskDTO) {
    return !task.drawed && !ConfigTools.isTaskFinished(task);
  }

  static updateTaskGroup(group: number, tasks: TaskDTO[] = []) {
    if (!Datas.allData) return;
    const known = Datas.allData.taskLists.find((list) => list.group === group);
    if (known) known.tasks = tasks;
    else Datas.allData.taskLists.push({ group, tasks });
  }

  /** How many tasks of the main line are done: those before the present one, or up to `target`. */
  static getFinishedMainTaskNum(target = -1) {
    const last = target === -1 ? (Datas.role.mainTask?.taskId ?? 0) - 1 : target;
    return Config.getTask_group(1).filter(({ id }) => id <= last).length;
  }

  /** A task of the guild waits for its reward. */
  static get gangHasCanGetedTask() {
    return [3, 4].some((group) => DatasTask.allTasksOf(group).some(DatasTask.isClaimable));
  }

  /** Claimable ones first, claimed ones last. */
  static sortTaskList(list: TaskDTO[]) {
    const place = (task: TaskDTO) => (task.drawed ? 2 : DatasTask.isClaimable(task) ? 0 : 1);
    return list.sort((a, b) => place(a) - place(b) || (a.taskId ?? 0) - (b.taskId ?? 0));
  }
}

/** A group begins with its first task. */
function begin(group: number) {
  const known = Datas.allData.taskLists.find((list) => list.group === group)?.tasks;
  if (known) return known;
  const tasks: TaskDTO[] = [];
  DatasTask.updateTaskGroup(group, tasks);
  return tasks;
}

function put(tasks: TaskDTO[], task: TaskDTO) {
  const at = tasks.findIndex(({ taskId }) => taskId === task.taskId);
  if (at < 0) tasks.push(task);
  else tasks[at] = task;
}
