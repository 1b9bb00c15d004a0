/*
 * Brings a test game into a given stage and opens a South Gate screen in it. The scenes rest on
 * come, which fills the line-up and then sets the stage; after also plays three fights. Every
 * request is awaited, since later steps read the records that earlier answers left.
 */
import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel, type PanelKey } from '../../ui';

/** The player has crickets in his line-up, and the tournament is in this stage. */
async function come(stage: number) {
  // Entries count from 0 and places from 1, so the first three crickets go to places 1, 2 and 3.
  for (const [place, { cricketId = 0 }] of Datas.allData.userCricketInfo.slice(0, 3).entries())
    await ask('cricketSouthGateArraying', cricketId, place + 1);
  await ask('execGm', 'GmEvent', `southGate&${stage}`);
}

const at = (stage: number, key: PanelKey) => async () => {
  await come(stage);
  openPanel(key);
};

/** The same, after three fights. */
const after = (key: PanelKey) => async () => {
  await come(3);
  let match = Datas.allData.cricketSouthGateMatchInfo;
  for (const grade of [0, 1, 2]) {
    // The opponents are taken from the latest reply, not from the list before the fight. Each
    // round picks the next index: 0, 1, then 2.
    const reply = await ask('cricketSouthGateFight', match!.matchUserInfo![grade].info!.id!);
    match = reply?.cricketSouthGateMatchInfo;
  }
  openPanel(key);
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelCuzhiNanMain: at(4, 'PanelCuzhiNanMain'),
  PanelNanFight: at(3, 'PanelNanFight'),
  async PanelFightCuZhi() {
    await come(3);
    const [rival] = Datas.allData.cricketSouthGateMatchInfo?.matchUserInfo ?? [];
    const { fightInfo } = (await ask('cricketSouthGateFight', rival.info!.id!)) ?? {};
    if (fightInfo) openPanel('PanelFightCuZhi', (panel) => panel.setFightInfo(fightInfo, 0));
  },
  PanelReady: at(3, 'PanelReady'),
  PanelCuzhiNanRuanke: at(3, 'PanelCuzhiNanRuanke'),
  async PanelCuzhiNanRuankePro() {
    await come(4);
    // No panel is opened here, because the message listener opens it when this ranking arrives.
    await ask('cricketSouthGateTopRankInfo');
  },
  PanelCuzhiNanTask: after('PanelCuzhiNanTask'),
  PanelNanAward: at(3, 'PanelNanAward'),
  PanelNanLogs: after('PanelNanLogs'),
};
