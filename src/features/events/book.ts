/*
 * Puts sample progress into the shared Datas and then opens the screen that shows it. In each
 * scene the data goes in before openPanel, and two scenes use the callback to turn the opened
 * panel to another tab.
 */
import { LongTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import { openPanel } from '../../ui';

const later = (days: number) => LongTools.numberToLong(ServerTime.getServerTime() + days * 86400);

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActLinMo() {
    Datas.updateAllData({ activityIsOpen: [{ activityType: 'LINMO', isOpen: true, endTime: later(2) }] });
    Object.assign(Datas.numRecord, { linMoCount: 42, linMoAwardMaxId: 2 });
    openPanel('PanelActLinMo', (panel) => panel.panel.body.c_tab_to_linMo());
  },
  PanelAcCuZhiWuDe() {
    Object.assign(Datas.numRecord, { cuZhiDrawCount: 150, cuZhiAwardMaxId: 12 });
    openPanel('PanelAcCuZhiWuDe');
  },
  PanelActFuYuan() {
    Object.assign(Datas.numRecord, { fuYuanScore: 150, lastFuYuanAwardId: 2 });
    openPanel('PanelActFuYuan');
  },
  PanelActOpenServerFest() {
    Object.assign(Datas.numRecord, { openServerScoreSum: 280, lastOpenServerAward: 1 });
    openPanel('PanelActOpenServerFest', (panel) => panel.panel.body.c_tab_to_exchange());
  },
  PanelActWuXueJiYuan() {
    // Type 1 has taken its rewards up to 101, so its next one is the first row with a higher id;
    // type 2, with id 0, has taken none.
    const kungFuChanceList = [1, 2].map((kungfuType) => ({
      kungfuType,
      id: kungfuType === 1 ? 101 : 0,
      expireTime: later(1),
    }));
    Datas.updateAllData({ kungFuChanceInfo: { kungFuChanceList } });
    openPanel('PanelActWuXueJiYuan');
  },
};
