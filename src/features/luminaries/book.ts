import { LongTools } from '../../app';
import { ServerTime } from '../../data';
import { ProtoData, type QiYaoType } from '../../proto';
import { openPanel } from '../../ui';

const endTime = () => LongTools.numberToLong(ServerTime.getServerTime() + 100_000);
const types: QiYaoType[] = ['QiYaoTypeGold', 'QiYaoTypeSword', 'QiYaoTypeJueJi', 'QiYaoTypeNeiGong', 'QiYaoTypeShenFa'];

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActQIYaoNew() {
    const qiYaoEvents = types.map((eventType, i) => ({ eventType, endTime: endTime(), taskScore: 700 - 95 * i }));
    ProtoData.instance.newQiYaoEventInfo = { qiYaoEvents };
    openPanel('PanelActQIYaoNew');
  },
  PanelActQIYao() {
    ProtoData.instance.qiYaoEventInfo = {
      eventData: { eventType: 'QiYaoTypeSword', endTime: endTime(), taskScore: 14, awardIds: [201] },
    };
    openPanel('PanelActQIYao');
  },
  PanelQiYaoTaskTip: () => openPanel('PanelQiYaoTaskTip', (tip) => tip.setTaskId(203)),
};
