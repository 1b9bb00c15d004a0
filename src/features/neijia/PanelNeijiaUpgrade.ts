import { CnTools } from '../../app';
import { Config } from '../../config';
import { DataItem } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelNeijiaUpgrade } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { fitWindowToList } from '../../widgets/fit';
import { armorNow, gainsOf, gainText } from './armor';

/** What the next rank of the armour brings, and what it costs. */
export class PanelNeijiaUpgrade extends Dialog<UI_PanelNeijiaUpgrade> {
  private armorId = Config.Data.Armor[0].id;

  protected override onInit() {
    const { btnJinjie } = this.panel.body;
    this.addStageClick(btnJinjie, () => {
      const { jinjieNeedItem } = armorNow().row;
      if (!DataItem.isItemEnough_need(jinjieNeedItem)) ComTipsCtrl.showItemLess(jinjieNeedItem[0]);
      else ask(btnJinjie, 'armorUp', 1);
    });
  }

  setArmor(id: number) {
    this.armorId = id;
  }

  override update() {
    const { body } = this.panel;
    const { rank, level, row, next, state } = armorNow();
    const [now, then] = [gainsOf(row, this.armorId), gainsOf(next, this.armorId)];
    body.tfRankLevel.setVars(CnTools.getNumStr(rank), level);
    body.tfRankNeedLevel.setVars(row.levelLimit - level);
    body.c_max.page = next ? 'no' : 'yes';
    body.c_rankUp.page = state === 'jinjie' ? 'yes' : 'no';
    body.comNeed.component.setData(row.jinjieNeedItem[0], row.jinjieNeedItem[1]);
    body.btnJinjie.c_hint.page = DataItem.isItemEnough_need(row.jinjieNeedItem) ? 'yes' : 'no';
    body.listProperty.itemRenderer = (i, line) => {
      line.tfname.text = Config.getIdStrPropertyName(now[i][0])?.name ?? '';
      line.tfNow.text = withoutName(gainText(now[i], level));
      line.c_max.page = then[i] ? 'no' : 'yes';
      line.tfNext.text = then[i] ? withoutName(gainText(then[i], 0)) : '';
    };
    body.listProperty.numItems = now.length;
    fitWindowToList(body, body.listProperty);
  }
}

const withoutName = (text: string) => text.slice(text.indexOf('+'));
