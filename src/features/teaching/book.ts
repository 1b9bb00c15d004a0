/*
 * Fills the client's data with made-up values, then opens the screens of the teaching event
 * without a server. The data must be in place before the panel opens.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ProtoData } from '../../proto';
import { openPanel } from '../../ui';

const long = LongTools.numberToLong;

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActShouYe() {
    const endTime = long(ServerTime.getServerTime() + 200_000);
    const [one, other] = Datas.allData.skill.skills.map(({ tplId = 0 }) => tplId);
    // Mats 11 and 12 carry the player's first two arts. Key 13 has no `val`, which makes it a free
    // mat.
    const schoolInfo = [{ school: 1, skills: [{ key: 11, val: one }, { key: 12, val: other }, { key: 13 }] }];
    Datas.updateAllData({ activityIsOpen: [{ activityType: 'ZHAOSHI', isOpen: true, endTime }] });
    ProtoData.instance.zhaoShiInfo = { schoolInfo, scores: long(860), score: long(3200), rank: 12, prayBaseLimit: 12 };
    const { FreeZhaoShiShouYeLBSD: gift } = Config.Data.ConstShopId;
    Datas.shopInfo.push({ key: gift, val: 1 });
    openPanel('PanelActShouYe');
  },
  PanelActShouYeSelectKungfu: () => openPanel('PanelActShouYeSelectKungfu', (panel) => panel.setSchoolId(1, 1)),
};
