/*
 * Draws the card of one guild from the latest gangQuery answer, with its members in order, and
 * lets the player apply. Both guild and roles are read from that answer at update(), and the join
 * button reads the guild again when tapped. setOpen() picks between applying and merely looking;
 * updateOnReqBack() takes the way in away once the guild is among those asked.
 */
import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { DataTemp } from '../../../data';
import { ask } from '../../../net';
import { type GangRoleInfo, ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_ComJoin, UI_PanelGangApplyForJoin } from '../../../ui/views/Faction';
import { showFlag } from '../../../widgets/head/showFlag';
import { showTitle, withRealm } from '../../../widgets/rank/roles';
import { dutyOf, inOrder, ranks } from '../members/duties';
import { apply } from './ask';

/** What a guild shows to others, with a way in for who has none. */
export class PanelGangApplyForJoin extends Dialog<UI_PanelGangApplyForJoin> {
  private members: GangRoleInfo[] = [];

  protected override onInit() {
    const { list, btnJoin } = this.panel.body;
    list.itemRenderer = (i, row) => drawMember(row, this.members[i]);
    this.addStageListItemClick(list, (row, { initiator }) => {
      // Only a tap on the head asks for the member's details; row.data is the id that drawMember()
      // left there.
      if (initiator === row.comHead) ask(row.comHead, 'getUserInfo', row.data);
    });
    this.addStageClick(btnJoin, () => apply(btnJoin, this.guild));
  }

  private get guild() {
    // Read anew at each use, so the button set up once in onInit() applies to the guild of the
    // latest answer. The empty object lets update() draw blanks when there is none.
    return ProtoData.instance.gangQuery?.gang ?? {};
  }

  override update() {
    const { body } = this.panel;
    const { id, name = '', claim = '', level = 0, flag, power, members = 0 } = this.guild;
    showFlag(body.flag, flag);
    body.tfName.plainText = name;
    body.tfNumber.text = LongTools.toString(id);
    body.tfText.plainText = claim;
    body.tfLV.text = CnTools.getNumStr(level);
    body.tfValue.tfPow.text = LongTools.toFormatString(power);
    // A level without a row in the config leaves the maximum blank.
    body.tfMemberNum.setVars(members, Config.getGangLevel(level)?.maxMember ?? '');
    // Must be replaced before numItems is set, as the renderer picks members by index from this
    // field.
    this.members = inOrder(ProtoData.instance.gangQuery?.roles);
    body.list.numItems = this.members.length;
  }

  /** Whether the player can ask to be taken in. Who comes anew may ask again: he may have been refused. */
  setOpen(isOpen: boolean) {
    this.panel.body.c_tab.page = isOpen ? 'join' : 'look';
  }

  /** The server has heard that he asks. */
  updateOnReqBack() {
    // Ids are 64-bit values that may be objects, so they are compared with LongTools.equals()
    // rather than by identity.
    this.setOpen(!DataTemp.factionReqRecordList.some((asked) => LongTools.equals(asked, this.guild.id)));
  }
}

function drawMember(row: UI_ComJoin, member: GangRoleInfo) {
  const { id, name = '', skin, realmId } = withRealm(member.data);
  row.data = id;
  row.comHead.component.setData(skin, realmId);
  row.tfName.plainText = name;
  row.tfValue.tfPow.text = LongTools.toFormatString(member.data?.power);
  row.c_status.page = ranks[dutyOf(member)];
  row.c_title.page = showTitle(row.ldTitle, member.data ?? {}) ? 'yes' : 'no';
}
