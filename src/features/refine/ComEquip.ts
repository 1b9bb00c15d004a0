import type { EquipDTO, EquipRefineInfo } from '../../proto';
import type { UI_ComEquip } from '../../ui/views/JingLian';
import { AutoForgeSelect } from '../forge/auto/AutoForgeSelect';
import { ComEquip2 } from '../forge/ComEquip2';

/** A place of the gear on the refining screen. */
export class ComEquip extends ComEquip2<UI_ComEquip> {
  override setData(equip?: EquipDTO | null, refining?: EquipRefineInfo) {
    const { ui } = this;
    ui.c_empty_all_to_no();
    ui.c_up_to_no();
    ui.comAni.visible = false;
    super.setData(equip, refining);
  }

  /** Its level of refining, with or without a piece. */
  showLevel(level: number) {
    this.ui.c_number_to_yes();
    this.ui.tfLv.text = `${level}`;
  }

  /** Whether the piece is better than what is worn. @contract */
  checkShowArrow() {
    this.ui.c_up.page = this.equipData && AutoForgeSelect.checkEquipPowIsUpNew(this.equipData) ? 'yes' : 'no';
  }
}
