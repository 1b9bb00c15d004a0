/*
 * Lists the guilds handed in by `setGuilds`, with their place, master, server and power. The order
 * of the array is the ranking, for nothing is sorted here. A tap reads the guild from the row's
 * `data` to show its card.
 */
import { LongTools } from '../../../app';
import { Datas } from '../../../data';
import type { GangBaseDTO } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangWarInfo } from '../../../ui/views/ShiWang';
import { lookAtGuild } from '../../../widgets/head/lookAtGuild';
import { showFlag } from '../../../widgets/head/showFlag';
import { medals } from '../../../widgets/rank/rankings';

/** The guilds that are in the contest, or will be; a tap shows the card of one. */
export class PanelShiWangWarInfo extends Dialog<UI_PanelShiWangWarInfo> {
  private guilds: GangBaseDTO[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (place, row) => {
      const guild = this.guilds[place];
      row.data = guild;
      row.c_rank.page = medals[place] ?? 'else';
      // The place counts from 0, so a guild at index 5 without a medal is shown as 6.
      if (!medals[place]) row.tfRank.setVars(place + 1);
      showFlag(row.flag, guild.flag);
      row.tfName.setVars(guild.name ?? '', guild.level ?? 0);
      row.tfMemberName.setVars(guild.masterName ?? '');
      row.tfServer.setVars(guild.serverName ?? '');
      row.tfValue.tfPow.text = LongTools.toFormatString(guild.power);
    };
    this.addStageListItemClick(list, (row) => lookAtGuild(row, row.data.id));
  }

  /**
   * Only stores the guilds; they are drawn by the next `update`. Called without a list it empties
   * the old one.
   */
  setGuilds(guilds: GangBaseDTO[] = []) {
    this.guilds = guilds;
  }

  override update() {
    // This number comes from the shared data, not from the length of the list, so the two may
    // differ.
    this.panel.body.tfGangNum.setVars(Datas.maxNum_sw);
    this.panel.body.list.numItems = this.guilds.length;
  }
}
