/*
 * Lists members from the last gangUnBargainRoles answer, each with the time since he was last
 * there. The renderer set in onInit and the count set in update both read roles, so they must see
 * the same answer.
 */
import { LongTools } from '../../../app';
import { ServerTime } from '../../../data';
import { ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelGangNotJoin } from '../../../ui/views/Faction';
import { emptyHeight, fitWindowToList } from '../../../widgets/fit';
import { showAbsence } from '../members/showAbsence';

/** Members who have not haggled in the secret shop today. */
export class PanelGangNotJoin extends Dialog<UI_PanelGangNotJoin> {
  /**
   * Empty before the first answer, which turns c_vacant to yes.
   */
  private get roles() {
    return ProtoData.instance.gangUnBargainRoles?.roles ?? [];
  }

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { name = '', lastQuitTime } = this.roles[i];
      row.tfName.plainText = name;
      // Both times are in seconds, as showAbsence needs them.
      showAbsence(row, row.c_state, ServerTime.getServerTime() - LongTools.toNumber(lastQuitTime));
    };
  }

  override update() {
    const { list, c_vacant } = this.panel.body;
    c_vacant.page = this.roles.length ? 'no' : 'yes';
    list.numItems = this.roles.length;
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}
