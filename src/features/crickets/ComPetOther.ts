/*
 * Draws a cricket from the data handed in, without asking for the player's own state.
 */
import { App } from '../../app';
import { Config } from '../../config';
import type { GamerCricketInfo } from '../../proto';
import type { UI_ComPetOther } from '../../ui/views/CuZhi';

/** The cricket of somebody else. */
export class ComPetOther {
  _cricketData?: GamerCricketInfo;

  constructor(readonly ui: UI_ComPetOther) {}

  setData(cricket: GamerCricketInfo) {
    const { ui } = this;
    const { cricketId = 0, star = 0, level = 0 } = cricket;
    const row = Config.getCricket(cricketId);
    this._cricketData = cricket;
    ui.c_capacity_to_yes();
    ui.c_combineed_to_yes();
    ui.c_hint_to_no();
    ui.c_MultlUp_to_no();
    // This hides the blood again, so `setHP` has to come after `setData`.
    ui.c_hp_to_no();
    ui.tfLv.setVars(star, level);
    // With an unknown id the name, picture and quality stay as they were.
    if (!row) return;
    ui.c_quality.page = `${row.quality}` as UI_ComPetOther['c_quality']['page'];
    ui.tfName.text = row.name;
    ui.ldMen.url = App.resCuZhiImgPath(row.image);
  }

  /** How much of its blood is left. */
  setHP(current: number, max: number) {
    this.ui.c_hp_to_yes();
    // 45 of 60 gives "75.00%"; a `max` of 0 gives "0.00%" instead of a division by zero.
    this.ui.tfHp.setVars(`${(max > 0 ? (current / max) * 100 : 0).toFixed(2)}%`);
  }
}
