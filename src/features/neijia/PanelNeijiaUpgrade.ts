/*
 * Compares the armour's gains at the present level with those at level 0 of the next rank, and
 * offers the step up for its price. Whoever opens the window names the armour through setArmor;
 * rank, level and cost are shared by all armours and come from DataArmor.now. The button only
 * sends the request, and the listener closes the window when the answer comes while the armour
 * screen is shown.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { armorGains, armorGainText, DataArmor, DataItem } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelNeijiaUpgrade } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { fitWindowToList } from '../../widgets/fit';

/** What the next rank of the armour brings, and what it costs. */
export class PanelNeijiaUpgrade extends Dialog<UI_PanelNeijiaUpgrade> {
  private armorId = Config.Data.Armor[0].id;

  protected override onInit() {
    const { btnJinjie } = this.panel.body;
    this.addStageClick(btnJinjie, () => {
      const { jinjieNeedItem } = DataArmor.now.row;
      if (!DataItem.isItemEnough_need(jinjieNeedItem)) ComTipsCtrl.showItemLess(jinjieNeedItem[0]);
      else ask(btnJinjie, 'armorUp', 1);
    });
  }

  /**
   * Draws nothing by itself; the id takes effect with the next update.
   */
  setArmor(id: number) {
    this.armorId = id;
  }

  override update() {
    const { body } = this.panel;
    const { rank, level, row, next, state } = DataArmor.now;
    // The two lists are paired by position, so both ranks must name their properties in the same
    // order. Where the second has no partner, the line shows that it is at its maximum.
    const [now, then] = [armorGains(row, this.armorId, level), armorGains(next, this.armorId, 0)];
    body.tfRankLevel.setVars(CnTools.getNumStr(rank), level);
    // Levels still missing in this rank: with a limit of 10 and level 7 it is 3.
    body.tfRankNeedLevel.setVars(row.levelLimit - level);
    body.c_max.page = next ? 'no' : 'yes';
    body.c_rankUp.page = state === 'jinjie' ? 'yes' : 'no';
    body.comNeed.component.setData(row.jinjieNeedItem[0], row.jinjieNeedItem[1]);
    body.btnJinjie.c_hint.page = DataItem.isItemEnough_need(row.jinjieNeedItem) ? 'yes' : 'no';
    body.listProperty.itemRenderer = (i, line) => {
      line.tfname.text = Config.getIdStrPropertyName(now[i][0])?.name ?? '';
      line.tfNow.text = armorGainText(now[i]);
      line.c_max.page = then[i] ? 'no' : 'yes';
      line.tfNext.text = then[i] ? armorGainText(then[i]) : '';
    };
    body.listProperty.numItems = now.length;
    // Comes after numItems, because the window is fitted to the rows.
    fitWindowToList(body, body.listProperty);
  }
}
