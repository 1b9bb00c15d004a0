/*
 * Fills in made-up data for the trial and its result, so that both screens can be opened without a
 * server's answer.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ProtoData } from '../../proto';
import { openPanel } from '../../ui';

const long = LongTools.numberToLong;

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActMoLi() {
    const now = ServerTime.getServerTime();
    Datas.updateAllData({ activityIsOpen: [{ activityType: 'MOLI', isOpen: true, endTime: long(now + 200_000) }] });
    // Guard 1 alone gets status 1, so the list shows both kinds.
    const info = [1, 2, 3].map((id) => ({ id, status: id === 1 ? 1 : 0 }));
    // The first skill counts as used today, so that a resting art can be seen; a player without
    // skills gives an empty list.
    const todayKungFuList = Datas.allData.skill.skills.slice(0, 1).map(({ tplId = 0 }) => tplId);
    ProtoData.instance.moLiInfo = { info, score: long(320), rank: 12, todayKungFuList, resumeDeadline: now + 2000 };
    Datas.shopInfo.push({ key: Config.Data.ConstShopId.FreeLingDongKaoYanLBSD, val: 1 });
    openPanel('PanelActMoLi');
  },
  PanelActMoLiWin: () =>
    openPanel('PanelActMoLiWin', (panel) =>
      panel.setData({ score: 186, rank: 12, items: [{ tplId: 4020030, count: long(20) }] }),
    ),
};
