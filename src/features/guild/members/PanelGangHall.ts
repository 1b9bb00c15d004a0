/*
 * Shows the guild's record and its people, and opens the editor for a member or the message panel.
 * The people are requested each time the hall is shown or looked at again, while `update` draws
 * what is known by then. Opening the hall also marks the guild's notice as read on this device.
 */
import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { DataLocal, Datas, ServerTime } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import type { GangRoleInfo } from '../../../proto';
import { Dialog, openPanel } from '../../../ui';
import type { UI_ComMember, UI_PanelGangHall } from '../../../ui/views/Faction';
import { showFlag } from '../../../widgets/head/showFlag';
import { copy } from './copy';
import { dutyOf, members, ranks } from './duties';
import { showAbsence } from './showAbsence';

const { toNumber } = LongTools;

/** The hall of the guild: what it is, what it has to say, and its people. */
export class PanelGangHall extends Dialog<UI_PanelGangHall> {
  /**
   * The list that the rows are drawn from by index; `update` replaces it before it sets
   * `numItems`.
   */
  private members: GangRoleInfo[] = [];

  protected override onInit() {
    const { list, btnManage, btnCopyNumber, btnCopyWeiXin } = this.panel.body;
    list.itemRenderer = (i, row) => drawMember(row, this.members[i]);
    this.addStageListItemClick(list, (row, { initiator }) => {
      // A tap is told apart by where in the row it began: the manage button edits the member, the
      // head asks for his profile, and anything else does nothing.
      if (initiator === row.btnManage) openPanel('PanelGangEdit', (panel) => panel.setData(row.data));
      else if (initiator === row.comHead) ask(row.comHead, 'getUserInfo', row.data.data.id);
    });
    this.addStageClick(btnManage, () => openPanel('PanelGangMessage'));
    this.addStageClick(btnCopyNumber, () => copy(LongTools.toString(Datas.allData.gangdata.gang?.id)));
    this.addStageClick(btnCopyWeiXin, () => copy(Datas.allData.gangdata.gang?.masterWx));
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.gangRoles();
    const { notice = '' } = Datas.allData.gangdata.gang ?? {};
    // The text itself is remembered, so a changed notice counts as unread again. An unchanged one
    // returns early and saves nothing.
    if (DataLocal.data.gangReadedNotice === notice) return;
    DataLocal.data.gangReadedNotice = notice;
    DataLocal.save();
  }

  override lookAgain() {
    super.lookAgain();
    GameServerSenderNew.gangRoles();
  }

  override update() {
    const { gang } = Datas.allData.gangdata;
    if (!gang) return;
    const { ldFlag, tfNameLv, bar, tfNumber, tfWeiXin, btnCopyWeiXin, tfContent, tfMemberInfo, list } = this.panel.body;
    // A level without an entry in the table falls back to zeros, and is then drawn like the last
    // level.
    const { levelUpNeedExp = 0, maxMember = 0 } = Config.getGangLevel(gang.level!) ?? {};
    const exp = toNumber(gang.exp);
    showFlag(ldFlag, gang.flag);
    tfNameLv.setVars(gang.name ?? '', CnTools.getNumStr(gang.level ?? 0));
    // The last level needs nothing more: its bar is full.
    bar.max = levelUpNeedExp || Math.max(exp, 1);
    // On the last level value and maximum are equal. With an `exp` of 0 both are 1, since 0 of 0
    // would be no full bar.
    bar.value = levelUpNeedExp ? exp : bar.max;
    tfNumber.text = LongTools.toString(gang.id);
    // `||` and not `??`, so that an empty contact also shows the placeholder; the copy button is
    // hidden by the same test.
    tfWeiXin.plainText = gang.masterWx || '未留';
    btnCopyWeiXin.visible = !!gang.masterWx;
    tfContent.setVars(gang.notice ?? '');
    tfMemberInfo.setVars(gang.members ?? 0, maxMember);
    this.members = members();
    list.numItems = this.members.length;
  }
}

function drawMember(row: UI_ComMember, member: GangRoleInfo) {
  const { ganginfo: { devote = 0, devoteSum = 0 } = {}, data = {} } = member;
  const own = Datas.role.base.id;
  // The master alone can edit, and not in his own row: he cannot dismiss or demote himself from
  // here.
  const isEditor = Datas.allData.gangdata.gang?.masterid === own && data.id !== own;
  // The taps handled in `onInit` read the member from here, not by index.
  row.data = member;
  row.c_tab.page = isEditor ? 'hall_edit' : 'hall';
  row.c_status.page = ranks[dutyOf(member)];
  row.comHead.component.setData(data.skin, data.realmId);
  row.tfName.plainText = data.name ?? '';
  row.tfValue.tfPow.setVars(LongTools.toFormatString(data.power));
  row.tfGongXian.setVars(devote, devoteSum);
  // Who is online counts as absent for 0 seconds; for others it is the server's time less the time
  // they last quit.
  showAbsence(row, row.c_LogIn, data.online ? 0 : ServerTime.getServerTime() - toNumber(data.lastQuitTime));
}
