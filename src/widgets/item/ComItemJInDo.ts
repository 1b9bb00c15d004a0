/*
 * Shows a milestone's reward with its quality, amount and threshold, and lets it shine from a
 * certain quality on. setData fills the view through setItemId and setNum, which also keep the id,
 * row and amount that a later tap passes on.
 */
import { type Int64Like, LongTools } from '../../app';
import { Config, type ItemRow } from '../../config';
import { log } from '../../engine';
import { SpineData } from '../../ui';
import type { UI_ComItemJInDo } from '../../ui/views/Common';
import { informBriefly } from './inform';
import { showItem } from './picture';
import { shine } from './shine';

/** From this quality on a milestone shines. */
const shiningQuality = 5;

/** A reward that waits at a milestone, with what must be reached for it. The screen sets `c_state`. */
export class ComItemJInDo {
  itemId = -1;
  itemNum = 0;
  conf: ItemRow | null = null;
  /** False where a tap claims the reward. */
  clickTipAble = true;

  constructor(readonly ui: UI_ComItemJInDo) {
    ui.tfNumber.text = ui.tfProgressValue.text = '';
    ui.on('click', this.onTap, this);
  }

  setData([id, count]: readonly number[], threshold: number | string) {
    this.setItemId(id);
    this.setNum(count);
    this.ui.tfProgressValue.text = `${threshold}`;
  }

  setItemId(id: number) {
    const { ui } = this;
    this.itemId = id;
    this.conf = Config.getItem(id);
    // conf is already null here, so a tap on an unknown item does nothing.
    if (!this.conf) return log.warn('缺少道具配置：', id);
    const { quality } = this.conf;
    showItem(ui.ldIcon, this.conf);
    // Qualities count from 1 and pages from 0: quality 5 picks page 4.
    ui.c_quality.selectedIndex = quality - 1;
    // Set for lesser rewards too, so that a view used again loses the shine of its former item.
    ui.comAni.visible = quality >= shiningQuality;
    const { Fx_ui_kelinqu: light } = SpineData.instance;
    if (quality >= shiningQuality) shine(ui.comAni, light, () => light.ani_start.name);
  }

  setNum(count: Int64Like) {
    this.ui.tfNumber.text = LongTools.toString(count);
    this.itemNum = LongTools.toNumber(count);
  }

  private onTap() {
    const { ui, itemId, conf, itemNum } = this;
    if (itemId !== -1 && conf && this.clickTipAble) informBriefly(ui, conf, itemNum);
  }
}
