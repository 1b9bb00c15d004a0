import { CnTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { encodePropType, ProtoData } from '../../../proto';
import { BasePanel } from '../../../ui';
import type { UI_ComBasicsnUmber, UI_ComFightUmber, UI_ComProperty, UI_PanelAttribute } from '../../../ui/views/Main';
import { PanelInfo } from '../../../widgets/dialogs';
import { basics, fighting, fillProperties, firstShare, hundredths, special } from './properties';

/** All properties of whoever was asked about last. */
export class PanelAttribute extends BasePanel<UI_PanelAttribute> {
  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => PanelAttribute.dispose());
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
  }

  override update() {
    const { listBasicsn, listFight, listSpecia } = this.panel.body;
    const values = new Map(
      ProtoData.instance.tempProp?.props?.map(({ type, val }) => [encodePropType[type!], LongTools.toNumber(val)]),
    );
    const basis = Config.getRealmTable(Datas.role.base.realmId)?.fightAttribyteAssertBasis || 1;

    fillProperties(listBasicsn, basics, (id, row: UI_ComBasicsnUmber) => {
      const value = values.get(id);
      const text = id < firstShare && value !== undefined ? CnTools.formatNum(value) : hundredths(value ?? 0);
      row.tfValue.setVars(id < firstShare ? text : `${text}%`);
    });
    fillProperties(listFight, fighting, (id, row: UI_ComFightUmber) => {
      const value = values.get(id) ?? 0;
      row.tfValue.setVars(CnTools.formatNum(value));
      row.tfProbability.setVars(`${Math.round((10_000 * value) / basis) / 100}%`);
    });
    fillProperties(listSpecia, special, (id, row: UI_ComProperty) =>
      row.tfValue.setVars(hundredths(values.get(id) ?? 0)),
    );
  }
}
