import { calls } from '../../app';
import { Config } from '../../config';
import {
  boxCapacity,
  boxCount,
  ConfigTools,
  DataEquip,
  DataGuide,
  Datas,
  DatasActivity,
  DatasExtKungfu,
  DatasTask,
} from '../../data';
import { PlatformCommon } from '../../platform';
import type { TaskDTO } from '../../proto';
import { madePanel, PanelManager } from '../../ui';

/** What a word in a row of `GuideList` stands for. */
export function meaningOf(table: 'GuideAction' | 'GuideEvent' | 'GuideLimit', word: string) {
  const words = Object.entries<string>({ ...Config.Data[table] });
  return words.find(([, name]) => name === word)?.[0] ?? word;
}

/** Whether a condition holds, for its values; `task` is the one that the player has asked the way to. */
type Condition = (values: readonly string[], task?: number) => boolean;

const not =
  (condition: Condition): Condition =>
  (...given) =>
    !condition(...given);

/** Compares a number of the player with the first value. */
const compare =
  (holds: (now: number, value: number) => boolean, now: () => number): Condition =>
  ([value]) =>
    holds(now(), Number(value));
const equals = (now: number, value: number) => now === value;
const isBelow = (now: number, value: number) => now < value;
const isAbove = (now: number, value: number) => now > value;
const reaches = (now: number, value: number) => now >= value;

const home = () => madePanel('PanelMain')?.panel;
const level = () => Datas.role.base.level;

/** Nothing is missing behind the last level, either. */
export const isExpFull = () => Datas.isExpFull || !Config.getRoleExp(level());

/** The last realm has no trials, and no other one above it. */
export function canReamlUp() {
  const { realmTasks } = Datas.role;
  return realmTasks.length > 0 && realmTasks.every(({ drawed }) => drawed) && isExpFull();
}

const isMainTaskDone: Condition = () => !!Datas.role.mainTask && ConfigTools.isTaskFinished(Datas.role.mainTask);

/** The button for the next level calls for the player. */
function canLevelUp() {
  const button = home()?.comRankLevel.btnJi;
  const page = (name: string) => button?.controller(name)?.page;
  return page('c_hint') === 'yes' && page('c_state') !== 'meiman';
}

// Tasks

const mainLine = 1;
const trials = 2;

const tasksOf = (group: number): readonly TaskDTO[] =>
  group === trials ? Datas.role.realmTasks : DatasTask.tasksOf(group);

const firstOpen = (tasks: readonly TaskDTO[]) => tasks.find(DatasTask.isOpen)?.taskId;

/** The place counts from 1; without one it is the first task that is still open. */
function findTask(group: number, place?: string, asked?: number) {
  if (group === mainLine) return Datas.role.mainTask?.taskId;
  const tasks = tasksOf(group);
  const index = Number(place ?? -1);
  if (group !== trials && (asked || index < -1)) return asked ?? -index;
  return index < 0 ? firstOpen(tasks) : tasks[Math.max(index - 1, 0)]?.taskId;
}

const isTaskOfType: Condition = ([group, type, place], asked) =>
  Config.getTask(findTask(Number(group), place, asked) ?? 0)?.type === Number(type);

const isTaskFinished: Condition = ([group, task]) => {
  if (Number(group) === mainLine) return (Datas.role.mainTask?.taskId ?? 0) > Number(task);
  const tasks = tasksOf(Number(group));
  // The last realm has no trials.
  return (Number(group) === trials && !tasks.length) || tasks.some(({ taskId = 0 }) => taskId <= Number(task));
};

// Activities

type Activity = keyof typeof Config.Data.ConstActivityId;

const isOpen = (...names: Activity[]) =>
  names.some((name) => DatasActivity.isActivityBaseOpen(Config.Data.ConstActivityId[name]));

/** Of events the server has a word of its own, too. All others have an entry at home while they are open. */
const activities: Record<string, (() => boolean) | undefined> = {
  ShiWang: () => isOpen('ShiWang') && !!Datas.allData.lionKingServerInfo?.isOpen,
  CuZhiBoXi: () => isOpen('CricketFight') && !!Datas.allData.cricketGamblingServerInfo?.isOpen,
  DaMoYuan: () => isOpen('BronzeMen') && !!Datas.allData.tongRenXiangServerInfo?.isOpen,
  ZhenLong: () => isOpen('ChessWar', 'ChessWarFirst') && !!Datas.allData.chessWarInfo?.isOpen,
  ZhaoShi: () => isOpen('ZhaoShiShouYe') && DatasActivity.isHeld('ZHAOSHI'),
  LingDong: () => isOpen('LingDongKaoYan') && DatasActivity.isHeld('MOLI'),
  LinMo: () => isOpen('LinMoLingWu') && DatasActivity.isHeld('LINMO'),
  FuYuan: () => isOpen('FuYuanRenWu'),
  QiYao: () => isOpen('QiYaoBaoGeNew'),
};

const hasActivity: Condition = ([name]) => {
  const entries = home()?.comActivityEnter.listActivityEnter;
  if (PlatformCommon.needHidePayEntry || !entries) return false;
  return activities[name]?.() ?? !!entries.child(`hd${name}`);
};

/** Conditions that can be asked before there is a role. */
export const general: readonly string[] = [
  'inPanel',
  'inExercise',
  'notExecise',
  'inForge',
  'notForge',
  'hasCtrlEquip',
  'noCtrlEquip',
];

const isForging: Condition = () => !!calls.forge?.isForging();
const hasPiece: Condition = () => !!Datas.allData && DataEquip.hasNeedCtrlEquip;

/** By their keys in the table `GuideLimit`. */
export const conditions: Record<string, Condition | undefined> = {
  expFull: isExpFull,
  expNotFull: not(isExpFull),
  // Whoever has tapped for another screen, which still loads, is there no longer.
  inPanel: ([key]) => !!PanelManager.getPanel(key)?.onTop && !PanelManager.isBringing(),
  level: compare(equals, level),
  levelLess: compare(isBelow, level),
  levelThan: compare(isAbove, level),
  lvUpAble: canLevelUp,
  lvUpUnable: not(canLevelUp),
  realmUpAble: canReamlUp,
  realmUpUnable: not(canReamlUp),
  realmLessThan: compare(isBelow, () => Datas.role.base.realmId),
  mainTaskAble: isMainTaskDone,
  mainTaskUnable: not(isMainTaskDone),
  guide: ([series, step]) => DataGuide.stepOf(Number(series)) === Number(step),
  guideThan: ([series, step]) => DataGuide.stepOf(Number(series)) >= Number(step),
  taskType: isTaskOfType,
  taskFinish: isTaskFinished,
  inExercise: () => !!home()?.c_exercise_is_exercise,
  notExecise: () => !!home()?.c_exercise_is_idle,
  inForge: isForging,
  notForge: not(isForging),
  hasCtrlEquip: hasPiece,
  noCtrlEquip: not(hasPiece),
  deskCanRise: () => !!calls.forge?.canUpgrade(),
  isArmed: () => Datas.allData.equips.some(({ group }) => group),
  hasCompanion: () => Datas.allData.books.length > 0,
  hasCricket: () => Datas.allData.userCricketInfo.length > 0,
  hasDrawn: () => Datas.allData.skill.drawLogs.length > 0,
  hasQi: () => Datas.allData.zhenQiList.length > 0 || !!Datas.allData.meridiansInfo.exp,
  knowsArt: ([id]) => DatasExtKungfu.isKungfuLearned(Number(id)),
  gateIsWaiting: () => !!calls.southGate?.isWaiting(),
  openDay: compare(reaches, () => Datas.serverOpenDay),
  boxHasItems: () => boxCount() > 0,
  stageId: compare(equals, () => ConfigTools.getCurLevelConf()?.id ?? 0),
  activityExist: hasActivity,
  onYLStoreMax: () => boxCount() >= boxCapacity(),
};
