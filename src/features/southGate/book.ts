import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel, type PanelKey } from '../../ui';

/** The player has crickets in his line-up, and the tournament is in this stage. */
async function come(stage: number) {
  for (const [place, { cricketId = 0 }] of Datas.allData.userCricketInfo.slice(0, 3).entries())
    await ask('cricketSouthGateArraying', cricketId, place + 1);
  await ask('execGm', 'GmEvent', `southGate&${stage}`);
}

const at = (stage: number, key: PanelKey) => async () => {
  await come(stage);
  openPanel(key);
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelCuzhiNanMain: at(4, 'PanelCuzhiNanMain'),
  PanelNanFight: at(3, 'PanelNanFight'),
  PanelReady: at(3, 'PanelReady'),
  PanelCuzhiNanRuanke: at(3, 'PanelCuzhiNanRuanke'),
  PanelCuzhiNanTask: at(3, 'PanelCuzhiNanTask'),
  PanelNanAward: at(3, 'PanelNanAward'),
  PanelNanLogs: at(3, 'PanelNanLogs'),
};
