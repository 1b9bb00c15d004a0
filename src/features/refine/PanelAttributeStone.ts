/*
 * Adds up the values of all the player's stones by property and spreads the sums over three lists:
 * basic, fighting and special. The lists are led by their fixed sets of properties, not by the
 * stones, so a property without a stone still gets its row. The sums are built anew with each
 * update and kept nowhere else.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { encodePropType } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_ComBasicsnUmber, UI_ComProperty, UI_PanelAttributeStone } from '../../ui/views/Main';
import { PanelInfo } from '../../widgets/dialogs';
import { basics, basicText, fighting, fillProperties, hundredths, special } from '../../widgets/properties';

/** What all stones of the player's gear add up to. */
export class PanelAttributeStone extends Dialog<UI_PanelAttributeStone> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
  }

  override update() {
    const { listBasicsn, listFight, listSpecia } = this.panel.body;
    const sums = new Map<number, number>();
    for (const { propType, addValue = 0 } of Datas.allData.gemList) {
      // Stones carry the property by name, while the lists ask by number.
      const id = encodePropType[propType!];
      // Stones with the same property share one entry: 30 and 50 make 80.
      sums.set(id, (sums.get(id) ?? 0) + addValue);
    }
    // Turns a missing entry into 0, so the texts below always get a number.
    const sumOf = (id: number) => sums.get(id) ?? 0;
    fillProperties<UI_ComBasicsnUmber>(listBasicsn, basics, (id, row) => row.tfValue.setVars(basicText(id, sumOf(id))));
    fillProperties<UI_ComProperty>(listFight, fighting, (id, row) => row.tfValue.setVars(CnTools.formatNum(sumOf(id))));
    fillProperties<UI_ComProperty>(listSpecia, special, (id, row) => row.tfValue.setVars(hundredths(sumOf(id))));
  }
}
