/*
 * Shows on one tab the times of the rounds and the points for each place, and on the other the
 * guilds of a chosen group. Times come from the shared `timeList`, points from the config, and
 * groups from a request made when the panel is shown. The combo box picks a group, `chosen` finds
 * it, and a change of either tab or group redraws through `update`.
 */
import { CnTools, DateTimeTools, LongTools, toast } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ask } from '../../../net';
import type { LionKingGangGroupList } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_ComShiWangScheduleGang, UI_PanelShiWangSchedule } from '../../../ui/views/ShiWang';
import { lookAtGuild } from '../../../widgets/head/lookAtGuild';
import { showFlag } from '../../../widgets/head/showFlag';
import { medals } from '../../../widgets/rank/rankings';
import { member, stageNow, stages } from './rules';

/**
 * Read by round in the list of times, and by `battlefieldType` less one in the title of a group.
 */
const fields = ['低级', '中级', '高级'];
const names = ['甲组', '乙组', '丙组', '丁组'];

const numeral = (value: number) => CnTools.getNumStr(value);

/** When the rounds are fought and what they are worth; and who is in which group. */
export class PanelShiWangSchedule extends Dialog<UI_PanelShiWangSchedule> {
  /**
   * Groups without guilds are left out. The order is that of the combo box, whose index is used to
   * find the group.
   */
  private groups: LionKingGangGroupList[] = [];

  protected override onInit() {
    const { body } = this.panel;
    body.listTime.itemRenderer = (round, row) => {
      // Each round has a pair of entries after the first two: round 0 reads entries 2 and 3, round
      // 1 reads 4 and 5, round 2 reads 6 and 7. The end is shown one second before its entry.
      const [start, end] = [2, 3].map((first) => LongTools.toNumber(this.ends[first + 2 * round]));
      row.tfNumber.setVars(numeral(round + 1));
      row.tfTime.setVars(
        DateTimeTools.getSecFormatMMDDHHmmss(start),
        DateTimeTools.getSecFormatMMDDHHmmss_new(end - 1),
      );
      row.tfLv.text = fields[round];
      // Two stages belong to a round: stages 2 and 3 both give 1 and mark the first row, 4 and 5
      // mark the second. The other test keeps the reward stage from marking a row.
      row.c_state.page = Math.floor(stageNow() / 2) === round + 1 && stageNow() < stages.rewards ? 'yes' : 'no';
    };
    body.listScore.itemRenderer = (i, row) => {
      const { mixRank, rank, juniorCourt, centreCourt, seniorCentre } = Config.Data.LionKingPonts[i];
      // A row for one place shows one number; a `mixRank` of 4 with a `rank` of 8 shows both,
      // joined by "~".
      row.tfRank.setVars(mixRank === rank ? numeral(rank) : `${numeral(mixRank)}~${numeral(rank)}`);
      row.tfScore1.text = `${juniorCourt}`;
      row.tfScore2.text = `${centreCourt}`;
      row.tfScore3.text = `${seniorCentre}`;
    };
    body.listGang.itemRenderer = (place, row) => drawGuild(row, this.chosen?.group?.[place] ?? {}, place);
    this.addStageListItemClick(body.listGang, (row) => lookAtGuild(row, row.data.id));
    this.addStageClick(body.btnMatch, () => body.c_tab_to_Schedule());
    this.addStageClick(body.btnGroup, () => {
      // The group tab opens only between these two stages. The first limit is the one at which
      // `onShown` does not ask for groups.
      if (stageNow() <= 1) toast('分组准备中');
      else if (stageNow() === stages.rewards) toast('当前处于领奖期');
      else body.c_tab_to_Info();
    });
    this.addStageChanged(body.c_tab, () => this.update());
    this.addStageChanged(body.comboFightProperty, () => this.update());
  }

  protected override async onShown() {
    this.panel.body.c_tab_to_Schedule();
    super.onShown();
    if (stageNow() <= 1) return;
    const { gangList = [] } = (await ask('lionKingGroupRank')) ?? {};
    if (this.isDisposed) return;
    const { comboFightProperty: choice } = this.panel.body;
    // A group that is empty has no choice, and the others keep their names.
    this.groups = gangList.filter(({ group }) => group?.length);
    // The name goes by the index in the unfiltered answer: if the first of three groups is empty,
    // the choices are '乙组' and '丙组', not '甲组' and '乙组'.
    choice.items = this.groups.map((group) => names[gangList.indexOf(group)] ?? '');
    const isOwn = ({ id }: { id?: Parameters<typeof LongTools.equals>[0] }) => LongTools.equals(id, member().gangId);
    // The group of the player's guild is chosen at first. If no group has it, the search gives -1,
    // which becomes the first group.
    choice.selectedIndex = Math.max(
      0,
      this.groups.findLastIndex(({ group }) => group?.some(isOwn)),
    );
    this.update();
  }

  override update() {
    const { body } = this.panel;
    body.btnMatch.c_on.page = body.c_tab_is_Schedule ? 'yes' : 'no';
    body.btnGroup.c_on.page = body.c_tab_is_Info ? 'yes' : 'no';
    // Only whole pairs count: 8 entries make 3 rounds, 5 make 1 because the half is cut off. An
    // empty list would give -1 and so is raised to 0. More than three rounds are not shown, as
    // `fields` has three names.
    body.listTime.numItems = Math.max(0, Math.min(3, Math.floor((this.ends.length - 2) / 2)));
    body.listScore.numItems = Config.Data.LionKingPonts.length;
    body.listGang.numItems = this.chosen?.group?.length ?? 0;
    // Types count from 1. Without a group or a type the index is -1, no name is found and the
    // title stays empty.
    const field = fields[(this.chosen?.battlefieldType ?? 0) - 1];
    body.tfName.setVars(field ? `${field}场` : '');
  }

  private get ends() {
    return Datas.allData.lionKingServerInfo?.timeList ?? [];
  }
  private get chosen(): LionKingGangGroupList | undefined {
    // With nothing selected the index can be negative, and the first group is taken. Before groups
    // are loaded there is none, so callers must allow for undefined.
    return this.groups[Math.max(0, this.panel.body.comboFightProperty.selectedIndex)];
  }
}

/**
 * One entry of a group, taken from the message type so that it follows changes there.
 */
type Guild = NonNullable<LionKingGangGroupList['group']>[number];

function drawGuild(row: UI_ComShiWangScheduleGang, guild: Guild, place: number) {
  row.data = guild;
  // Places count from 0. One without a medal gets the page 'else' and its number as text: index 3
  // reads "4".
  row.c_rank.page = medals[place] ?? 'else';
  if (!medals[place]) row.tfRank.text = `${place + 1}`;
  showFlag(row.flag, guild.flag);
  row.tfName.setVars(guild.gangName ?? '');
  row.tfMemberName.setVars(guild.masterName ?? '');
  row.tfServer.setVars(guild.serverName ?? '');
  row.tfScore.text = CnTools.formatNum(LongTools.toNumber(guild.score));
  row.c_up.page = guild.isUp ? 'yes' : 'no';
  row.c_gang.page = guild.isMyGang ? 'yes' : 'no';
}
