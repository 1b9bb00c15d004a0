/*
 * Works out the odds of the gear a task promises and shows them beside that item. ratesOfTask
 * drops the lowest qualities of a forge level and rescales the rest to parts of 10,000. The panel
 * asks for these shares at each update and fills the list from them.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import { BasePanel } from '../../ui';
import type { UI_PanelTaskEquipProbability } from '../../ui/views/Main';
import { fitWindowToList } from '../../widgets/fit';
import { type Rates, rateOf, showRates } from './rates';

const whole = 10_000;

/** Without its lowest qualities the rest of the forge's chances fill the whole; the best one always stays. */
export function ratesOfTask(forgeLevel: number): Rates {
  const all = Config.getForgeLevel(forgeLevel)?.equipQualityRate ?? [];
  // Up to forge level 3 two qualities fall away, above it three, but the last entry stays: with
  // three qualities at level 5, min(3, 2) drops two.
  const kept = all.slice(Math.min(forgeLevel <= 3 ? 2 : 3, all.length - 1));
  const total = kept.reduce((sum, [, weight]) => sum + weight, 0);
  if (!total) return [];
  const rates = kept.map(([quality, weight]) => [quality, Math.floor((whole * weight) / total)]);
  // Rounding down leaves a remainder, which the last quality takes: weights 1, 1, 1 give 3333
  // each, and the last becomes 3334.
  rates.at(-1)![1] += whole - rates.reduce((sum, [, share]) => sum + share, 0);
  return rates;
}

/** How good the piece of gear may be that a task promises. */
export class PanelTaskEquipProbability extends BasePanel<UI_PanelTaskEquipProbability> {
  protected override onInit() {
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
  }

  override update() {
    const { comIcon, tfName, tfDesc, listQualityRate } = this.panel.body;
    const id = Config.Data.ConstItemId.BiDeSuiJiTaoZhuang;
    const item = Config.getItem(id);
    const rates = ratesOfTask(Datas.role.forging.level);
    comIcon.component.setItem_justID(id);
    tfName.setVars(item?.name ?? '');
    tfDesc.setVars(item?.desc ?? '');
    showRates(listQualityRate, rates, (row, quality) => row.tfRate1.setVars(rateOf(rates, quality)));
    fitWindowToList(this.panel.body, listQualityRate);
  }
}
