import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import type { TongRenXiangPlayerInfo } from '../../../proto';
import { openPanel } from '../../../ui';

const long = LongTools.numberToLong;

function explore(more: TongRenXiangPlayerInfo) {
  const num = long(ServerTime.getServerTime() + 760);
  Datas.allData.tongRenXiangPlayerInfo = { power: 86, personRank: 12, personScore: 3420, shopInfo: { num }, ...more };
  openPanel('PanelTongRenFight');
}
const eventOf = (kind: number) => Config.Data.BronzeMenEvent.find(({ type }) => type === kind)!.id;

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelTongRenFight: () => explore({ eventId: eventOf(2), battleInfo: { hp: long(1200), isFight: true } }),
  PanelTongRenHead() {
    const [now, marked] = Config.Data.BronzeMenEvent.filter(({ type }) => type < 3);
    openPanel('PanelTongRenHead', (panel) => panel.setFoes(now, { ...marked, hp: long(900) }, () => {}));
  },
};
