import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel, type PanelKey } from '../../ui';
import { stages } from './rules';

/** The player has crickets in his line-up, and the event is in this stage. */
async function come(stage: keyof typeof stages) {
  // Without a match from before.
  for (const each of [stages.ready, stages[stage]]) await ask('execGm', 'GmEvent', `cricketGambling&${each}`);
  for (const [place, { cricketId = 0 }] of Datas.allData.userCricketInfo.slice(0, 3).entries())
    await ask('cricketGamblingArraying', cricketId, place + 1);
}

const at = (stage: keyof typeof stages, key: PanelKey) => async () => {
  await come(stage);
  openPanel(key);
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelBoXiMain: at('fight', 'PanelBoXiMain'),
  async PanelBoXiFight() {
    await come('fight');
    await ask('cricketGamblingMatch');
    openPanel('PanelBoXiFight');
  },
  async PanelBoXiLogs() {
    await come('fight');
    const { playerInfo } = (await ask('cricketGamblingMatch')) ?? {};
    await ask('cricketGamblingMatchRaise', Config.Data.CricketFightRaise[0].id);
    for (const { info } of playerInfo?.matchInfo?.slice(0, 2) ?? []) await ask('cricketGamblingFight', info!.id!);
    await ask('cricketGamblingFightRecord');
  },
  PanelBoXiAnnouncement: at('fight', 'PanelBoXiAnnouncement'),
  PanelBoXiRank: at('fight', 'PanelBoXiRank'),
  async PanelBoxIMoreRank() {
    const { gangList } = (await ask('cricketGamblingJoinGang')) ?? {};
    openPanel('PanelBoxIMoreRank', (panel) => panel.setData(gangList));
  },
  PanelBoXiComplete: at('fight', 'PanelBoXiComplete'),
  PanelBoXiAward: at('later', 'PanelBoXiAward'),
  PanelAcCuZhiQiuMing: at('fight', 'PanelAcCuZhiQiuMing'),
};
