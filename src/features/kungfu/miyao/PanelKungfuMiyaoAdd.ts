/*
 * Shows the attribute gains of the selected manual level by level and marks those already reached,
 * reading gains and level from the live PanelKungfuMiyaoMain on each update.
 */
import { ConfigTools } from '../../../data';
import { Dialog } from '../../../ui';
import type { UI_PanelKungfuMiyaoAdd } from '../../../ui/views/Miyao';
import { fitWindowToList } from '../../../widgets/fit';
import { PanelKungfuMiyaoMain } from './PanelKungfuMiyaoMain';

/** What each level of a secret manual adds to the player. */
export class PanelKungfuMiyaoAdd extends Dialog<UI_PanelKungfuMiyaoAdd> {
  override update() {
    const { miyaoAttributeIncrease = [], level = 0 } = PanelKungfuMiyaoMain.instance() ?? {};
    // The copy matters because reverse() works in place and the array belongs to the main panel,
    // which relies on its descending order. Here the lowest level comes first.
    const gains = [...miyaoAttributeIncrease].reverse();
    const { list } = this.panel.body;
    list.itemRenderer = (i, row) => {
      const [at, property, value] = gains[i];
      row.c_activate.page = at <= level ? 'yes' : 'no';
      row.tfName.setVars(at);
      row.tfAdd.setVars(ConfigTools.getPropertyAddStr(property, value));
    };
    list.numItems = gains.length;
    fitWindowToList(this.panel.body, list);
  }
}
