/*
 * Shows the rates of the five qualities at the present level and at the next one.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { Dialog } from '../../ui';
import type { UI_PanelMeridiansProbability } from '../../ui/views/Main';

/** How often each quality is condensed, now and at the next level of the elixir field. */
export class PanelMeridiansProbability extends Dialog<UI_PanelMeridiansProbability> {
  override update() {
    const { c_max, tfCur, tfNext, listNow, listNext } = this.panel.body;
    const { level = 0 } = Datas.allData.meridiansInfo;
    // The number of rows is taken as the highest level. There next equals level, so both lists
    // show the same rates.
    const isLast = level >= Config.Data.MeridiansLevel.length;
    const next = isLast ? level : level + 1;
    c_max.page = isLast ? 'yes' : 'no';
    tfCur.setVars(level);
    tfNext.setVars(next);
    for (const [list, at] of [
      [listNow, level],
      [listNext, next],
    ] as const) {
      const row = Config.getMeridiansLevel(at);
      // The order must be that of the rows on the panel, lowest quality first.
      const rates = row ? [row.greenRate, row.blueRate, row.purpleRate, row.orangeRate, row.redRate] : [];
      list.rows().forEach(({ tf }, i) => {
        // Rates are hundredths of a percent: 1234 becomes 12.34%. A missing row gives 0.00%
        // throughout.
        tf.text = `${((rates[i] ?? 0) / 100).toFixed(2)}%`;
      });
    }
  }
}
