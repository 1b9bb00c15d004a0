import type { GroupTaskList, TaskDTO, TaskType } from '../../src/proto/server';
import { decodeTaskType } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  known,
  long,
  merge,
  number,
  onlyDevelopers,
  type Player,
  push,
  spend,
  store,
  sum,
} from '../game';
import { guildOf } from '../guilds';
import { forgeGift } from '../smith';

/** Stands for a piece of gear. */
const gift = 4030010;

/** What tasks ask for, by the column `type` of the table `Task`. */
export const Deed = {
  exercise: 1,
  level: 2,
  stage: 3,
  forgeLevel: 4,
  forging: 5,
  realm: 9,
  box: 12,
  tower: 26,
  share: 28,
  companions: 31,
  eliteStage: 52,
  arts: 53,
  /** What all members of the guild have done today, the hunt for its boss, haggling in its secret shop. */
  guildWork: 60,
  guildHunt: 61,
  haggling: 62,
  /** Arts that teach in the schools at a time. */
  teaching: 63,
  advertisement: 999,
} as const;
type Deed = (typeof Deed)[keyof typeof Deed];

/** What is reached stays reached, also for tasks that come later. */
const heights = store(() => new Map<number, number>());

/** The player has done something so many times more: `did(player, Deed.forging)`. */
export const did = (player: Player, deed: Deed, times = 1) => advance(player, deed, (progress) => progress + times);

/** Something stands at `value` now, and was perhaps higher before. */
export const standsAt = (player: Player, deed: Deed, value: number) => advance(player, deed, () => value);

/** The player has got as far as `value`: a level, or the id of a stage or a realm. */
export function reached(player: Player, deed: Deed, value: number) {
  heights(player).set(deed, Math.max(value, heights(player).get(deed) ?? 0));
  advance(player, deed, (progress) => Math.max(progress, value));
}

export const newTask = (player: Player, taskId: number): TaskDTO => ({
  taskId,
  progress: long(heights(player).get(Config.getTask(taskId)?.type ?? 0) ?? 0),
});

/** The tasks of an event or a day begin anew. */
export function beginTasks(player: Player, group: number) {
  const tasks = Config.getTask_group(group).map(({ id }) => newTask(player, id));
  const known = player.allinfo.taskLists.find((list) => list.group === group);
  if (known) known.tasks = tasks;
  else player.allinfo.taskLists.push({ group, tasks });
  push(player, { notifyResetGroupTask: { groupTask: { group, tasks } } });
}

function advance(player: Player, deed: Deed, change: (progress: number) => number) {
  const tasks = openTasks(player).filter(({ task }) => Config.getTask(task.taskId!)?.type === deed);
  for (const { task } of tasks) task.progress = long(change(number(task.progress)));
  if (tasks.length) push(player, { notifyTask: { tasks } });
}

/** As if everything had been done that the open tasks ask for. */
export function finishTasks(player: Player) {
  const tasks = openTasks(player);
  for (const { task } of tasks) task.progress = long(Config.getTask(task.taskId!)!.needNum[0]);
}

function openTasks({ role, allinfo }: Player) {
  const lists: [TaskType | undefined, TaskDTO[]][] = [
    ['T_Main', role.mainTask ? [role.mainTask] : []],
    ['T_Realm', role.realmTasks],
    ...allinfo.taskLists.map(({ group, tasks = [] }: GroupTaskList): [TaskType | undefined, TaskDTO[]] => [
      decodeTaskType[group!],
      tasks,
    ]),
  ];
  return lists.flatMap(([type, tasks]) => tasks.filter(({ drawed }) => !drawed).map((task) => ({ type, task })));
}

const isFinished = ({ taskId, progress }: TaskDTO) => number(progress) >= Config.getTask(taskId!)!.needNum[0];

/** What finished tasks bring, once: all of them, or none. */
function draw(list: readonly TaskDTO[], ids: readonly number[]) {
  const tasks = [...new Set(ids)].map((id) => list.find(({ taskId }) => taskId === id) ?? fail('ErrTaskNotFound'));
  const awards = tasks.flatMap((task) => {
    if (task.drawed) fail('ErrTaskRewardDrawn');
    if (!isFinished(task)) fail('ErrTaskNotFinished');
    return Config.getTask(task.taskId!)!.award as Items;
  });
  for (const task of tasks) task.drawed = true;
  return merge(awards);
}

const listOf = ({ allinfo }: Player, group?: number) =>
  allinfo.taskLists.find((list) => list.group === group)?.tasks ?? [];

const [guildWork, guildExperience, festivalPoints] = [4010290, 4010300, 4010100];

/** The guild's work in finished tasks whose rewards he has not taken. */
export const workLeftOf = (player: Player, group: number) =>
  sum(
    listOf(player, group)
      .filter((task) => !task.drawed && isFinished(task))
      .flatMap(({ taskId }) => Config.getTask(taskId!)!.award as Items)
      .map(([item, count]) => (item === guildWork ? count : 0)),
  );

/**
 * For `sendOn`, before the tasks of an event or a day begin anew: what the finished ones bring that he has not taken.
 * Points count at once. Who has not reached the level of the `activity` has never seen its tasks.
 */
export function leftOf(player: Player, group: number, activity?: number): Items {
  if (player.role.base.level < (Config.getActivityList(activity ?? 0)?.showLevel ?? 0)) return [];
  const tasks = listOf(player, group);
  const due = tasks.filter((task) => !task.drawed && isFinished(task)).map(({ taskId }) => taskId!);
  const awards = draw(tasks, due);
  const points = [guildWork, guildExperience, festivalPoints, Config.Data.ConstItemId.FuYuanJiFen];
  const isPoint = ([item]: readonly number[]) => points.includes(item);
  give(player, awards.filter(isPoint));
  if (player.allinfo.gangdata.gang) guildOf(player).earn(player, awards);
  return awards.filter((award) => !isPoint(award));
}

export const handlers = {
  mainTaskCommit(player) {
    const { role } = player;
    const task = role.mainTask ?? fail('ErrTaskNotFound');
    const items = give(player, draw([task], [task.taskId!]));
    const gifts = items.filter(({ tplId }) => tplId === gift).map(() => forgeGift(player));
    spend(player, [[gift, gifts.length]]);
    const next = Config.getTask_group(1).find(({ id }) => id > task.taskId!);
    role.mainTask = next && newTask(player, next.id);
    return { next: role.mainTask, rewards: [{ items, equips: gifts }] };
  },

  setMainTask(player, { taskId = 0 }) {
    onlyDevelopers(player);
    player.role.mainTask = newTask(player, known(Config.getTask(taskId)).id);
    return { taskId };
  },

  realmTaskCommit: (player, { taskId = [] }) => ({ taskId, items: give(player, draw(player.role.realmTasks, taskId)) }),

  groupTaskCommit(player, { group, taskIds = [] }) {
    const awards = draw(listOf(player, group), taskIds);
    if (player.allinfo.gangdata.gang) guildOf(player).earn(player, awards);
    return { group, taskIds, items: give(player, awards) };
  },

  /** Only what the client alone can know of. */
  specifyTaskCompletion(player, { taskId = [] }) {
    const told: number[] = [Deed.share, Deed.advertisement];
    const tasks = openTasks(player).filter(({ task }) => taskId.includes(task.taskId!));
    for (const { task } of tasks) {
      const { type, needNum } = Config.getTask(task.taskId!)!;
      if (!told.includes(type)) fail('ErrParam');
      task.progress = long(needNum[0]);
    }
    push(player, { notifyTask: { tasks } });
    return {};
  },
} satisfies Handlers;

export function start(player: Player) {
  reached(player, Deed.level, player.role.base.level);
  reached(player, Deed.realm, player.role.base.realmId);
  reached(player, Deed.arts, player.allinfo.skill.skills.length);
}

export const commands: Record<string, Command> = {
  GmFinishTasks: {
    page: '角色',
    rows: () => [{ name: '任务', tips: '手上的任务都算做完，等着领赏', choices: [['做完', '']] }],
    run: finishTasks,
  },
};
