/*
 * Offers two ways to use firecrackers and shows their price, harm and possible rewards. Either
 * button first checks through hasCrackers that the player owns enough; one then opens the choice
 * of a lion, the other asks the server at once. The lions come in through setTargets and are
 * passed on to that choice.
 */
import { CnTools, LongTools } from '../../app';
import { DataItem, Datas, GameSeting } from '../../data';
import { ask } from '../../net';
import type { LionKingGangBattleInfoToClient } from '../../proto';
import { Dialog, ListRender, openPanel } from '../../ui';
import type { UI_PanelShiWangBaoZhu } from '../../ui/views/ShiWang';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { constant } from './windows/rules';

const price = () => constant(18).value1;

/** Firecrackers strike whole lions: one that the player picks, or some of them. */
export class PanelShiWangBaoZhu extends Dialog<UI_PanelShiWangBaoZhu> {
  private targets: LionKingGangBattleInfoToClient[] = [];

  protected override onInit() {
    const { btnGet, btnGet2, checkNoAni } = this.panel.body;
    this.addStageClick(btnGet, () => {
      if (hasCrackers()) openPanel('PanelShiWangReadyWindows', (panel) => panel.setTargets(this.targets));
    });
    // No lion is named in this request, so the targets of the dialog play no part in it.
    this.addStageClick(btnGet2, () => hasCrackers() && ask(btnGet2, 'lionKingTenFight'));
    this.addStageClick(checkNoAni, () => {
      GameSeting.show_baozhu = checkNoAni.selected;
    });
  }

  setTargets(lions: LionKingGangBattleInfoToClient[]) {
    this.targets = lions;
  }

  override update() {
    const { comNeed, comNeed2, tf_des_1, tf_des_10, list, checkNoAni } = this.panel.body;
    const [item, count] = price();
    // The harm follows the player's power: with a power of 1000 and a factor of 3 it would read as
    // 3000.
    const harm = CnTools.formatNum(LongTools.toNumber(Datas.role.base.power) * constant(19).value);
    for (const need of [comNeed, comNeed2]) need.component.setData(item, count);
    for (const text of [tf_des_1, tf_des_10]) text.setVars(harm);
    ListRender.render_UI_ComItemIcon(list, constant(21).value2);
    checkNoAni.selected = GameSeting.show_baozhu;
  }
}

/**
 * Owning exactly the price is enough. When it is not, the player is told which item he lacks, so
 * callers only have to stop.
 */
function hasCrackers() {
  const [item, count] = price();
  const isEnough = DataItem.getItemCountNum(item) >= count;
  if (!isEnough) ComTipsCtrl.showItemLess(item);
  return isEnough;
}
