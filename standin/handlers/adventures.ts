/** People on the way, who give, barter and sell. */
import type { AdventureEventTaskDTO } from '../../src/proto/server';
import { Config, fail, give, type Handlers, type Items, long, number, type Player, push, spend } from '../game';

/** Kinds of the column `taskType`. */
const exchange = 2;
const purchase = 3;
/** The state of those who have gone for today. */
const gone = 2;

/** Who is behind an event: the rows of its hundred. */
function meet(player: Player, eventId: number, refreshTime = 0): AdventureEventTaskDTO {
  const offers = Config.Data.adventureEventTask.filter(({ id }) => Math.floor(id / 100) === eventId);
  const { id: taskId } = offers[Math.floor(player.world.random() * offers.length)];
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

export const handlers = {
  adventureEventTaskReceive(player, { adventureEventId = 0 }) {
    const { adventureEventTask: record } = player.allinfo;
    const { taskList = [], completeNum = 0 } = record ?? {};
    const place = taskList.findIndex((task) => task.adventureEventId === adventureEventId);
    const task = taskList[place] ?? fail('ErrAdventureNotFound');
    const { taskType, condition, reward, refreshTime: pause } = Config.getadventureEventTask(task.taskId!)!;
    if (taskType === purchase) fail('ErrAdventureNotFound');
    if (task.status === gone) fail('ErrTimesUsedUp');
    if (number(task.coolingTime) > player.world.now()) fail('ErrCDErr');
    if (taskType === exchange) spend(player, condition);
    const times = (task.refreshTime ?? 0) + 1;
    const next = meet(player, adventureEventId, times);
    if (times > Config.getadventureEvent(adventureEventId)!.refreshNum) next.status = gone;
    else next.coolingTime = long(player.world.now() + pause);
    taskList[place] = next;
    player.allinfo.adventureEventTask = { ...record, taskList, completeNum: completeNum + 1 };
    return { rewards: [{ items: give(player, reward as Items) }], task: player.allinfo.adventureEventTask };
  },
} satisfies Handlers;
