/*
 * Prepares the data or the argument a screen needs and then opens it: one entry fills in a running
 * oracle first, the other hands the opened panel its pool type.
 */
import { LongTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import { openPanel } from '../../ui';

/**
 * A day has 86400 seconds, so later(-1) and later(4) frame an event that is running now.
 */
const later = (days: number) => LongTools.numberToLong(ServerTime.getServerTime() + days * 86400);

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActZhanBu() {
    const times = { startTime: later(-1), endTime: later(4) };
    const drawLimit = [{ key: 102, val: 5 }];
    Datas.updateAllData({
      divine: { eventType: 'DivineTypeSword', drawCount: 46, awardIds: [11], drawProgress: 34, drawLimit, ...times },
    });
    openPanel('PanelActZhanBu');
  },
  PanelZhanBuProBablilty: () => openPanel('PanelZhanBuProBablilty', (panel) => panel.showZhanBu(1)),
};
