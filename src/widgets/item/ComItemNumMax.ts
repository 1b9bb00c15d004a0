import { type ItemChange, LongTools } from '../../app';
import { Config, Const, type ItemRow } from '../../config';
import { ConfigTools, DataItem, Datas } from '../../data';
import type { UI_ComItemNumMax } from '../../ui/views/Common';
import { ItemCounter } from './ItemCounter';
import { showItem } from './picture';

/** For items whose row knows no limit. */
const usualMost = 999;

/** How many of an item the player has, and how many he can hold. */
export class ComItemNumMax extends ItemCounter<UI_ComItemNumMax> {
  maxNum = 0;

  constructor(ui: UI_ComItemNumMax) {
    super(ui, ui.tfId);
    this.onShow();
  }

  protected showItem() {
    const item = Config.getItem(this.itemId);
    if (!item) return;
    showItem(this.ui.ldIcon, item);
    this.maxNum = mostOf(item);
    this.showCount(DataItem.getItemCountNum(this.itemId));
  }

  onValueChange({ now }: ItemChange) {
    this.showCount(LongTools.toNumber(now));
  }

  private showCount(count: number) {
    this.ui.tfNum.setVars(this.textOf(count), this.textOf(this.maxNum));
  }
}

/** The cards of the player raise most limits. */
function mostOf({ id, getLimit }: ItemRow) {
  if (id === Const.ItemId.YanWuLing) return ConfigTools.getYwlNumMax();
  if (id === Const.ItemId.Yxl) return Config.Data.ConstServer.yxlMaxNum;
  const cards = 1 + Number(Datas.isMonthVip) + 2 * Number(Datas.isLifeVip);
  return getLimit.find(([tier]) => tier === cards)?.[1] ?? usualMost;
}
