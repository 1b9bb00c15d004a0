/*
 * Writes the player's power whenever the view is shown, and lets a caller replace it or play a
 * gain beside it. showAddNum leaves the total alone; a new one has to come through setPowNum.
 */
import { CnTools, LongTools } from '../../app';
import { Datas } from '../../data';
import { BaseComponent } from '../../ui';
import type { UI_ComPowNum } from '../../ui/views/Common';

/** The player's combat power; a gain flashes beside it. */
export class ComPowNum extends BaseComponent<UI_ComPowNum> {
  constructor(ui: UI_ComPowNum) {
    super(ui);
    this.onShow();
  }

  protected override onShow() {
    this.setPowNum(LongTools.toNumber(Datas.role?.base?.power));
  }

  setPowNum(power: number) {
    this.ui.tfNum.text = CnTools.formatNum(power);
  }

  showAddNum(gain: number) {
    const { ui } = this;
    ui.tfUp.text = `+${CnTools.formatNum(gain)}`;
    ui.c_show_to_change();
    ui.aniAdd.play(() => ui.c_show_to_value());
  }
}
