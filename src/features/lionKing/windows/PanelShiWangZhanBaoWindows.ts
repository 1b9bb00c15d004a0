/*
 * Shows the members it is handed, the greatest damage first, in a window fitted to their number.
 * setMembers() just stores them; rows appear when update() runs.
 */
import { CnTools, LongTools } from '../../../app';
import type { LionKingGangMemberDamageDTO } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangZhanBaoWindows } from '../../../ui/views/ShiWang';
import { fitWindowToList } from '../../../widgets/fit';

/** What each member of a guild has done. */
export class PanelShiWangZhanBaoWindows extends Dialog<UI_PanelShiWangZhanBaoWindows> {
  private members: LionKingGangMemberDamageDTO[] = [];

  protected override onInit() {
    this.panel.body.list.itemRenderer = (place, row) => {
      const { name = '', damage } = this.members[place];
      row.tfRank.setVars(place + 1);
      row.tfName.plainText = name;
      row.tfHit.setVars(CnTools.formatNum(LongTools.toNumber(damage)));
    };
  }

  setMembers(members: readonly LionKingGangMemberDamageDTO[] = []) {
    const harm = ({ damage }: LionKingGangMemberDamageDTO) => LongTools.toNumber(damage);
    // Sorting a copy leaves the caller's list in its own order. Without a list the window has no
    // rows.
    this.members = [...members].sort((one, other) => harm(other) - harm(one));
  }

  override update() {
    const { body } = this.panel;
    // The rows are counted out before the window is fitted to the list.
    body.list.numItems = this.members.length;
    fitWindowToList(body, body.list);
  }
}
