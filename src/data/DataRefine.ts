import { Config } from '../config';
import { DataGuide } from './DataGuide';
import { DataItem } from './DataItem';
import { Datas } from './Datas';

type Price = readonly (readonly number[])[];

/** Rows of `EquipJLConst`. */
const costRow = 1;
const gainRow = 2;

const isAffordable = (price: Price) => price.every(DataItem.isItemEnough_need);

/** How far the player's gear is refined: each of its places has a level, and all together have a star. */
export class DataRefine {
  static readonly places = 12;

  static get star() {
    return Datas.allData.equipRefineInfo?.level ?? 0;
  }

  /** The place whose turn it is, from 1. */
  static get place() {
    return Datas.allData.equipRefineInfo?.position || 1;
  }

  static levelOf(place: number) {
    return Datas.allData.equipRefineInfo?.equipList?.find(({ position }) => position === place)?.lv ?? 0;
  }

  /** What a level costs, whatever the place. */
  static get levelCost(): Price {
    return Config.getEquipJLConst(costRow)?.value ?? [];
  }

  /** What a place gives with each level: [property, value]. */
  static get levelGains(): Price {
    return Config.getEquipJLConst(gainRow)?.value ?? [];
  }

  static get canPayLevel() {
    return isAffordable(DataRefine.levelCost);
  }

  /** Nothing after the last one. */
  static get nextStar() {
    return Config.getEquipJLUp(DataRefine.star + 1);
  }

  /** All places have the level that the next star asks for. They take turns, so the first and the last one tell. */
  static get isRipe() {
    const limit = DataRefine.nextStar?.upGradeLevelLimit ?? Number.POSITIVE_INFINITY;
    return Math.min(DataRefine.levelOf(1), DataRefine.levelOf(DataRefine.places)) >= limit;
  }

  /** Rows of the stars that bring a resonance. */
  static get resonances() {
    return Config.Data.EquipJLUp.filter(({ resonanceAttribute }) => resonanceAttribute?.length);
  }

  static isClaimed(star: number) {
    return !!Datas.allData.equipRefineInfo?.lvIds?.includes(star);
  }

  // What waits for the player

  static get hasEquipJingLian_lvUp() {
    return !DataRefine.isRipe && DataRefine.canPayLevel;
  }

  static get hasEquipJingLian_starUp() {
    return DataRefine.isRipe && isAffordable(DataRefine.nextStar!.upGradeConsume);
  }

  static get hasEquipJingLian_heMing() {
    return DataRefine.resonances.some(({ id }) => id <= DataRefine.star && !DataRefine.isClaimed(id));
  }

  /** Any of it, once the player knows how to refine. */
  static get hasWork() {
    if (DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.zhuangBeiJingLian)) return false;
    const { hasEquipJingLian_lvUp, hasEquipJingLian_starUp, hasEquipJingLian_heMing } = DataRefine;
    return hasEquipJingLian_lvUp || hasEquipJingLian_starUp || hasEquipJingLian_heMing;
  }
}
