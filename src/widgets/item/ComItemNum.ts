import type { ItemChange } from '../../app';
import { Config } from '../../config';
import { DataItem } from '../../data';
import { stopTweens } from '../../engine';
import type { UI_ComItemNum } from '../../ui/views/Common';
import { RunningCounter } from './ItemCounter';
import { showItem } from './picture';

/** How many of an item the player has. The screen wires the "+" and shows it by `c_state`. */
export class ComItemNum extends RunningCounter<UI_ComItemNum> {
  /** Set while coins fly to the counter: changes are shown when they have landed. */
  updateLocked = false;

  constructor(ui: UI_ComItemNum) {
    super(ui, ui.tfNum);
    ui.ldIcon.setNeedDisposeTexture();
    this.onShow();
  }

  /** @contract */
  get ItemID() {
    return this.itemId;
  }

  updateItemId(id: number) {
    this.itemId = id;
    this.onShow();
  }

  protected override showItem() {
    const item = Config.getItem(this.itemId);
    if (!item) return;
    showItem(this.ui.ldIcon, item);
    super.showItem();
  }

  override onValueChange(change: ItemChange) {
    if (!this.updateLocked) super.onValueChange(change);
  }

  lockUpdate() {
    this.updateLocked = true;
    stopTweens(this.tweenNumObj);
  }

  /** @contract */
  unlockUpdate() {
    this.updateLocked = false;
    this.showItem();
  }

  unlockUpdateByAni() {
    this.updateLocked = false;
    this.tweenNum(this.tweenNumObj.v, DataItem.getItemCountNum(this.itemId));
  }
}
