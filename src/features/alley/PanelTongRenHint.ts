/*
 * Shows two counts of the same item side by side, with an arrow page for the direction. The counts
 * have to be set before update draws them.
 */
import { Config } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelTongRenHint } from '../../ui/views/TongRen';
import { showItem } from '../../widgets/item/picture';

const token = 4020620;

/** How many tokens the player's team has won or lost. */
export class PanelTongRenHint extends Dialog<UI_PanelTongRenHint> {
  private counts = [0, 0];

  setOldAndNewNum(...counts: [before: number, now: number]) {
    this.counts = counts;
  }

  override update() {
    const { c_up, ldIcon_L, ldIcon_R, tfNumber_L, tfNumber_R } = this.panel.body;
    const [before, now] = this.counts;
    for (const icon of [ldIcon_L, ldIcon_R]) showItem(icon, Config.getItem(token));
    tfNumber_L.text = `${before}`;
    tfNumber_R.text = `${now}`;
    // Equal counts would show as 'yes', but the listener opens no hint for them.
    c_up.page = now < before ? 'no' : 'yes';
  }
}
