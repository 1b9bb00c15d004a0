import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, statues } from '../../../data';
import { ask } from '../../../net';
import { type PropType, ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelTongRenAttribute } from '../../../ui/views/TongRen';
import { PanelInfo } from '../../../widgets/dialogs';
import { fillProperties, hundredths, showProperties } from '../../../widgets/properties';
import { explorer } from './rules';

/** What statues add to, and their rows in `IdStrPropertyName`. */
const raised: readonly PropType[] = ['P_AttackPercent', 'P_DefendPercent', 'P_HpPercent', 'P_SpeedPercent'];
const rows = [27, 28, 29, 30];

const countOf = (statue: number) =>
  (explorer().attributeInfo ?? [])
    .filter(({ id }) => id === statue)
    .reduce((sum, { num }) => sum + LongTools.toNumber(num), 0);
const worthOf = (statue: number) => Config.Data.BronzeMenConst.find(({ type }) => type === statue)?.value ?? 0;

/** Statues that were found in the alley, and what the player is there with their help. */
export class PanelTongRenAttribute extends Dialog<UI_PanelTongRenAttribute> {
  protected override onInit() {
    const { listIcon, btnInfo } = this.panel.body;
    listIcon.itemRenderer = (i, cell) => cell.component.setData(statues[i], countOf(statues[i]));
    this.addStageClick(btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul));
  }

  protected override onShown() {
    // What is known of the player, and not of whoever was looked at last; the answer brings the rest.
    ProtoData.instance.tempProp = { props: Datas.allData.playerProps };
    super.onShown();
    ask(this.panel.body.listIconBuff, 'tempProp', Datas.role.base.id);
  }

  override update() {
    const { body } = this.panel;
    const gain = statues.reduce((sum, statue) => sum + countOf(statue) * worthOf(statue), 0);
    body.listIcon.numItems = statues.length;
    fillProperties(
      body.listIconBuff,
      ({ id }) => rows.includes(id),
      (_, row) => row.tfValue.setVars(`${hundredths(gain)}%`),
    );
    const props = ProtoData.instance.tempProp?.props?.map((prop) =>
      raised.includes(prop.type!)
        ? { ...prop, val: LongTools.numberToLong(LongTools.toNumber(prop.val) + gain) }
        : prop,
    );
    showProperties(body, props);
  }
}
