/*
 * Shows owned and needed amounts of an item side by side and switches the view between its yes and
 * no state. A new need, a showing of the view and a change of the followed item all end in count,
 * which stores the owned amount, writes both numbers and picks the state.
 */
import { CnTools, type ItemChange, LongTools } from '../../app';
import { Config } from '../../config';
import { DataItem } from '../../data';
import type {
  UI_ComItemIconNumNeedRed,
  UI_ComItemIconNumNeedRedBlackBg,
  UI_ComItemIconNumNeedRedWhiteBg,
} from '../../ui/views/Common';
import { ItemCounter } from './ItemCounter';
import { showItem } from './picture';

type View = UI_ComItemIconNumNeedRed | UI_ComItemIconNumNeedRedBlackBg | UI_ComItemIconNumNeedRedWhiteBg;

/** How many of an item the player has and needs; it keeps up with what he gains and spends. */
export class ComItemIconNumNeedRed extends ItemCounter<View> {
  needNum = 0;
  hasNum = 0;

  constructor(ui: View) {
    super(ui, ui.tfId);
    // Runs after super, when needNum and hasNum have got their initial 0.
    this.onShow();
  }

  setItemId(id: number) {
    this.itemId = id;
    // Needs the new itemId: it drops the former listener and registers for the id it finds.
    this.follow();
    showItem(this.ui.ldIcon, Config.getItem(id));
  }

  setNeedNum(need: number) {
    this.needNum = need;
    this.count();
  }

  setData(id: number, need: number) {
    // The item goes first, because setNeedNum counts whatever itemId names.
    this.setItemId(id);
    this.setNeedNum(need);
  }

  get isEnough() {
    return this.hasNum >= this.needNum;
  }

  protected showItem() {
    if (this.itemId <= 0) return;
    showItem(this.ui.ldIcon, Config.getItem(this.itemId));
    this.count();
  }

  onValueChange({ now }: ItemChange) {
    this.count(LongTools.toNumber(now));
  }

  private count(has = DataItem.getItemCountNum(this.itemId)) {
    this.hasNum = has;
    this.ui.tfNeedNum.setVars(CnTools.formatNum(has), CnTools.formatNum(this.needNum));
    if (this.isEnough) this.ui.c_upgrade_to_yes();
    else this.ui.c_upgrade_to_no();
  }
}
