/** People on the way, who give, barter and sell. */
import type { AdventureEventTaskDTO } from '../../src/proto/server';
import { Config, fail, type Handlers, type Items, long, number, type Player, push, rewardsOf, spend } from '../game';

/** Kinds of the column `taskType`. */
const exchange = 2;
const purchase = 3;
/** The state of those who have gone for today. */
const gone = 2;

/** Who is behind an event: the rows of its hundred. */
function meet(player: Player, eventId: number, refreshTime = 0): AdventureEventTaskDTO {
  const offers = Config.Data.adventureEventTask.filter(({ id }) => Math.floor(id / 100) === eventId);
  const { id: taskId } = player.world.oneOf(offers);
  return { adventureEventId: eventId, taskId, refreshTime };
}

/** Brings all adventures: when the feature opens, and every day. */
function meetAll(player: Player) {
  const { allinfo } = player;
  const taskList = Config.Data.adventureEvent.map(({ id }) => meet(player, id));
  allinfo.adventureEventTask = { ...allinfo.adventureEventTask, taskList };
  push(player, { adventureEventTaskNotify: { task: allinfo.adventureEventTask } });
}

/** Beginners have no adventures yet. */
export function start(player: Player) {
  const { limit } = Config.getsysOpen(Config.Data.ConstSysOpenId.QiYu)!;
  if (!player.allinfo.adventureEventTask && player.role.base.level >= limit[0][1]) meetAll(player);
}

export function newDay(player: Player) {
  if (player.allinfo.adventureEventTask) meetAll(player);
}

/** One is done: somebody else comes after a while, or nobody today. */
function goOn(player: Player, place: number) {
  const { taskList = [], completeNum = 0, ...record } = player.allinfo.adventureEventTask!;
  const { adventureEventId = 0, taskId = 0, refreshTime = 0 } = taskList[place];
  const times = refreshTime + 1;
  const next = meet(player, adventureEventId, times);
  if (times > Config.getadventureEvent(adventureEventId)!.refreshNum) next.status = gone;
  else next.coolingTime = long(player.world.now() + Config.getadventureEventTask(taskId)!.refreshTime);
  taskList[place] = next;
  player.allinfo.adventureEventTask = { ...record, taskList, completeNum: completeNum + 1 };
}

/** Somebody on the way has sold what he had. */
export function sold(player: Player, productId: number) {
  const { taskList = [] } = player.allinfo.adventureEventTask ?? {};
  const place = taskList.findIndex(({ taskId = 0 }) => {
    const { taskType, condition } = Config.getadventureEventTask(taskId) ?? {};
    return taskType === purchase && (condition as Items)[0]?.[0] === productId;
  });
  if (place < 0) return;
  goOn(player, place);
  push(player, { adventureEventTaskNotify: { task: player.allinfo.adventureEventTask } });
}

export const handlers = {
  adventureEventTaskReceive(player, { adventureEventId = 0 }) {
    const { adventureEventTask: record } = player.allinfo;
    const { taskList = [] } = record ?? {};
    const place = taskList.findIndex((task) => task.adventureEventId === adventureEventId);
    const task = taskList[place] ?? fail('ErrAdventureNotFound');
    const { taskType, condition, reward } = Config.getadventureEventTask(task.taskId!)!;
    if (taskType === purchase) fail('ErrAdventureNotFound');
    if (task.status === gone) fail('ErrTimesUsedUp');
    if (!player.world.isReached(number(task.coolingTime))) fail('ErrCDErr');
    if (taskType === exchange) spend(player, condition);
    goOn(player, place);
    return { rewards: rewardsOf(player, reward as Items), task: player.allinfo.adventureEventTask };
  },
} satisfies Handlers;
