import { calls } from '../../app';
import { Config, Const } from '../../config';
import { DataGuide, DataItem, Datas } from '../../data';
import { type PanelKey, PanelManager } from '../../ui';

/** A place: its screen, the rule that opens it, and whether something waits there for the player. */
type Place = readonly [
  screen: PanelKey,
  feature: keyof typeof Config.Data.ConstSysOpenId | '',
  isWaiting: () => boolean,
];

const holds = (item: number) => DataItem.getItemCountNum(item) > 0;

const town = {
  btnYwt: ['PanelYwt', 'ShiJing_YanWT', () => holds(Const.ItemId.YanWuLing)],
  btnYyl: ['PanelYxl', 'ShiJing_YingXL', () => holds(Const.ItemId.Yxl) || !!calls.ladders?.hasRingReward()],
  btnTjl: ['PanelTongJiLing', 'ShiJing_TongJL', () => !!calls.bounties?.isWaiting()],
  btnNan: ['PanelNanFight', 'ShiJing_NanMen', () => !!calls.southGate?.isWaiting()],
} satisfies Record<string, Place>;

const mountains = {
  btnCjg: ['PanelFightCjg', 'JiangHu_CangJG', () => !!calls.trials?.isPavilionWaiting()],
  btnZxl: ['PanelZxlNew', 'JiangHu_ZhaiXL', () => Datas.zxlCanQuackPass],
  btnNyg: ['PanelFightNyg', 'JiangHu_NaYG', () => !!calls.trials?.isTempleWaiting()],
  btnYyq: ['PanelYyq', '', () => !!calls.spring?.isWaiting()],
  btnLjf: ['PanelFightLjf', 'JiangHu_Ljf', () => !!calls.trials?.isPeakWaiting()],
} satisfies Record<string, Place>;

const places: Record<string, Place | undefined> = { ...town, ...mountains };

/** Whether a place has a dot; undefined for those that know it better themselves. */
export function isWaitingAt(name: string) {
  const place = places[name];
  if (!place) return undefined;
  const [screen, feature, isWaiting] = place;
  // Nobody is called to a door that does not open.
  if (!PanelManager.knows(screen)) return false;
  return !(feature && DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId[feature])) && isWaiting();
}

export const isTownWaiting = () => Object.keys(town).some(isWaitingAt);
export const areMountainsWaiting = () => Object.keys(mountains).some(isWaitingAt);
