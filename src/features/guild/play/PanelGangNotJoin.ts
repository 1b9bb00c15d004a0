import { LongTools } from '../../../app';
import { ServerTime } from '../../../data';
import { ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_ComNotJoin, UI_PanelGangNotJoin } from '../../../ui/views/Faction';
import { emptyHeight, fitWindowToList } from '../../../widgets/fit';

const minute = 60;
const hour = 60 * minute;

/** Members who have not haggled in the secret shop today. */
export class PanelGangNotJoin extends Dialog<UI_PanelGangNotJoin> {
  private get roles() {
    return ProtoData.instance.gangUnBargainRoles?.roles ?? [];
  }

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { name = '', lastQuitTime } = this.roles[i];
      row.tfName.plainText = name;
      showAbsence(row, ServerTime.getServerTime() - LongTools.toNumber(lastQuitTime));
    };
  }

  override update() {
    const { list, c_vacant } = this.panel.body;
    c_vacant.page = this.roles.length ? 'no' : 'yes';
    list.numItems = this.roles.length;
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}

function showAbsence({ c_state, tfTame0, tfTame1 }: UI_ComNotJoin, seconds: number) {
  tfTame0.setVars(Math.floor(seconds / minute));
  tfTame1.setVars(Math.floor(seconds / hour));
  if (seconds < minute) c_state.page = 'OnLine';
  else if (seconds < hour) c_state.page = 'min';
  else c_state.page = seconds < 24 * hour ? '1day' : seconds < 48 * hour ? '3day' : '4day';
}
