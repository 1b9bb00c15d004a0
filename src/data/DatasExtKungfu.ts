import { Config } from '../config';
import type { SkillDTO, SkillGroupDTO } from '../proto';
import { DataGuide } from './DataGuide';
import { DataItem } from './DataItem';
import { Datas } from './Datas';

/** The eight places of a kungfu group; tables number them from 1. */
export const kungfuSlots = ['mainSword', 'sword1', 'sword2', 'jueji', 'neigong', 'shenfa', 'jueji1', 'jueji2'] as const;
export type KungfuSlot = (typeof kungfuSlots)[number];

/** Numbers of the places in which a kungfu works with its main effect. */
export const mainPlaces: readonly number[] = [1, 4, 5, 6];
/** Places by the types of kungfu that stand in them; special ones, from type 5 on, need none. */
const placesOfType: Record<number, readonly KungfuSlot[]> = {
  1: ['mainSword', 'sword1', 'sword2'],
  2: ['jueji', 'jueji1', 'jueji2'],
  3: ['neigong'],
  4: ['shenfa'],
};

/** One kungfu in use: [slot, kungfu id, level, rank]. */
export type KungfuEntry = readonly number[];

const recordOf = (id: number): SkillDTO | undefined => Datas.allData?.skill?.skills?.find(({ tplId }) => tplId === id);

/** What the ranks of learned arts bring together: pairs of property and value. */
export function gainsOfRanks(skills: readonly SkillDTO[] = []) {
  const sums = new Map<number, number>();
  for (const { tplId = 0, rank = 0 } of skills)
    for (const [needed, property, value] of Config.getKungFu(tplId)?.multiplicityAddAttribute ?? [])
      if (needed <= rank) sums.set(property, (sums.get(property) ?? 0) + value);
  return [...sums].sort(([a], [b]) => a - b);
}

/** How an art is seen with this weapon: ids of its pictures, or of those for any weapon. */
export function artPictures(id: number, weapon: string): readonly (string | number)[] {
  const rows = Config.getKungFuEffect(Config.getKungFu(id)?.skillId1 ?? 0)?.resAni ?? [];
  const [, ...ids] = rows.find(([kind]) => `${kind}` === weapon) ?? rows.find(([kind]) => `${kind}` === '0') ?? [];
  return ids;
}

/** What the player's kungfu can do. Ids are those of rows in `KungFu`; what was never learned has level and rank 0. */
export class DatasExtKungfu {
  static isKungfuLearned(id: number) {
    return !!recordOf(id);
  }

  static getKungfuLevel(id: number) {
    return recordOf(id)?.level ?? 0;
  }

  static getKungfuRank(id: number) {
    return recordOf(id)?.rank ?? 0;
  }

  static getKungfuMiyaoLevel(id: number) {
    return recordOf(id)?.lv ?? 0;
  }

  static getKungfuChipNum(id: number) {
    return DataItem.getItemCountNum(Config.getKungFu(id)!.multiLevelUpNeedPropId);
  }

  /** Chips for the next rank, or for learning it; more than anybody has at the highest rank. */
  static getKungfuRankNeedChipNum(id: number) {
    const { multiLevelUpNeedPropNumNew: steps } = Config.getKungFu(id)!;
    const record = recordOf(id);
    return steps[record ? (record.rank ?? 0) + 1 : 0] ?? Number.MAX_SAFE_INTEGER;
  }

  /** Insight for the next level, or for one that lies `extra` levels further. */
  static getKungfuLevelUpNeedYl(id: number, extra = 0) {
    const { levelUpNeedYlNew: steps } = Config.getKungFu(id)!;
    return steps[recordOf(id) ? DatasExtKungfu.getKungfuLevel(id) + Math.max(extra, 0) : 0] ?? 0;
  }

  static isKungfuCanRankUp(id: number) {
    return DatasExtKungfu.getKungfuChipNum(id) >= DatasExtKungfu.getKungfuRankNeedChipNum(id);
  }

  /**
   * Universal chips that the next rank would take, 0 when its own suffice; below 0 the number that is missing.
   * Nothing is learned with universal chips.
   */
  static getKungfuCanRankUpUseWzts(id: number) {
    const { wztsUse } = Config.getKungFu(id)!;
    const short = DatasExtKungfu.getKungfuRankNeedChipNum(id) - DatasExtKungfu.getKungfuChipNum(id);
    if (short <= 0) return 0;
    if (!wztsUse || !recordOf(id)) return -short;
    const spare = DataItem.getItemCountNum(wztsUse);
    return spare >= short ? short : spare - short;
  }

  static isKungfuMaxRank(id: number) {
    const highest = Config.getKungFu(id)!.multiLevelUpNeedPropNumNew.length - 1;
    return DatasExtKungfu.isKungfuLearned(id) && DatasExtKungfu.getKungfuRank(id) >= highest;
  }

  /** No realm allows more. */
  static isKungfuMaxLevel(id: number) {
    const [, most = 0] = Config.getKungFu(id)!.levelRangeNew.at(-1) ?? [];
    return DatasExtKungfu.isKungfuLearned(id) && DatasExtKungfu.getKungfuLevel(id) >= most;
  }

  /** How far the player's realm lets him practise. */
  static getKungfuLevelLimit(id: number) {
    const { levelRangeNew: limits } = Config.getKungFu(id)!;
    const realm = Config.getRealmTable(Datas.role.base.realmId)?.level;
    const [, limit = 0] = limits.find(([level]) => level === realm) ?? limits.at(-1) ?? [];
    return limit;
  }

  static isKungfuCanLevelUp(id: number) {
    if (Config.getKungFu(id)!.type >= 5 || !recordOf(id)) return false;
    const insight = DataItem.getItemCountNum(Config.Data.ConstItemId.YueLi);
    const isBelowLimit = DatasExtKungfu.getKungfuLevel(id) < DatasExtKungfu.getKungfuLevelLimit(id);
    return isBelowLimit && insight >= DatasExtKungfu.getKungfuLevelUpNeedYl(id);
  }

  static isKungfuCanUpgradeMiyao(id: number) {
    if (DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.kungfu_tab_miyao)) return false;
    const next = DatasExtKungfu.getKungfuMiyaoLevel(id) + 1;
    const [, itemId, count] = Config.getKungFuConfidential(id)?.upGrade.find(([level]) => level === next) ?? [];
    return !!recordOf(id) && !!itemId && DataItem.isItemEnough(itemId, count);
  }

  /** The place in which a kungfu is in use, counted from 1; 0 for none. */
  static getKungfuUpIndex(id: number) {
    return DatasExtKungfu.getKungfuUpIndexWithGroup(id, Datas.getUseKungfuGroup());
  }

  static getKungfuUpIndexWithGroup(id: number, group?: SkillGroupDTO | null) {
    return id ? kungfuSlots.findIndex((slot) => group?.[slot] === id) + 1 : 0;
  }

  static isKungfuOnPos(id: number) {
    return DatasExtKungfu.getKungfuUpIndex(id) > 0;
  }

  static isKungfuOnMainPos(id: number) {
    return mainPlaces.includes(DatasExtKungfu.getKungfuUpIndex(id));
  }

  static isKungfuIsOnSecondPos(id: number) {
    return DatasExtKungfu.isKungfuOnPos(id) && !DatasExtKungfu.isKungfuOnMainPos(id);
  }

  /** What the player has of a kungfu, and where it works for him. */
  static getKungfuInfoById(id: number) {
    const { type, multiLevelLimitLevel } = Config.getKungFu(id)!;
    const learned = DatasExtKungfu.isKungfuLearned(id);
    const multiLevel = DatasExtKungfu.getKungfuRank(id);
    const isMaxMultiLevel = DatasExtKungfu.isKungfuMaxRank(id);
    const isSpecial = learned && !placesOfType[type];
    const group = Datas.getUseKungfuGroup();
    return {
      confId: id,
      learned,
      level: DatasExtKungfu.getKungfuLevel(id),
      multiLevel,
      limitLevel: multiLevelLimitLevel[multiLevel] ?? 0,
      chipNum: DatasExtKungfu.getKungfuChipNum(id),
      isMaxMultiLevel,
      /** Chips for the next rank, or for learning it. */
      mutlLevelChipNeed: isMaxMultiLevel ? 0 : DatasExtKungfu.getKungfuRankNeedChipNum(id),
      isInFirst: isSpecial || DatasExtKungfu.isKungfuOnMainPos(id),
      isInSecond: DatasExtKungfu.isKungfuIsOnSecondPos(id),
      hasEmptySpace: !!placesOfType[type]?.some((slot) => !group?.[slot]),
    };
  }

  /** It can be learned or raised in rank. Universal pages count for arts in main places. */
  static isKungfuWaitingToRise(id: number) {
    if (DatasExtKungfu.isKungfuCanRankUp(id)) return true;
    return DatasExtKungfu.isKungfuOnMainPos(id) && DatasExtKungfu.getKungfuCanRankUpUseWzts(id) >= 0;
  }

  /** It is in use, and its level or its secret manual can be raised. */
  static isKungfuWaitingToImprove(id: number) {
    if (!DatasExtKungfu.isKungfuOnPos(id)) return false;
    return DatasExtKungfu.isKungfuCanLevelUp(id) || DatasExtKungfu.isKungfuCanUpgradeMiyao(id);
  }

  /** The kungfu in use, as the power formula reads it. */
  static getUserKungfuNumberFormat(): KungfuEntry[] {
    const group = Datas.getUseKungfuGroup();
    return kungfuSlots.flatMap((slot, i) => {
      const id = group?.[slot];
      return id ? [[i + 1, id, DatasExtKungfu.getKungfuLevel(id), DatasExtKungfu.getKungfuRank(id)]] : [];
    });
  }
}
