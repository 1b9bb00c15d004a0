import { DateTimeTools, LongTools, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas, DatasActivity, DatasExtKungfu, ServerTime } from '../../data';
import { ProtoData } from '../../proto';
import { hasFinishedTask } from '../../widgets/event/tasks';

/** Groups of tasks: of teaching, and of all else. */
export const taskGroups = { shouYe: 9, huoYue: 8 } as const;

/** The event as the server told of it last, without gaps. */
export function teachingNow() {
  const {
    schoolInfo = [],
    prayLimit = [],
    prayBaseLimit = 0,
    rank = 0,
    scores,
    ...rest
  } = ProtoData.instance.zhaoShiInfo ?? {};
  return { schoolInfo, prayLimit, prayBaseLimit, rank, waiting: LongTools.toNumber(scores), ...rest };
}

export const isOpen = () => DatasActivity.isHeld('ZHAOSHI');
export const end = () => DatasActivity.getHeldEnd('ZHAOSHI');

/** Seconds until the first lesson. */
const untilStart = () => LongTools.toNumber(teachingNow().startTime) - ServerTime.getServerTime();
export const hasStarted = () => untilStart() <= 0;

/** Before the first lesson the player reads how long it takes. */
export function isTooEarly() {
  if (hasStarted()) return false;
  const left = DateTimeTools.getSecFormatHHmmss(untilStart());
  toast(StrExt.replacePlaceholder(Config.Data.Lang.ShouYeOpenTime, [left]));
  return true;
}

/** Mats of a school that are the player's: `key` is a row of `ZhaoShiSchoolPosition`, `val` the art on it. */
export const matsOf = (school: number) => teachingNow().schoolInfo.find((each) => each.school === school)?.skills ?? [];

const allMats = () => teachingNow().schoolInfo.flatMap(({ skills = [] }) => skills);
export const isTeaching = (art: number) => allMats().some(({ val }) => val === art);

export const positionOf = (school: number, pos: number) =>
  Config.Data.ZhaoShiSchoolPosition.find((row) => row.school === school && row.pos === pos);

/** What an art brings in each lesson: more in its own school. */
export function scoreOf(art: number, school: number) {
  const { quality, schoolId } = Config.getKungFu(art) ?? {};
  const row = Config.Data.ZhaoShiSchoolKungfuAddScore.find((each) => each.quality === quality);
  return row ? row.score * (schoolId === school ? row.scoreRate : 1) : 0;
}

/** What all of them bring together. */
export const lessonScore = () =>
  teachingNow()
    .schoolInfo.flatMap(({ school = 0, skills = [] }) => skills.map(({ val }) => (val ? scoreOf(val, school) : 0)))
    .reduce((sum, score) => sum + score, 0);

/** A mat is free, and an art could take it. */
function canSeat() {
  if (!ProtoData.instance.zhaoShiInfo || !hasStarted() || !allMats().some(({ val }) => !val)) return false;
  const { kungfuTypes } = Config.Data.ZhaoShiConst;
  return Datas.allData.skill.skills.some(
    ({ tplId = 0 }) => kungfuTypes.includes(Config.getKungFu(tplId)?.type ?? 0) && !isTeaching(tplId),
  );
}

/** Arts that can teach: those of the player first, then those of the school, then the best. */
export function artsFor(school: number) {
  const place = ({ id, schoolId }: { id: number; schoolId: number }) =>
    (DatasExtKungfu.isKungfuLearned(id) ? 0 : 2) + (schoolId === school ? 0 : 1);
  return Config.Data.KungFu.filter(({ type }) => type === 1 || type === 2).sort(
    (a, b) => place(a) - place(b) || b.quality - a.quality || a.id - b.id,
  );
}

export const dots = {
  task: () => hasFinishedTask(taskGroups.huoYue) || hasFinishedTask(taskGroups.shouYe),
  gift: () => !Datas.getShopBuyedNum(Config.Data.ConstShopId.FreeZhaoShiShouYeLBSD),
  score: () => hasStarted() && teachingNow().waiting > 0,
  seat: canSeat,
};

export const hasCoins = (need = 1) => DataItem.getItemCountNum(Config.Data.ConstItemId.BuBi) >= need;

/** How often a row of what prayers may bring has come. */
export const drawn = (id: number) => teachingNow().prayLimit.find(({ key }) => key === id)?.val ?? 0;
