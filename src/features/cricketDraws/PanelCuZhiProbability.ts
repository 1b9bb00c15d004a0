/*
 * Fills the dialog with the odds of a search, all from one row of rates: places 0 to 3 go to
 * listNext, 4 to 7 to listNow, and place 8 stands alone in tfNum.
 */
import { Config } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelCuZhiProbability } from '../../ui/views/CuZhi';
import { search } from './search';

/**
 * A rate of 1250 reads 12.50%; a missing one counts as 0 and reads 0.00%.
 */
const inPercent = (rate = 0) => `${(rate / 100).toFixed(2)}%`;

/** What a search can bring, and how often. */
export class PanelCuZhiProbability extends Dialog<UI_PanelCuZhiProbability> {
  override update() {
    const { listNext, listNow, tfNum, listFight } = this.panel.body;
    const { showRate } = Config.getCricketBannerGoupName(search)!;
    const [chips, crickets] = [showRate.slice(0, 4), showRate.slice(4, 8)];
    listNext.itemRenderer = (i, { tf }) => {
      tf.text = inPercent(chips[i]);
    };
    listNow.itemRenderer = (i, { tf }) => {
      tf.text = inPercent(crickets[i]);
    };
    listNext.numItems = chips.length;
    listNow.numItems = crickets.length;
    tfNum.tf.text = inPercent(showRate[8]);
    listFight.tfKongfuName.text = Config.Data.Lang.CricketBanner1stSfOutPut;
  }
}
