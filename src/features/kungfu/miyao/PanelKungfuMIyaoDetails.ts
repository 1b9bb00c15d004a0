/*
 * Lists the levels at which the selected manual strengthens its art and marks those already
 * reached. It keeps no state of its own: manual and level are read from the live
 * PanelKungfuMiyaoMain on each update, and without that panel the list is empty.
 */
import { Config } from '../../../config';
import { Dialog } from '../../../ui';
import type { UI_PanelKungfuMIyaoDetails } from '../../../ui/views/Miyao';
import { fitView, fitWindowToList } from '../../../widgets/fit';
import { PanelKungfuMiyaoMain } from './PanelKungfuMiyaoMain';

/** How a secret manual makes its art itself stronger. */
export class PanelKungfuMIyaoDetails extends Dialog<UI_PanelKungfuMIyaoDetails> {
  override update() {
    const { miyaoConf, level = 0 } = PanelKungfuMiyaoMain.instance() ?? {};
    const { kungfuStrengthen = [], kungfuStrengthenShow = [] } = miyaoConf ?? {};
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const [at] = kungfuStrengthen[i];
      // Descriptions are matched by level, not by position. A level without an entry falls back to
      // 0, and an unknown row to empty text.
      const [, show = 0] = kungfuStrengthenShow.find(([level]) => level === at) ?? [];
      row.c_activate.page = at <= level ? 'yes' : 'no';
      row.tfName.setVars(at);
      row.tfDetalls.text = Config.getKungfuStrengthenShow(show)?.desc ?? '';
      fitView(row, row.tfDetalls, 14);
    };
    list.numItems = kungfuStrengthen.length;
    fitWindowToList(this.panel.body, list);
  }
}
