/*
 * Puts a sample event and player record into the shared `Datas`, then opens the alley's screens by
 * name. The scenes that call `begin` do so before `openPanel`, so the record is in place when the
 * screen comes up. The hint gets its two numbers directly, and the ranking waits for an answer
 * from the server.
 */
import { LongTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';

const long = LongTools.numberToLong;

/** The alley is open, and the player has come into its second court. */
export function begin(stage = 5) {
  const now = ServerTime.getServerTime();
  // Offsets from the server's present time: the event began 20,000 earlier and ends 50,000 later,
  // its stage already after 2,600.
  const [startTime, endTime, stageEndTime] = [-20_000, 50_000, 2600].map((more) => long(now + more));
  const serverName = ['寒铁旧铺', '青州渡口', '听雨楼前'];
  Datas.updateAllData({
    tongRenXiangServerInfo: { isOpen: true, stage, startTime, endTime, stageEndTime, serverName },
    tongRenXiangPlayerInfo: {
      ...Datas.allData.tongRenXiangPlayerInfo,
      teamId: Datas.role.base.id,
      teamName: '叩铜会',
      teamScore: 8420,
      configId: 100_001,
      maxConfigId: 100_001,
      power: 20,
      personScore: 3420,
      bossInfo: [{ id: 101, num: long(1) }],
    },
  });
}

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelTongRenMain() {
    begin();
    openPanel('PanelTongRenMain');
  },
  PanelTongRenMap() {
    begin();
    openPanel('PanelTongRenMap');
  },
  PanelTongRenAward() {
    begin(8);
    openPanel('PanelTongRenAward');
  },
  PanelTongRenHint: () => openPanel('PanelTongRenHint', (hint) => hint.setOldAndNewNum(3, 5)),
  async PanelTongRenRank() {
    await ask('tongRenXiangRank');
    openPanel('PanelTongRenRank');
  },
};
