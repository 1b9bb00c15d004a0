/*
 * Lists the guilds from the last chessWarGangList kept in ProtoData. The same getter feeds the row
 * count and the row renderer, and a tapped row hands its guild id to lookAtGuild.
 */
import { LongTools } from '../../app';
import { Datas } from '../../data';
import { type GangBaseDTO, ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_ComOrd, UI_PanelChessWarInfo } from '../../ui/views/ChessWar';
import { fitWindowToList } from '../../widgets/fit';
import { lookAtGuild } from '../../widgets/head/lookAtGuild';
import { showFlag } from '../../widgets/head/showFlag';
import { medals } from '../../widgets/rank/rankings';

/** The guilds that take part; a tap asks what is known of one. */
export class PanelChessWarInfo extends Dialog<UI_PanelChessWarInfo> {
  protected override onInit() {
    super.onInit();
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => this.drawGuild(row, this.guilds[i], i);
    // The row carries only the id that drawGuild stored in row.data, so drawing has to come before
    // any tap.
    this.addStageListItemClick(list, (row) => lookAtGuild(row, row.data));
  }

  override update() {
    const { list, tfGangNum } = this.panel.body;
    // The contest's own count goes first, even a zero; the length of the list serves only while no
    // count is known.
    tfGangNum.setVars(Datas.chessAllData?.gangNum ?? this.guilds.length);
    list.numItems = this.guilds.length;
    fitWindowToList(this.panel.body, list);
  }

  private get guilds() {
    return ProtoData.instance.chessWarGangList?.list ?? [];
  }

  private drawGuild(row: UI_ComOrd, guild: GangBaseDTO, i: number) {
    const { id, name = '', level = 0, masterName = '', serverName = '', power, flag } = guild;
    row.data = id;
    // Rows past the end of medals take the page 'else' and show their place as a number, counted
    // from 1.
    row.c_rank.page = medals[i] ?? 'else';
    row.tfRank.setVars(i + 1);
    row.tfName.setVars(name);
    row.tfLv.text = `${level}`;
    row.tfMemberName.plainText = masterName;
    row.tfServer.plainText = serverName;
    row.tfValue.tfPow.setVars(LongTools.toFormatString(power));
    showFlag(row.flag, flag);
  }
}
