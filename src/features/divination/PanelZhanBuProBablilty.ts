/*
 * Lists what one pool type can give, with each row's chance in percent. showZhanBu picks the rows
 * and update sets the list's length; the renderer then looks up each row by index and works out
 * its chance against the whole chosen pool. So showZhanBu must come before the drawing that is to
 * show its rows.
 */
import { Config, type DivinePoolRow } from '../../config';
import { Datas } from '../../data';
import { Dialog } from '../../ui';
import type { UI_PanelZhanBuProBablilty } from '../../ui/views/Activity';

/** What the oracle may give, and how often. */
export class PanelZhanBuProBablilty extends Dialog<UI_PanelZhanBuProBablilty> {
  private chances: DivinePoolRow[] = [];

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, row) => {
      const { items } = this.chances[i];
      const [item, count] = items[0];
      row.tfName.text = Config.getItem(item)?.name ?? '';
      row.tfQuantity.setVars(count);
      row.tfProBablilty.setVars(chanceOf(this.chances[i], this.chances).toFixed(2));
    };
  }

  showZhanBu(type: number) {
    this.chances = Config.Data.DivinePool.filter((row) => row.type === type);
  }

  override update() {
    this.panel.body.list.numItems = this.chances.length;
  }
}

/** In percent. What is used up does not come any more: the others take its place. */
function chanceOf(wanted: DivinePoolRow, all: readonly DivinePoolRow[]) {
  const drawn = (id: number) => Datas.allData.divine?.drawLimit?.find(({ key }) => key === id)?.val ?? 0;
  // A row without a drawLimit never runs out; one with a limit of 1 drops out once its recorded
  // count is 1.
  const open = all.filter(({ id, drawLimit }) => !drawLimit || drawn(id) < drawLimit);
  const sum = open.reduce((sum, { percent }) => sum + percent, 0);
  // With percents 20, 30 and 50 and the 50 used up, the 20 becomes 100 * 20 / 50 = 40. A row that
  // is out gets 0 before any division, so an empty pool does not divide by zero.
  return open.includes(wanted) ? (100 * wanted.percent) / sum : 0;
}
