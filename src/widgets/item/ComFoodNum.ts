/*
 * Shows the count of one item and writes each new value straight into the text.
 */
import { type ItemChange, LongTools } from '../../app';
import { Const } from '../../config';
import { DataItem } from '../../data';
import type { UI_ComFoodNum } from '../../ui/views/Common';
import { ItemCounter } from './ItemCounter';

/** How much charcoal the player has: it changes too often to run. */
export class ComFoodNum extends ItemCounter<UI_ComFoodNum> {
  constructor(ui: UI_ComFoodNum) {
    super(ui);
    // Has to be set first, as `showItem` reads it.
    this.itemId = Const.ItemId.Food;
    this.showItem();
  }

  protected showItem() {
    this.ui.tfNum.text = this.textOf(DataItem.getItemCountNum(this.itemId));
  }

  /**
   * Uses the count that the change carries instead of asking `DataItem`.
   */
  onValueChange({ now }: ItemChange) {
    this.ui.tfNum.text = this.textOf(LongTools.toNumber(now));
  }
}
