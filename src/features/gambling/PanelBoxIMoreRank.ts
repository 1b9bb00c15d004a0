import type { ServerJoinGangListToClient } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelBoxIMoreRank } from '../../ui/views/CuZhi';
import { emptyHeight, fitWindowToList } from '../../widgets/fit';
import { lookAtGuild } from '../../widgets/head/lookAtGuild';

/** The guilds that take part; a tap shows one's card. */
export class PanelBoxIMoreRank extends Dialog<UI_PanelBoxIMoreRank> {
  private gangs: ServerJoinGangListToClient[] = [];

  protected override onInit() {
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const { gangName = '', serverName = '' } = this.gangs[i];
      row.data = this.gangs[i];
      row.tfServer.setVars(`${gangName}  ${serverName}`);
    };
    this.addStageListItemClick(list, (row) => lookAtGuild(row, row.data.gangId));
  }

  setData(gangs: ServerJoinGangListToClient[] = []) {
    this.gangs = gangs;
  }

  override update() {
    const { body } = this.panel;
    body.list.numItems = this.gangs.length;
    fitWindowToList(body, body.list, emptyHeight);
  }
}
