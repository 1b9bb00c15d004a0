import { calls } from '../../app';
import { Config, Const } from '../../config';
import { DataGuide, DataItem, Datas } from '../../data';

/** The rule that opens a place, and whether something waits there for the player. */
type Place = readonly [feature: keyof typeof Config.Data.ConstSysOpenId | '', isWaiting: () => boolean];

const holds = (item: number) => DataItem.getItemCountNum(item) > 0;

const town = {
  btnYwt: ['ShiJing_YanWT', () => holds(Const.ItemId.YanWuLing)],
  btnYyl: ['ShiJing_YingXL', () => holds(Const.ItemId.Yxl) || !!calls.ladders?.hasRingReward()],
  btnTjl: ['ShiJing_TongJL', () => !!calls.bounties?.isWaiting()],
  btnNan: ['ShiJing_NanMen', () => !!calls.southGate?.isWaiting()],
} satisfies Record<string, Place>;

const mountains = {
  btnCjg: ['JiangHu_CangJG', () => !!calls.trials?.isPavilionWaiting()],
  btnZxl: ['JiangHu_ZhaiXL', () => Datas.zxlCanQuackPass],
  btnNyg: ['JiangHu_NaYG', () => !!calls.trials?.isTempleWaiting()],
  btnYyq: ['', () => !!calls.spring?.isWaiting()],
  btnLjf: ['JiangHu_Ljf', () => !!calls.trials?.isPeakWaiting()],
} satisfies Record<string, Place>;

const places: Record<string, Place> = { ...town, ...mountains };

/** Whether a place has a dot. */
export function isWaitingAt(name: string) {
  const [feature, isWaiting] = places[name];
  // Nobody is called to a door that does not open.
  return !(feature && DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId[feature])) && isWaiting();
}

export const isTownWaiting = () => Object.keys(town).some(isWaitingAt);
export const areMountainsWaiting = () => Object.keys(mountains).some(isWaitingAt);
