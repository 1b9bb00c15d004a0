/*
 * Compares the quality rates of this forge level with those of the next, and asks the server for
 * the upgrade. The button checks silver and the player's level before asking. When the answer has
 * been stored, the listener calls updateAll with animation, which redraws the rates and then the
 * bar, cost and hint through updateState.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { DataEquip, DataItem, Datas } from '../../data';
import { ask } from '../../net';
import { BasePanel, SpineData } from '../../ui';
import type { UI_PanelForgeDesk } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs/ComTipsCtrl';
import { PanelAni } from '../../widgets/spine/PanelAni';
import { rateOf, showRates } from './rates';

/** The forge level: how rare the pieces are that it makes, and what the next level costs. */
export class PanelForgeDesk extends BasePanel<UI_PanelForgeDesk> {
  protected override onInit() {
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
    this.addStageClick(body.btnLevelUp, () => {
      const { YinLiang } = Config.Data.ConstItemId;
      const cost = DataEquip.forgeUpgradeCost;
      // No cost means that there is nothing to upgrade to, so the click ends without a message.
      if (cost === undefined) return;
      // Silver is checked first: who lacks both silver and level is told about the silver.
      if (!DataItem.isItemEnough(YinLiang, cost)) ComTipsCtrl.showItemLess(YinLiang);
      else if (Datas.role.base.level < limitOf(Datas.role.forging.level))
        toast(Config.Data.Lang.forgeLevelUpLimitByLevel);
      else ask(body.btnLevelUp, 'forgingUp');
    });
  }

  override update() {
    this.updateAll();
  }

  updateAll(animated = false) {
    const { body } = this.panel;
    const { listQualityRate: list } = body;
    const { level } = Datas.role.forging;
    const now = Config.getForgeLevel(level)?.equipQualityRate ?? [];
    // Stays undefined after the last level; the second column then repeats the present rates, and
    // the rows show their page for the maximum.
    const next = Config.getForgeLevel(level + 1)?.equipQualityRate;
    if (animated) {
      // The middle of the list is converted to the panel's coordinates, and the list's own
      // position is then subtracted, because the effect takes its offset from the list.
      const { x, y } = this.panel.toLocal(list.toGlobal({ x: list.width / 2, y: list.height / 2 }));
      PanelAni.showWithSpineData(SpineData.instance.Fx_ui_changtiaoliuguang, 'start', list, x - list.x, y - list.y);
    }
    body.tfNowLevel.setVars(level);
    body.tfNextLevel.setVars(level + 1);
    showRates(
      list,
      now,
      (row, quality) => {
        row.tfRate1.setVars(rateOf(now, quality));
        row.tfRate2.setVars(rateOf(next ?? now, quality));
        row.c_max.page = next ? 'no' : 'yes';
      },
      animated,
    );
    this.updateState();
  }

  /** What the next level needs. */
  updateState() {
    const { body } = this.panel;
    const { bar, btnLevelUp, comLevelUpNeedProp } = body;
    const { level: forgeLevel } = Datas.role.forging;
    const { level } = Datas.role.base;
    const cost = DataEquip.forgeUpgradeCost;
    body.c_state.page = cost === undefined || !Config.getForgeLevel(forgeLevel + 1) ? 'max' : 'notMax';
    // At the last level the bar, the cost and the hint are left untouched.
    if (cost === undefined || body.c_state_is_max) return;
    const limit = limitOf(forgeLevel);
    // The bar covers just the stretch since the previous forge level, whose limit counts as 0 if
    // it has no row.
    const before = limitOf(forgeLevel - 1);
    comLevelUpNeedProp.component.setNeedNum(cost);
    body.c_levelOk.page = level >= limit ? 'yes' : 'no';
    // With limits 20 and 30 and the player at level 24, the bar stands at 4 of 10 while its title
    // says 24/30. Below 20 the value stays at 0.
    Object.assign(bar, { max: limit - before, value: Math.max(level - before, 0) });
    // The title stops at the limit: level 35 shows as 30/30.
    bar.tfTitle.text = `${Math.min(level, limit)}/${limit}`;
    btnLevelUp.c_hint.page = DataEquip.canForgeUpgrade() ? 'yes' : 'no';
  }
}

/** The player's level that the next forge level needs. */
const limitOf = (forgeLevel: number) => Config.getForgeLevel(forgeLevel)?.levelLimit ?? 0;
