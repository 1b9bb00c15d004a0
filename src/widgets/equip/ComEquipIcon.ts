import { App } from '../../app';
import { Config } from '../../config';
import { root } from '../../kit';
import type { EquipDTO } from '../../proto';
import { FguiImg_Common, type UI_ComEquipIcon, type UI_ComEquipIconEmpty } from '../../ui/views/Common';
import { showPicture } from '../item/picture';
import { ComEquipPropertyTipCtrl } from './ComEquipPropertyTipCtrl';
import { completeEquip, qualityOf, rowOf } from './equipData';

/** A piece of equipment on the tile of its quality. A tap shows its card. */
export class ComEquipIcon {
  equipData?: EquipDTO | null;
  /** False: a tap shows no card. */
  clickTipAble = true;
  /** Runs after each tap, with or without a card. */
  onClickCallBack?: ((icon: ComEquipIcon) => void) | null;

  constructor(readonly ui: UI_ComEquipIcon | UI_ComEquipIconEmpty) {
    ui.c_empty_to_yes();
    for (const child of ui.children) child.touchable = false;
  }

  /** With `isBox` the piece still lies in its box. */
  setData(equip?: EquipDTO | null, isBox = false) {
    const { ui } = this;
    this.equipData = equip;
    if (!equip) return ui.c_empty_to_yes();
    completeEquip(equip);
    ui.c_empty_to_no();
    const { iconLevel = 0 } = qualityOf(equip) ?? {};
    if (iconLevel && iconLevel <= ui.c_qualityColor.pageCount) ui.c_qualityColor.selectedIndex = iconLevel - 1;
    const { icon, name } = rowOf(equip);
    showPicture(ui.ldIcon, App.getResEquipIconPath(icon), name);
    if ('c_box' in ui) this.showMarks(ui, equip, isBox);
    ui.on('click', this.onTap, this);
  }

  /** What only the full icon has. */
  private showMarks(ui: UI_ComEquipIcon, { realmId = 0, equipLevel }: EquipDTO, isBox: boolean) {
    const realm = Config.getRealmTable(realmId);
    ui.ldRealmIcon.url = realm ? FguiImg_Common.GetImgUrl(realm.icon) : '';
    if (equipLevel) {
      ui.c_number_to_yes();
      ui.tfLv.setVars(equipLevel);
    } else ui.c_number_to_no();
    if (isBox) {
      ui.c_box_to_yes();
      ui.c_hint_to_yes();
    } else {
      ui.c_box_to_no();
      ui.c_hint_to_no();
    }
  }

  private onTap() {
    if (this.equipData && this.clickTipAble) {
      const tip = ComEquipPropertyTipCtrl.ins;
      tip.setData(this.equipData);
      root.openPopup(tip.ui, this.ui, 'above');
    }
    this.onClickCallBack?.(this);
  }
}
