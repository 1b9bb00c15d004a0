/*
 * Shows one worn piece in a slot: quality colour, icon and level. `setData` fills the place and
 * remembers the piece, and a tap opens its card above the slot and then tells the owner through
 * `onClickCallBack`.
 */
import { App } from '../../app';
import { Datas } from '../../data';
import { root } from '../../kit';
import type { EquipDTO, EquipRefineInfo } from '../../proto';
import type { UI_ComEquip } from '../../ui/views/JingLian';
import type { UI_ComEquip2, UI_ComEquipSword } from '../../ui/views/Main';
import { ComEquipPropertyTipCtrl } from '../../widgets/equip/ComEquipPropertyTipCtrl';
import { qualityOf, rowOf } from '../../widgets/equip/equipData';
import { showPicture } from '../../widgets/item/picture';

/** A place for worn gear. A tap shows the card of the piece. */
export class ComEquip2<View extends UI_ComEquip2 | UI_ComEquipSword | UI_ComEquip = UI_ComEquip2 | UI_ComEquipSword> {
  equipData?: EquipDTO | null;
  /** Of the piece that was here last. */
  part = 0;
  clickTipAble = true;
  onClickCallBack?: ((place: ComEquip2) => void) | null;
  private refining?: EquipRefineInfo | null;

  constructor(readonly ui: View) {
    ui.on('click', this.onTap, this);
  }

  /** Without a piece the place is empty. */
  setData(equip?: EquipDTO | null, refining = Datas.allData.equipRefineInfo) {
    const { ui } = this;
    this.equipData = equip;
    // Returns before the rest is touched, so `part` still names the last piece.
    if (!equip) return ui.c_empty_to_yes();
    this.refining = refining;
    ui.c_empty_to_no();
    const { iconLevel = 0 } = qualityOf(equip) ?? {};
    // Levels count from 1 and pages from 0: level 3 picks page 2. Level 0, or one beyond the last
    // page, leaves the colour as it was.
    if (iconLevel && iconLevel <= ui.c_qualityColor.pageCount) ui.c_qualityColor.selectedIndex = iconLevel - 1;
    const { part, iconForge, name } = rowOf(equip);
    this.part = part;
    showPicture(ui.ldIcon, App.getResEquipIconPath(iconForge), name);
    ui.c_number.page = equip.equipLevel ? 'yes' : 'no';
    ui.tfLv.text = `${equip.equipLevel || ''}`;
  }

  /**
   * The callback runs for an empty place too, and also when the card is switched off.
   */
  private onTap() {
    if (this.equipData && this.clickTipAble) {
      const tip = ComEquipPropertyTipCtrl.ins;
      tip.setData(this.equipData, false, this.refining);
      root.openPopup(tip.ui, this.ui, 'above');
    }
    this.onClickCallBack?.(this);
  }
}
