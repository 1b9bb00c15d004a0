import { DateTimeTools, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';

type Task = (typeof Config.Data.SouthGateTask)[number];

/** The stage in which those who take part fight each other. */
const season = 3;

/** The player is one of those who fight just now. */
export function isFighting() {
  const { isJoin, stage } = Datas.allData.cricketServerSouthGateInfo ?? {};
  return !!isJoin && stage === season;
}

/** How far the player is with a task. */
export function stateOf({ id, dateType, needNum }: Task) {
  const { dailyTask, weeklyTask } = Datas.allData.cricketUserSouthGateInfo ?? {};
  const { progress = 0, drawed = false } =
    (dateType ? weeklyTask : dailyTask)?.find(({ taskId }) => taskId === id) ?? {};
  return {
    progress: Math.min(progress, needNum),
    page: drawed ? 'geted' : progress >= needNum ? 'yes' : 'no',
  } as const;
}

export const hasFinishedTask = () => Config.Data.SouthGateTask.some((task) => stateOf(task).page === 'yes');

/** Until the next stage begins. */
export function timeLeft() {
  const end = LongTools.toNumber(Datas.allData.cricketServerSouthGateInfo?.stageEndTime);
  return DateTimeTools.getSecFormatHHmmssByDayHour(Math.max(end - ServerTime.getServerTime(), 0));
}
