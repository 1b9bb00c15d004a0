import { App, type Int64Like, LongTools } from '../../app';
import { Config, type ItemRow } from '../../config';
import { log } from '../../engine';
import { openPanel, SpineData } from '../../ui';
import type { UI_ComBagItem } from '../../ui/views/Bag';
import type { UI_ComItemIcon, UI_ComItemIconMin } from '../../ui/views/Common';
import { itemTip } from './ItemTip';
import { inform, itemType, useItem } from './inform';
import { showPicture } from './picture';
import { shine } from './shine';

/** From this quality on a tile shines: red first, gold above it. */
const shiningQuality = 4;
/** Types of which a tap only tells, in the bag, too. */
const described = [1, 2, 4, 5, 19, 20, 21];

/** An item on the tile of its quality. A tap tells what it is; in the bag it uses it. */
export class ComItemIcon {
  /** The tooltip that all item icons share; none until the first tap that needs it. @contract */
  static get normalTip() {
    return itemTip.view;
  }

  itemId = -1;
  itemNum = 0;
  conf: ItemRow | null = null;
  /** What a tap does; every new item sets it back to "normal". */
  inPage: 'normal' | 'combine' | 'bag' = 'normal';
  /** False: a tap tells nothing. */
  clickTipAble = true;

  constructor(readonly ui: UI_ComItemIcon | UI_ComItemIconMin | UI_ComBagItem) {
    ui.tfNum.text = '';
    ui.offAll('click');
    ui.on('click', this.onTap, this);
  }

  /** Shows an item without touching its count; -1 shows an empty place. */
  setItemId(id: number) {
    const { ui } = this;
    this.itemId = id;
    if (id === -1) {
      ui.c_blank_to_yes();
      ui.c_quality.selectedIndex = 0;
      return;
    }
    ui.c_blank_to_no();
    this.conf = Config.getItem(id);
    if (!this.conf) return log.warn('缺少道具配置：', id);
    const { icon, name, quality, showFragment } = this.conf;
    this.inPage = 'normal';
    showPicture(ui.ldIcon, App.getItemIconPath(icon), name);
    ui.c_quality.selectedIndex = quality - 1;
    ui.comAni.visible = quality >= shiningQuality;
    if (quality >= shiningQuality) this.shine();
    if (showFragment) ui.c_debris_to_yes();
    else ui.c_debris_to_no();
  }

  private shine() {
    const { comAni, width } = this.ui;
    const { Fx_ui_iconliuguang: light } = SpineData.instance;
    // The light is drawn for a tile of 112.
    comAni.setScale(width / 112, width / 112);
    shine(comAni, light, () => {
      const { quality } = this.conf ?? { quality: 0 };
      return quality === shiningQuality ? light.ani_loophong.name : light.ani_loophuang.name;
    });
  }

  /** Every digit is shown. */
  setNum(count: Int64Like) {
    this.ui.tfNum.text = LongTools.toString(count);
    this.itemNum = LongTools.toNumber(count);
  }

  setData(id: number, count: Int64Like) {
    this.setItemId(id);
    this.setNum(count);
  }

  /** Takes [item id, count], as tables have them. */
  setItem([id, count]: readonly [id: number, count: Int64Like] | readonly number[]) {
    this.setData(id, count);
  }

  /** Without a count; who shows another one later puts `c_num` back to "show". */
  setItem_justID(id: number) {
    this.setItemId(id);
    this.ui.tfNum.text = '';
    this.ui.c_num_to_hide();
  }

  /** @contract */
  setEmpty() {
    showPicture(this.ui.ldIcon, '', '');
    this.ui.tfNum.text = '';
    this.ui.c_quality.selectedIndex = 0;
  }

  /** The red dot: there is something to do with the item. */
  showRed(isShown: boolean) {
    if (isShown) this.ui.c_red_to_show();
    else this.ui.c_red_to_hide();
  }

  /** In place of the count, where the item is a piece of equipment. */
  showEquipLevel() {
    if (this.conf?.type === itemType.equipment)
      this.ui.tfNum.text = `${this.conf.data[4]?.[0] ?? 0}${Config.Data.Lang.txtJi}`;
  }

  /** @contract */
  static hideTip() {
    itemTip.hide();
  }

  static disposeTip() {
    itemTip.dispose();
  }

  private onTap() {
    const { ui, conf, inPage, itemId, itemNum } = this;
    if (itemId === -1 || !conf) return;
    if (inPage === 'combine') openPanel('PanelItemPerpertyCombine', (panel) => panel.setData(conf));
    else if (inPage === 'bag' && !described.includes(conf.type)) useItem(conf);
    else if (this.clickTipAble) inform(ui, conf, itemNum || 1);
  }
}
