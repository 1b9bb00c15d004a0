/*
 * Draws two foes side by side and runs a callback if the player agrees. Whoever opens the dialog
 * hands over both foes and the callback through `setFoes`, which only stores them; `update` does
 * the drawing from these fields.
 */
import { Config } from '../../../config';
import { Dialog } from '../../../ui';
import type { UI_PanelTongRenHead } from '../../../ui/views/TongRen';
import { type Foe, healthOf, nameOf } from './foes';

/** Who stands in the way now, beside the one whom the player has marked before: one mark takes the other's place. */
export class PanelTongRenHead extends Dialog<UI_PanelTongRenHead> {
  /**
   * Empty defaults let `update` and the buttons run even before `setFoes` has been called.
   */
  private now: Foe = {};
  private marked: Foe = {};
  private confirm = () => {};

  protected override onInit() {
    const { btnYes, btnNo } = this.panel.body;
    this.addStageClick(btnNo, () => this.close());
    this.addStageClick(btnYes, () => {
      // Closes first, so the dialog is out of the way when the callback plays its clip on the
      // screen behind.
      this.close();
      this.confirm();
    });
  }

  setFoes(now: Foe, marked: Foe, confirm: () => unknown) {
    Object.assign(this, { now, marked, confirm });
  }

  override update() {
    const { comHead_L, tfName_L, barHp_L, comHead_R, tfName_R, barHp_R } = this.panel.body;
    const sides = [
      [this.now, comHead_L, tfName_L, barHp_L],
      [this.marked, comHead_R, tfName_R, barHp_R],
    ] as const;
    // A foe with a `teamBlob` is drawn from that player's own data, any other from the monster's
    // configuration.
    for (const [foe, head, name, bar] of sides) {
      const { monsterId = 0, teamBlob } = foe;
      const { skin, realmId, id } = teamBlob?.info ?? {};
      name.plainText = nameOf(foe);
      Object.assign(bar, healthOf(foe));
      if (teamBlob) head.component.setData(skin, realmId, id);
      else head.component.setData(undefined, Config.getMonster(monsterId)?.realm, monsterId);
    }
  }
}
