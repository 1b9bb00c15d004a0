import { DateTimeTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { ask, GameServerSenderNew } from '../../../net';
import { ProtoData, type TongRenXiangBattleDTO, type TongRenXiangRecordInfoDTO } from '../../../proto';
import { Dialog, ListRender, openPanel } from '../../../ui';
import type { UI_ComTeammateHolp, UI_ComTongRenOneself, UI_PanelTongRenAnnouncement } from '../../../ui/views/TongRen';
import { entriesOf } from '../../../widgets/item/rewards';
import { healthOf, nameOf } from '../explore/foes';
import {
  award,
  boxOf,
  canHelp,
  canOpenBox,
  canOpenBoxOf,
  hasTeam,
  isFight,
  isTeamWaiting,
  player,
  restFor,
  stage,
} from '../rules';

const [silver, gold] = [4020640, 4020650];
const token = 4020620;
const { toNumber } = LongTools;

/** What the team knows of each other: who needs help, what the player has been through, and the boxes he has found. */
export class PanelTongRenAnnouncement extends Dialog<UI_PanelTongRenAnnouncement> {
  private marks: TongRenXiangBattleDTO[] = [];

  protected override onInit() {
    super.onInit();
    const { c_tab, listTeam, listOneself, btnOpen, btnOpen2 } = this.panel.body;
    listTeam.itemRenderer = (i, row) => drawMark(row, this.marks[i]);
    this.addStageListItemClick(listTeam, (row, { initiator }) => this.answer(row, initiator));
    listOneself.itemRenderer = (i, row) => drawDeed(row, player()!.recordList![i]);
    this.addStageChanged(c_tab, () => this.update());
    this.addStageClick(btnOpen, () => ask(btnOpen, 'tongRenXiangOpenBox', silver));
    this.addStageClick(btnOpen2, () => ask(btnOpen2, 'tongRenXiangOpenBox', gold));
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.tongRenXiangMarkList();
    this.tick('rest', () => this.panel.body.c_tab_is_team && this.showMarks());
  }

  override update() {
    const { c_tab } = this.panel.body;
    if (c_tab.page === 'team') this.showMarks();
    else if (c_tab.page === 'oneself') this.showDeeds();
    else this.showBoxes();
    this.updateRedPoint();
  }

  updateRedPoint() {
    const { btnHelp, btnBox } = this.panel.body;
    btnHelp.c_hint.page = canOpenBox() ? 'yes' : 'no';
    btnBox.c_hint.page = isTeamWaiting() ? 'yes' : 'no';
  }

  /** Those who are beaten only matter to whoever marked them. */
  private showMarks() {
    const { listTeam, tfHolp, nobody } = this.panel.body;
    const marks = Datas.allData.tongRenXiangTeamInfo?.helpList ?? [];
    this.marks = marks.filter((mark) => isOwn(mark) || !(mark.isKill || mark.isAward));
    tfHolp.setVars(player()?.helpNum ?? 0);
    listTeam.numItems = this.marks.length;
    nobody.visible = !this.marks.length;
  }

  private showDeeds() {
    const { listOneself, nothing } = this.panel.body;
    const count = player()?.recordList?.length ?? 0;
    listOneself.numItems = count;
    if (count) listOneself.scrollTo(count - 1);
    nothing.visible = !count;
  }

  private showBoxes() {
    const { body } = this.panel;
    const has = [
      this.showBox(silver, body.c_middleOpen, body.tfAwardNumber, body.comOneNeed, body.listAward),
      this.showBox(gold, body.c_topOpen, body.tfAwardNumber2, body.comOneNeed2, body.listAward2),
    ];
    body.c_award.page = has[0] ? (has[1] ? 'all' : 'middle') : has[1] ? 'top' : 'empty';
  }

  private showBox(
    id: number,
    c_open: UI_PanelTongRenAnnouncement['body']['c_topOpen'],
    tfNumber: UI_PanelTongRenAnnouncement['body']['tfAwardNumber'],
    comNeed: UI_PanelTongRenAnnouncement['body']['comOneNeed'],
    list: UI_PanelTongRenAnnouncement['body']['listAward'],
  ) {
    const owned = player()?.boxInfo?.find((box) => box.id === id);
    const box = owned && boxOf(id);
    if (!hasTeam() || !box) return false;
    const { boxKey, eventAwards, randomAwards1, randomAwards2, randomAwards3 } = box;
    c_open.page = canOpenBoxOf(owned) ? 'yes' : 'no';
    tfNumber.setVars(toNumber(owned.num));
    comNeed.component.setData(boxKey[0], boxKey[1]);
    ListRender.render_UI_ComItemIcon(list, [eventAwards, randomAwards1, randomAwards2, randomAwards3].flat());
    return true;
  }

  private answer(row: UI_ComTeammateHolp, tapped: unknown) {
    const { baseRole, monsterId, teamBlob }: TongRenXiangBattleDTO = row.data;
    if (tapped === row.btnFight) ask(row.btnFight, 'tongRenXiangHelpBattle', baseRole?.id);
    else if (tapped === row.btnGet) ask(row.btnGet, 'tongRenXiangMarkAwardReceive');
    else if (tapped !== row.comHead) return;
    else if (teamBlob) ask(row.comHead, 'tempProp', teamBlob.info?.id);
    else {
      ProtoData.instance.tempProp = { props: ConfigTools.getMonsterPropertyListById(monsterId ?? 0) ?? [] };
      openPanel('PanelAttribute');
    }
  }
}

const isOwn = ({ baseRole }: TongRenXiangBattleDTO) => baseRole?.id === Datas.role.base.id;
const levelOf = (event = 0) => Config.getBronzeMenLevel(Config.getBronzeMenEvent(event)?.levelId ?? 0)?.name ?? '';

function drawMark(row: UI_ComTeammateHolp, mark: TongRenXiangBattleDTO) {
  const { baseRole, configId, monsterId = 0, teamBlob, isAward, isKill } = mark;
  row.data = mark;
  row.tfLevel.text = levelOf(configId);
  row.tfEmpty.plainText = nameOf(mark);
  row.tfplayer.setVars(baseRole?.name ?? '', baseRole?.serverName ?? '');
  const { skin, realmId, id } = teamBlob?.info ?? {};
  if (teamBlob) row.comHead.component.setData(skin, realmId, id);
  else row.comHead.component.setData(null, Config.getMonster(monsterId)?.realm, monsterId);
  const { max, value } = healthOf(mark);
  row.bar.max = max;
  row.bar.value = value;
  row.c_state.page = isAward ? 'gotten' : isKill ? 'get' : 'fight';
  const rest = restFor(mark);
  const closed = stage() === award ? '巷门已闭' : '静候开巷';
  row.tfExploreTime.text =
    isAward || isKill ? '' : !isFight() ? closed : rest ? DateTimeTools.getSecFormatHHmmss(rest) : '';
  row.btnFight.visible = canHelp(mark);
}

function drawDeed(row: UI_ComTongRenOneself, deed: TongRenXiangRecordInfoDTO) {
  const { recordType, rewardList = [], role, configId = 0, createTime } = deed;
  const { lostBronzeMen, getBronzeMen, getBronzeMen_monster, notGetBronzeMen_monster } = Config.Data.Lang;
  const rewards = entriesOf(rewardList).map(({ id, num }): [number, number] => [id, num]);
  const { name = '', serverName = '' } = role ?? {};
  const level = levelOf(configId);
  const say = (template: string, ...values: string[]) => {
    row.tfDesc.text = `${DateTimeTools.getSecFormatMMDDHHmmss_new(toNumber(createTime))} ${template}`;
    row.tfDesc.setVars(...values);
  };
  ListRender.render_UI_ComItemIcon(row.list, recordType === 'BT_RecordType_BeKilled' ? [] : rewards);
  if (recordType === 'BT_RecordType_OpenBox') return row.c_state_to_award();
  row.c_state.page = recordType === 'BT_RecordType_BeKilled' ? 'defeated' : 'win';
  if (recordType === 'BT_RecordType_BeKilled') return say(lostBronzeMen, name, serverName, level);
  if (recordType === 'BT_RecordType_KillPlayer') return say(getBronzeMen, level, name, serverName);
  const hasToken = rewards.some(([id]) => id === token);
  const foe = Config.getMonster(Config.getBronzeMenEvent(configId)?.monsterId ?? 0)?.name ?? '';
  say(hasToken ? getBronzeMen_monster : notGetBronzeMen_monster, level, foe);
}
