/*
 * Edits the rules by which condensed qi is kept and sends them to the server on saving. Opening
 * copies the stored settings into the controls; from then on the controls hold the player's draft.
 * Nothing is written to the player state here: the server's answer does that, and the dialog
 * closes once the request succeeds.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { decodePropType, encodePropType } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelMeridansAcquire } from '../../ui/views/Main';

/** Which true qi is kept when breath is condensed; the rest becomes experience at once. */
export class PanelMeridansAcquire extends Dialog<UI_PanelMeridansAcquire> {
  /**
   * Pairs each property menu with its check box; the order is that of attrSet, both when saving
   * and when reading back.
   */
  private get rules() {
    const { body } = this.panel;
    return [
      { combo: body.comboProperty1, check: body.btnProperty1 },
      { combo: body.comboProperty2, check: body.btnProperty2 },
      { combo: body.comboProperty3, check: body.btnProperty3 },
    ];
  }

  protected override onInit() {
    const { body } = this.panel;
    const { comboEquipQuality, btnCheckTop, btnCheckDown, btnSave } = body;
    fill(
      comboEquipQuality,
      Config.Data.MeridiansRandAttr.map(({ idName }) => idName),
    );
    for (const { combo, check } of this.rules) {
      fill(
        combo,
        Config.Data.MeridiansMenuPropertyName.map(({ name }) => name),
      );
      // Picking a property switches its rule on, so the player need not tick the box as well.
      this.addStageChanged(combo, () => {
        check.selected = true;
      });
    }
    this.addStageClick(btnCheckDown, () => {
      // The click has already changed the box, so without the card a fresh tick is taken back,
      // while removing a tick is let through.
      if (Datas.isLifeVip || !btnCheckDown.selected) return;
      btnCheckDown.selected = false;
      toast('持终身卡者方可快速凝气');
    });
    this.addStageClick(btnSave, async () => {
      const attrSet = this.rules.map(({ combo, check }) => ({
        propType: decodePropType[Math.max(combo.selectedIndex, 0)],
        isCheck: check.selected,
      }));
      // Qualities begin at 1 and menu positions at 0: the third entry is saved as 3, and update
      // turns it back into position 2.
      const quality = Math.max(comboEquipQuality.selectedIndex, 0) + 1;
      const [isImprove, isSpeedUp] = [btnCheckTop.selected, btnCheckDown.selected];
      // A refused request leaves the dialog open with the draft in it.
      if (await ask(btnSave, 'meridiansSettingSave', quality, isImprove, attrSet, isSpeedUp)) this.close();
    });
  }

  /** What the player has chosen waits for its button. */
  override lookAgain() {}

  override update() {
    const { body } = this.panel;
    const { quality = 1, isImprove, isSpeedUp, attrSet = [] } = Datas.allData.meridiansSetting;
    body.c_vip.page = Datas.isLifeVip ? 'yes' : 'no';
    body.comboEquipQuality.selectedIndex = Math.max(quality - 1, 0);
    body.btnCheckTop.selected = !!isImprove;
    body.btnCheckDown.selected = !!isSpeedUp;
    this.rules.forEach(({ combo, check }, i) => {
      combo.selectedIndex = encodePropType[attrSet[i]?.propType ?? 'P_None'];
      // Set after the menu, so that the saved tick has the last word even if setting the menu
      // counts as a change.
      check.selected = !!attrSet[i]?.isCheck;
    });
  }
}

/**
 * Gives each entry its own position as value, "0", "1" and so on.
 */
function fill(combo: { items: readonly string[]; values: readonly string[] }, names: readonly string[]) {
  combo.items = names;
  combo.values = names.map((_, i) => `${i}`);
}
