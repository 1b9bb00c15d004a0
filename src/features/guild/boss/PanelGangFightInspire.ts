/*
 * Lists the drummers from the latest gangBossInspireList answer, which lookAgain() requests anew,
 * and fits the window to the rows.
 */
import { DateTimeTools, LongTools } from '../../../app';
import { ServerTime } from '../../../data';
import { ask } from '../../../net';
import { ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelGangFightInspire } from '../../../ui/views/Faction';
import { fitWindowToList } from '../../../widgets/fit';

const day = 86400;
/** Room for what is said before the first drum. */
const emptyHeight = 280;

/** Who has beaten the drum today, and when. */
export class PanelGangFightInspire extends Dialog<UI_PanelGangFightInspire> {
  override lookAgain() {
    ask('gangBossInspireList');
  }

  override update() {
    const { list, c_vacant } = this.panel.body;
    const { records = [] } = ProtoData.instance.gangBossInspireList ?? {};
    c_vacant.page = records.length ? 'no' : 'yes';
    // Set anew at each update because it closes over the records of this answer, and before
    // numItems, which has the rows drawn.
    list.itemRenderer = (i, row) => {
      const { name = '', inspireTime } = records[i];
      const time = LongTools.toNumber(inspireTime);
      row.c_buff.page = time ? 'yes' : 'no';
      // The day's end less 86400 is its start, so a drum at 20:00 gives 72000 seconds, shown as
      // 20:00:00.
      row.tfTime.text = DateTimeTools.getSecFormatHHmmss(time - ServerTime.dayEndTm + day);
      row.tfName.plainText = name;
    };
    list.numItems = records.length;
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}
