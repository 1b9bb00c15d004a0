/*
 * Draws a track of score steps with a free and a paid gift each, and sells the pass for the paid
 * side. `onInit` sets the row renderer, `update` fills the list, and `onShown` scrolls to the
 * first step with a waiting gift.
 */
import { calls } from '../../app';
import { Config } from '../../config';
import { PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelAcCuZhiQiuMing } from '../../ui/views/Activity';
import { canTakeStep, drawTrackStep } from '../../widgets/event/track';
import { canUsePass, giftsOf, own, pass, score } from './rules';

/** Gifts for points: one side for all, the other for those who have the pass. */
export class PanelAcCuZhiQiuMing extends Dialog<UI_PanelAcCuZhiQiuMing> {
  protected override onInit() {
    const { list, btnBuy } = this.panel.body;
    const steps = Config.Data.CricketFightBP;
    btnBuy.title = PayTools.priceOf(pass);
    // A row also gets the score of the step before it, 0 for the first, so its stretch of the
    // track has a beginning.
    list.itemRenderer = (place, row) => {
      const step = steps[place];
      drawTrackStep(row, {
        ...giftsOf(step),
        place,
        length: steps.length,
        label: `${step.score}`,
        now: score(),
        need: step.score,
        before: steps[place - 1]?.score ?? 0,
        free: step.baseAwards,
        paid: step.superAwards,
        hasPaid: !!own().isPay,
      });
    };
    this.addStageListItemClick(list, (row) => canTakeStep(row) && ask(row, 'cricketGamblingBPLaunch'));
    this.addStageClick(btnBuy, () => calls.shop?.buyProduct(pass));
  }

  protected override onShown() {
    super.onShown();
    const first = Config.Data.CricketFightBP.findIndex((step) => giftsOf(step).isWaiting);
    // `findIndex` gives -1 when nothing waits; the list then starts at the top.
    this.panel.body.list.scrollTo(Math.max(0, first));
  }

  override update() {
    const { list, btnBuy } = this.panel.body;
    list.numItems = Config.Data.CricketFightBP.length;
    btnBuy.visible = canUsePass() && !own().isPay;
  }
}
