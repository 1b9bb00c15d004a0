import { Config, type DivinePoolRow } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelZhanBuProBablilty } from '../../ui/views/Activity';

/** What the oracle may give, and how often. */
export class PanelZhanBuProBablilty extends Dialog<UI_PanelZhanBuProBablilty> {
  private chances: DivinePoolRow[] = [];

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { items, percent } = this.chances[i];
      const [item, count] = items[0];
      row.tfName.text = Config.getItem(item)?.name ?? '';
      row.tfQuantity.setVars(count);
      row.tfProBablilty.setVars((percent / 100).toFixed(2));
    };
  }

  showZhanBu(type: number) {
    this.chances = Config.Data.DivinePool.filter((row) => row.type === type);
  }

  override update() {
    this.panel.body.list.numItems = this.chances.length;
  }
}
