/*
 * Lists the fights from the heroLog slot, both those the player began and those begun against him.
 * Each row shows the other fighter, so drawRow first finds out which side the player was on.
 * HeroLog and NotifyHero in Hd_ServerMsgListenerYxl bring new entries and refresh the dialog.
 */
import { ConfigTools, Datas } from '../../data';
import { ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_Comstate, UI_PanelYxlLogs } from '../../ui/views/FightYxl';
import { emptyHeight, fitWindowToList } from '../../widgets/fit';

/** The player's fights in the Hero Ring, the last one first. */
export class PanelYxlLogs extends Dialog<UI_PanelYxlLogs> {
  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => drawRow(row, logs()[logs().length - 1 - i]);
  }

  override update() {
    const { body } = this.panel;
    body.list.numItems = logs().length;
    body.c_vacant.page = logs().length ? 'no' : 'yes';
    fitWindowToList(body, body.list, emptyHeight);
  }
}

const logs = () => ProtoData.instance.heroLog?.logs ?? [];

function drawRow(row: UI_Comstate, { attacker = {}, defender = {}, win = false }: ReturnType<typeof logs>[number]) {
  const hasAttacked = attacker.info?.id === Datas.role.base.id;
  const { info = {}, rank } = hasAttacked ? defender : attacker;
  const { comHead, tfName, tfLv, tfRank } = row.comRight;
  row.c_state.page = hasAttacked ? 'no' : 'yes';
  // The win in the log is the attacker's. The player has won if he attacked and it is true, or if
  // he was attacked and it is false; in both cases the two values are equal.
  row.c_win.page = win === hasAttacked ? 'yes' : 'no';
  comHead.component.setData(info.skin, ConfigTools.getRealmIdByRole(info), info.id);
  tfName.plainText = info.name ?? '';
  tfLv.setVars(info.level ?? 0);
  tfRank.setVars(rank || '-');
}
