/*
 * Applies server messages about experience, power, items, tasks, records and activities to
 * `Datas`, then tells the rest of the game. Open screens are refreshed directly, while `netEvents`
 * reaches those who listen for changed items or activities. Handlers that bring rewards show them
 * last, after the state is up to date. Task updates that come in bursts share one delayed
 * `activities` event through the timer in `swarm`.
 */
import { calls, GameEvents, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, DatasTask } from '../../data';
import { timer } from '../../engine';
import type { TaskDTO } from '../../proto';
import { openPanel, PanelNames, refreshPanel, shownPanel } from '../../ui';
import { netEvents } from '../netEvents';
import { questions } from '../questions';
import { showItems, showRewards } from '../rewards';
import type { Handlers } from '../ServerMsgListener';
import { refreshLookDots } from './looks';

/** Screens with a list of tasks. */
const taskScreens = [
  PanelNames.PanelTupo,
  PanelNames.PanelGangTask,
  PanelNames.PanelActOpenServerFest,
  PanelNames.PanelActLinMo,
  PanelNames.PanelAcCuZhiWuDe,
];
/** Screens with a list of tasks on their page "task". */
const withTaskPage = ['PanelActShouYe', 'PanelActMoLi', 'PanelActZhanBu', 'PanelActFuYuan'] as const;

/** `isPart`: only the progress of tasks has changed, which the other pages do not show. */
function refreshTasks(isPart = false) {
  taskScreens.forEach(refreshPanel);
  // For partial changes a closed screen is skipped as well, since its page is undefined and so not
  // "task".
  for (const key of withTaskPage) if (!isPart || shownPanel(key)?.panel.body.c_tab.page === 'task') refreshPanel(key);
}

/** Screens that show item counts and can stay open below those that change them. */
const withItems = [PanelNames.PanelItemFrom, PanelNames.PanelTongRenMap];

/** Item types of titles, skins, portraits and frames. */
const looks = [13, 20, 21];

/** Debounce of `activities` in ms, since tasks are updated in bursts. */
const quiet = 500;
/**
 * Handle of the pending `activities` timer, kept between messages so that the next one can cancel
 * it.
 */
let swarm = 0;

/**
 * Marks the task objects of the state in place, so there is nothing to store afterwards. A missing
 * list counts as empty and changes nothing.
 */
const markDrawn = (tasks: readonly TaskDTO[] = [], ids: readonly number[] = []) => {
  for (const task of tasks) if (ids.includes(task.taskId!)) task.drawed = true;
};

/** Level, power, tasks and the bag. */
export const progress = {
  NotifyExp({ exp = 0 }) {
    Datas.role.base.exp = exp;
  },

  NotifyLevelUp({ level = 0, exp = 0 }) {
    Object.assign(Datas.role.base, { level, exp });
    Datas.roleBase.level = level;
    calls.platform?.reached('LevelUp', { level });
  },

  NotifyPower({ power, playerProps }) {
    if (playerProps) Datas.allData.playerProps = playerProps;
    // A power of 0 counts as not sent and keeps the old value.
    if (power) Datas.role.base.power = power;
  },

  /** If the player card has requested the properties, it shows them itself. */
  TempProp() {
    if (Datas.cardAsksProps) return;
    if (shownPanel('PanelTongRenAttribute')) refreshPanel('PanelTongRenAttribute');
    else if (!questions.isLeft('tempProp')) openPanel('PanelAttribute');
  },

  NotifyItem({ items = [] }) {
    if (!Datas.allData) return;
    // `count` is the new total, not a difference: with 3 held, a message of 5 gives `pre` 3 and
    // `now` 5. `pre` must be read before the item is overwritten. An item that drops to zero stays
    // in the list.
    const changes = items.map(({ tplId: id = 0, count: now = LongTools.numberToLong(0) }) => {
      const item = Datas.allData.items.find(({ tplId }) => tplId === id);
      const pre = item?.count ?? LongTools.numberToLong(0);
      if (item) item.count = now;
      else Datas.allData.items.push({ tplId: id, count: now });
      return { id, pre, now };
    });
    // Events go out only after all items are written, so that no listener sees a half-updated bag.
    for (const { id, pre, now } of changes) GameEvents.emitItemChange(id, { pre, now });
    if (changes.some(({ id }) => looks.includes(Config.getItem(id)?.type ?? 0))) refreshLookDots();
    netEvents.emit('items', changes);
    withItems.forEach(refreshPanel);
  },

  NotifyTask({ tasks }) {
    DatasTask.updateTaskProgress(tasks);
    refreshTasks(true);
    // Each message restarts the wait: updates at 0, 300 and 700 ms lead to a single event at 1200
    // ms.
    timer.cancel(swarm);
    swarm = timer.once(quiet, () => netEvents.emit('activities'));
  },

  NotifyResetGroupTask({ groupTask: { group = 0, tasks } = {} }) {
    DatasTask.updateTaskGroup(group, tasks);
    refreshTasks();
  },

  MainTaskCommit({ next, rewards }) {
    // Must run before `mainTask` is overwritten, since it checks the task just finished, not the
    // next one.
    if (Datas.role.mainTask?.taskId === Config.Data.ConstClient.bvAdqTaskTutorialFinish)
      calls.platform?.reached('TutorialFinish');
    Datas.role.mainTask = next;
    showRewards(rewards);
  },

  RealmTaskCommit({ taskId, items }) {
    markDrawn(Datas.role.realmTasks, taskId);
    refreshPanel('PanelTupo');
    showItems(items);
  },

  GroupTaskCommit({ group, taskIds, items }) {
    markDrawn(Datas.allData.taskLists.find((list) => list.group === group)?.tasks, taskIds);
    refreshTasks();
    netEvents.emit('activities');
    showItems(items);
  },

  RealmTargetReward({ rewards, realmTargetRewardInfo }) {
    Datas.updateAllData({ realmTargetRewardInfo });
    refreshPanel('PanelActRoleAward');
    netEvents.emit('activities');
    showRewards(rewards);
  },

  ReceiveExerciseAward({ rewards }) {
    Datas.exerciseInfo.GainItemCount = [];
    showRewards(rewards);
  },

  NotifyNumberRecord: ({ numberRecord }) => Datas.setNumberRecorder(numberRecord),

  NotifyTimeRecord({ timeRecord }) {
    Datas.setTimeRecorder(timeRecord);
    refreshPanel('PanelActPayCardMonth');
  },

  ActivityServerInfoNotify({ activityIsOpen }) {
    if (!activityIsOpen || !Datas.allData) return;
    const others = Datas.allData.activityIsOpen?.filter(
      ({ activityType }) => activityType !== activityIsOpen.activityType,
    );
    // The message describes one activity, so the others are kept and an older entry of the same
    // type is dropped. Types A, B, C with news of B become A, C, B.
    Datas.allData.activityIsOpen = [...(others ?? []), activityIsOpen];
    netEvents.emit('activities');
  },
} satisfies Handlers;
