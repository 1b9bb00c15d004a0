/*
 * Sets up a running counter for one item, the ingots: the constructor names the item, then shows
 * it.
 */
import { Const } from '../../config';
import type { UI_ComDiamondNum } from '../../ui/views/Common';
import { RunningCounter } from './ItemCounter';

/** How many ingots the player has. */
export class ComDiamondNum extends RunningCounter<UI_ComDiamondNum> {
  constructor(ui: UI_ComDiamondNum) {
    super(ui);
    this.itemId = Const.ItemId.Diamond;
    this.showItem();
  }
}
