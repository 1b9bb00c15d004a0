import { App, type Int64Like, LongTools } from '../../../app';
import { Config, type ItemRow } from '../../../config';
import { log } from '../../../engine';
import type { UI_ComGoods } from '../../../ui/views/Faction';
import { ComItemTips } from '../../../widgets/item/ComItemTips';
import { showPicture } from '../../../widgets/item/picture';

/** An item in the guild's shops and tasks. A tap tells what it is. */
export class ComGoods {
  conf?: ItemRow | null;

  constructor(readonly ui: UI_ComGoods) {
    ui.on('click', () => this.conf && ComItemTips.show(this.conf.id, ui));
  }

  /** Takes [item id, count], as tables have them. */
  setItem([id, count]: readonly [id: number, count: Int64Like] | readonly number[]) {
    this.setIconByItemId(id);
    this.setNum(count);
  }

  setIconByItemId(id: number) {
    const item = Config.getItem(id);
    if (!item) return log.warn('缺少道具配置：', id);
    this.conf = item;
    this.ui.c_quality.selectedIndex = item.quality - 1;
    showPicture(this.ui.ldIcon, App.getResPath(item.icon), item.name);
  }

  setNum(count: Int64Like) {
    this.ui.tfNum.text = LongTools.toString(count);
  }
}
