import { CnTools, LongTools } from '../../app';
import { Config } from '../../config';
import { ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelOfflineEquipAlert } from '../../ui/views/Main';

/** Each blow of the hammer brings so much experience. */
const experience = 10;

/** What the forge has done while the player was away, as the server told it last. @contract */
export class PanelOfflineEquipAlert extends Dialog<UI_PanelOfflineEquipAlert> {
  override update() {
    const { tfExp, tfCost, tfGetCoin, tfEquip } = this.panel.body;
    const { count = 0, items = [], equips = [] } = ProtoData.instance.offlineForgingResult ?? {};
    const silver = items.find(({ tplId }) => tplId === Config.Data.ConstItemId.YinLiang);
    tfExp.setVars(CnTools.formatNum(experience * count));
    tfCost.setVars(CnTools.formatNum(count));
    tfGetCoin.setVars(CnTools.formatNum(LongTools.toNumber(silver?.count)));
    tfEquip.setVars(equips.length);
  }
}
