/*
 * Opens five screens of crickets with made-up data, each through openPanel and a callback that
 * hands the panel its data.
 */
import { LongTools } from '../../app';
import { Datas } from '../../data';
import { openPanel } from '../../ui';

const [novice, jade, pair] = [4080001, 4080005, 11];
const long = LongTools.numberToLong;
const offer = {
  ...{
    washEnduranceGrowth: 262,
    washEnduranceGrowthRate: 15_200,
    washMomentumGrowth: 190,
    washMomentumGrowthRate: 9800,
  },
  ...{ washAtkGrowth: 204, washAtkGrowthRate: 12_000, washHornGrowth: 231, washHornGrowthRate: 17_700 },
};
/**
 * Looked up at each call, so a scene takes the last cricket the player has by then; with an empty
 * list it gets {}.
 */
const mine = () => Datas.allData.userCricketInfo.at(-1) ?? {};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelSchoolInfo: () => openPanel('PanelSchoolInfo', (info) => info.setTiesID(pair)),
  PanelCuZhiItemGat: () => openPanel('PanelCuZhiItemGat', (stage) => stage.setData([{ cricketId: jade }])),
  PanelPropertyReset: () =>
    openPanel('PanelPropertyReset', (panel) => panel.setNewData({ cricketInfo: { ...mine(), ...offer }, fixed: [3] })),
  PanelLevelReset: () =>
    openPanel('PanelLevelReset', (panel) =>
      panel.setNewData({ cricketInfo: { ...mine(), washRandomFeatures: [4090012] } }),
    ),
  // Odd n gives novice + n five times, so 4080002, 4080004 and 4080006; even n gives one jade.
  PanelActivityGet: () =>
    openPanel('PanelActivityGet', (results) =>
      results.setDrawData({
        reward: [1, 2, 3, 4, 5, 6].map((n) => ({ tplId: n % 2 ? novice + n : jade, count: long(n % 2 ? 5 : 1) })),
      }),
    ),
};
