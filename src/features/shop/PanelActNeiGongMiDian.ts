/*
 * Shows the levels of a bought scripture, the insight gathered and the experience gained. All
 * drawing goes through the book getter, which turns the stored record into plain numbers, and
 * stateOf, which sorts each level into done, current, ready or closed. A tap on a ready level asks
 * the server to activate it.
 */
import { CnTools } from '../../app';
import { Config, type SecretScriptureRow } from '../../config';
import { Datas, PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComNeiGongMiDian, UI_PanelActNeiGongMiDian } from '../../ui/views/Activity';
import { Purchase } from './Purchase';

/** The scripture of inner power: whoever has it gains insight by exercise, and reads it level by level. */
export class PanelActNeiGongMiDian extends Dialog<UI_PanelActNeiGongMiDian> {
  protected override onInit() {
    const { list, btnBuy1 } = this.panel.body;
    const { NeiGongMiJi } = Config.Data.ConstPaymentId;
    btnBuy1.title = PayTools.priceOf(NeiGongMiJi);
    list.itemRenderer = (i, row) => this.drawLevel(row, i);
    this.addStageClick(btnBuy1, () => Purchase.instance.buyProduct(NeiGongMiJi));
    this.addStageListItemClick(list, (row) => {
      // row.data is the level id that drawLevel put there. Rows in any other state do nothing.
      if (row.c_activityState_is_can) ask(row, 'secretScriptureActivation', row.data);
    });
  }

  protected override onShown() {
    super.onShown();
    const { level, insight } = this.book;
    // Finds the furthest level that is current or ready. At level 2 with insight 50 and needs 10,
    // 20, 40, 80 for ids 1 to 4, that is id 3. No match gives -1, which becomes the top row.
    const now = Config.Data.secretScripture.findLastIndex(
      ({ id, need }) => id === level || (id > level && insight >= need),
    );
    this.panel.body.list.scrollTo(Math.max(now, 0));
  }

  /** Nothing counts before the scripture is bought. */
  private get book() {
    const { IsPay, ...book } = Datas.allData.secretScriptureInfo ?? {};
    const { secretScriptureLevel = 0, secretScriptureCount = 0, secretScriptureExpNum = 0 } = IsPay ? book : {};
    // -1 lies below even a need of 0, so no such level looks ready before the purchase. update
    // shows it as 0.
    const insight = IsPay ? secretScriptureCount : -1;
    return { isBought: !!IsPay, level: secretScriptureLevel, insight, gained: secretScriptureExpNum };
  }

  override update() {
    const { c_buyed, tfBaozi, tfExp, list } = this.panel.body;
    const { isBought, level, insight, gained } = this.book;
    c_buyed.page = isBought ? 'yes' : 'no';
    tfBaozi.text = CnTools.formatNum(Math.max(insight, 0));
    tfExp.text = `${gained}/${Config.getsecretScripture(level)?.dailyMostObtain ?? 0}`;
    list.numItems = Config.Data.secretScripture.length;
  }

  private drawLevel(row: UI_ComNeiGongMiDian, place: number) {
    const levels = Config.Data.secretScripture;
    const { id, need, additionalPercentage, dailyMostObtain } = levels[place];
    const { level, insight } = this.book;
    const before = levels[place - 1]?.need ?? 0;
    row.data = id;
    row.c_style.page = !place ? 'first' : place === levels.length - 1 ? 'last' : 'middle';
    row.c_activityState.page = stateOf(levels[place], level, insight);
    // Fills the bar by the stretch between two needs: insight 50 between 40 and 80 gives 0.25.
    // Insight below the previous need would be negative and is held at 0. Other states show a full
    // bar.
    row.barTop.scaleY = row.c_activityState_is_no ? Math.max(0, (insight - before) / (need - before)) : 1;
    row.tfBaozi.text = `${need}`;
    row.tfLevel.text = `${id}`;
    row.tfExtExp.text = `${Math.round(additionalPercentage / 100)}%`;
    // With additionalPercentage 2000 and dailyMostObtain 100, the line above shows 20% and this
    // one 100 / 2 = 50.
    row.tfExtCount.text = `${Math.round(dailyMostObtain / (additionalPercentage / 1000))}`;
  }

  protected override close() {
    this.hide();
  }
}

/**
 * Insight is compared only for levels above the current one; those below are done whatever the
 * insight.
 */
function stateOf({ id, need }: SecretScriptureRow, level: number, insight: number) {
  if (id === level) return 'ing';
  if (id < level) return 'ed';
  return insight >= need ? 'can' : 'no';
}
