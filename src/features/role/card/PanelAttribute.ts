import { CnTools, LongTools } from '../../../app';
import { Config, type IdStrPropertyNameRow } from '../../../config';
import { Datas } from '../../../data';
import type { List } from '../../../kit';
import { encodePropType, ProtoData } from '../../../proto';
import { BasePanel } from '../../../ui';
import type { UI_ComBasicsnUmber, UI_ComFightUmber, UI_PanelAttribute } from '../../../ui/views/Main';
import { PanelInfo } from '../../../widgets/dialogs';

/** From this id on, properties are shares in hundredths of a percent. */
const firstShare = 15;
const hundredths = (value: number) => (value / 100).toFixed(2);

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

    fill(
      listBasicsn,
      ({ type, showid }) => type === 1 && !!showid,
      ({ id }, row) => {
        const value = values.get(id);
        const text = id < firstShare && value !== undefined ? CnTools.formatNum(value) : hundredths(value ?? 0);
        row.tfValue.setVars(id < firstShare ? text : `${text}%`);
      },
    );
    fill(
      listFight,
      ({ type, showid }) => type === 2 || (type === 3 && !!showid),
      ({ id }, row: UI_ComFightUmber) => {
        const value = values.get(id) ?? 0;
        row.tfValue.setVars(CnTools.formatNum(value));
        row.tfProbability.setVars(`${Math.round((10_000 * value) / basis) / 100}%`);
      },
    );
    fill(
      listSpecia,
      ({ type, showid }) => type > 3 && !!showid,
      ({ id }, row) => row.tfValue.setVars(hundredths(values.get(id) ?? 0)),
    );
  }
}

/** One row for each property of a kind. */
function fill<Row extends UI_ComBasicsnUmber>(
  list: List,
  isMeant: (property: IdStrPropertyNameRow) => boolean,
  draw: (property: IdStrPropertyNameRow, row: Row) => void,
) {
  const properties = Config.Data.IdStrPropertyName.filter(isMeant);
  list.itemRenderer = (i, row: Row) => {
    row.tfName.setVars(properties[i].name);
    draw(properties[i], row);
  };
  list.numItems = properties.length;
}
