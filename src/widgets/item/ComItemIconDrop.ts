/*
 * Shows an item as a bare picture and keeps its id, count and table row for a later tap. `setItem`
 * fills all three; `onTap` then decides by the type in that row whether to use the item, show it
 * as equipment, list its contents, describe it briefly or do nothing.
 */
import { type Int64Like, LongTools } from '../../app';
import { Config, type ItemRow } from '../../config';
import { log } from '../../engine';
import type { UI_ComItemIconDrop } from '../../ui/views/Common';
import { informBriefly, itemType, showContents, showEquip, useItem } from './inform';
import { showItem } from './picture';

const { box, choice, openedBox, kungfuChip, equipment, revealed } = itemType;
/** Of all other types a tap says nothing. */
const described = [1, 2, kungfuChip, 8, revealed];

/** What a fight may leave behind: the bare picture. */
export class ComItemIconDrop {
  itemId = -1;
  itemNum = 0;
  conf: ItemRow | null = null;

  constructor(readonly ui: UI_ComItemIconDrop) {
    ui.on('click', this.onTap, this);
  }

  /** @contract */
  setItem([id, count]: readonly number[]) {
    this.setItemId(id);
    this.setNum(count);
  }

  setItemId(id: number) {
    this.itemId = id;
    this.conf = Config.getItem(id);
    // An unknown id leaves `conf` null, so that `onTap` returns early.
    if (!this.conf) return log.warn('缺少道具配置：', id);
    showItem(this.ui.ldIcon, this.conf);
  }

  /**
   * The count is not drawn, just kept for what a tap shows.
   */
  setNum(count: Int64Like) {
    this.itemNum = LongTools.toNumber(count);
  }

  /**
   * Type 1, for example, lists its contents if `data` has entries, and is described briefly if
   * not.
   */
  private onTap() {
    const { ui, conf, itemNum } = this;
    if (!conf) return;
    const { type, quality, data } = conf;
    if ([box, choice, openedBox].includes(type)) useItem(conf);
    else if (type === equipment) showEquip(ui, conf, quality);
    else if (!described.includes(type)) return;
    else if (type !== kungfuChip && data.length) showContents(conf.id, itemNum);
    else informBriefly(ui, conf, itemNum);
  }
}
