/*
 * Ranks the guilds of the last `gangList` answer by power and marks the place of the player's own.
 * Rows are drawn from the sorted copy in `guilds`, and each carries its guild's id, which a tap
 * hands on to `visit`. Another guild can be looked up through the input, by its button or by
 * submitting the text.
 */
import { LongTools } from '../../../app';
import { Datas } from '../../../data';
import { type GangBaseDTO, ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_ComOrd, UI_PanelGangRank } from '../../../ui/views/Faction';
import { fitWindowToList } from '../../../widgets/fit';
import { showFlag } from '../../../widgets/head/showFlag';
import { medals } from '../../../widgets/rank/rankings';
import { find, visit } from '../entry/ask';

const { toNumber, toFormatString } = LongTools;

/** The guilds by their power, and the place of the player's own. */
export class PanelGangRank extends Dialog<UI_PanelGangRank> {
  /**
   * Rows are drawn by index from this list, so it has to be set before `numItems`.
   */
  private guilds: GangBaseDTO[] = [];

  protected override onInit() {
    const { list, ipt, btnQuery } = this.panel.body;
    list.itemRenderer = (i, row) => drawGuild(row, this.guilds[i], i);
    this.addStageListItemClick(list, (row) => visit(row, row.data));
    this.addStageClick(btnQuery, () => find(btnQuery, ipt));
    this.addStageEvent(ipt, 'submit', () => find(btnQuery, ipt));
  }

  override update() {
    const { ldfFlag, tfName, tfPow, tfRank, c_rank, list } = this.panel.body;
    const { id, name = '', level = 0, flag, power } = Datas.allData.gangdata.gang ?? {};
    // Sorted as a copy, because `sort` works in place and would reorder the answer that is kept in
    // `ProtoData`.
    this.guilds = [...(ProtoData.instance.gangList?.list ?? [])].sort((a, b) => toNumber(b.power) - toNumber(a.power));
    showFlag(ldfFlag, flag);
    tfName.setVars(name, level);
    tfPow.tfPow.text = toFormatString(power);
    const place = this.guilds.findIndex((guild) => LongTools.equals(guild.id, id));
    // A guild that is not in the list has place -1: the page becomes "yes" and the number reads 0.
    // The first in the list has place 0 and reads 1.
    c_rank.page = place < 0 ? 'yes' : 'no';
    tfRank.text = `${place + 1}`;
    list.numItems = this.guilds.length;
    fitWindowToList(this.panel.body, list);
  }
}

function drawGuild(row: UI_ComOrd, { id, name = '', level = 0, masterName = '', flag, power }: GangBaseDTO, i: number) {
  row.data = id;
  // Places beyond the last medal share the page "else".
  row.c_rank.page = medals[i] ?? 'else';
  row.tfRank.text = `${i + 1}`;
  showFlag(row.flag, flag);
  row.tfName.setVars(name);
  row.tfLv.setVars(level);
  row.tfMemberName.plainText = masterName;
  row.tfValue.tfPow.text = toFormatString(power);
}
