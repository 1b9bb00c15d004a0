/*
 * Builds sample teams and player state around the current player and opens screens with them.
 * members makes four people, team cuts a group from them, and each entry of `scenes` prepares what
 * its screen needs, by handing data to the panel, by asking the server or by writing into the
 * shared Datas.
 */
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import { timer } from '../../../engine';
import { ask } from '../../../net';
import type { BaseRoleDTO, TongRenXiangTeamInfoDTO } from '../../../proto';
import { openPanel } from '../../../ui';
import { begin } from '../book';

const long = LongTools.numberToLong;
const names = ['沈砚秋', '陆行舟', '苏晚照', '程不易'];

function members(): BaseRoleDTO[] {
  const { base } = Datas.role;
  const skins = [Datas.allData.skin, { base: 1 }, { base: 2 }, { base: 1 }];
  // Values fall from one member to the next: power is halved by the shift, giving 1286000, 643000,
  // 321500 and 160750, and num runs 12, 9, 6, 3. The first has the player's own id, so screens
  // take him for the player.
  return names.map((name, i) => ({
    id: base.id + i,
    name,
    serverName: ['寒铁旧铺', '青州渡口'][i % 2],
    serverId: 1,
    power: long(1_286_000 >> i),
    realmId: base.realmId,
    skin: skins[i],
    num: 12 - 3 * i,
  }));
}

/**
 * The count must be at least 1, because the first member becomes the leader and his id the team's
 * id. That makes the player the leader of each sample team.
 */
function team(count: number): TongRenXiangTeamInfoDTO {
  const roles = members().slice(0, count);
  const [role] = roles;
  return { teamId: role.id, teamName: '叩铜会', role, roles, power: long(2_400_000) };
}

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelTongRenTeam() {
    begin(1);
    openPanel('PanelTongRenTeam');
  },
  PanelTongRenTeamWindows: () => openPanel('PanelTongRenTeamWindows', (card) => card.updateView(team(4))),
  PanelTongRenTeamInfo() {
    begin(1);
    openPanel('PanelTongRenTeamInfo', (screen) => {
      screen.setIsMineTeam(true, 12, long(36));
      screen.updateView(team(3));
    });
  },
  async PanelTongRenApplyOr() {
    await ask('execGm', 'GmAlleyTeam', 'lead');
    // What the server tells of them comes first.
    openPanel('PanelTongRenApplyOr', (panel) => void timer.once(500, () => panel.updateView(members())));
  },
  PanelTongRenAnnouncement() {
    begin();
    const { realmId } = Datas.role.base;
    // The row has to match the player's realm and carry a tag; the code counts on finding one, as
    // the id is read at once.
    const { id, monsterId } = Config.Data.BronzeMenEvent.find((row) => row.tag && row.realmId === realmId)!;
    const eventType = 'BT_EventType_Boss';
    // The four calls differ on purpose: hp runs 0, 300, 600, 900, the first counts as killed, and
    // the third already has help from the player.
    const helpList = members().map((baseRole, i) => ({
      baseRole,
      configId: id,
      monsterId,
      eventType,
      hp: long(300 * i),
      isKill: i === 0,
      helpInfo: i === 2 ? [{ id: Datas.role.base.id, num: long(ServerTime.getServerTime() + 500) }] : [],
    }));
    Object.assign(Datas.allData.tongRenXiangPlayerInfo!, {
      realmId,
      helpNum: 4,
      boxInfo: [
        { id: 4020640, num: long(2) },
        { id: 4020650, num: long(1) },
      ],
    });
    openPanel('PanelTongRenAnnouncement');
    Datas.allData.tongRenXiangTeamInfo = { helpList } as typeof Datas.allData.tongRenXiangTeamInfo;
  },
};
