/*
 * Chains the steps of a battle: start, duel, result. A trigger leads straight to the result, and
 * isPlayComplete makes sure that it is shown once per run, whichever way gets there first.
 */
import { BaseFlowHandler, BaseFlowRunner, Hd_Start, Hd_Trigger } from '../../app';
import { log, timer } from '../../engine';
import { root } from '../../kit';
import { FightRunnerTrigNames } from './FightRunnerCtrl';
import { FightRunnerData } from './FightRunnerData';
import { Hd_playDuel } from './Hd_playDuel';
import { PanelFightMain } from './PanelFightMain';

/** Shows a battle, then its result. */
export class FightRunner extends BaseFlowRunner {
  readonly data = new FightRunnerData();
  override h0 = new Hd_Start(this);
  private readonly h1 = new Hd_playDuel(this);
  private readonly h71 = new Hd_showFightRst(this);
  private readonly h79 = new Hd_Trigger(this);

  protected override initArg() {
    this.h79.trggerName = FightRunnerTrigNames.breakAndShowRst;
    this.h79.trggerDesc = '中断播放出结果';
  }

  protected override initRelation() {
    this.h0.outComplete = this.h1;
    this.h1.outComplete = this.h71;
    this.h79.outComplete = this.h71;
  }

  override run() {
    // Ends whatever still runs. This also clears onWin and onLose, so callers have to set them
    // after run(), not before.
    this.stop();
    // Must follow stop(), which sets it to true; left so, the result would be refused.
    this.data.isPlayComplete = false;
    super.run();
  }

  /** A battle that still runs ends without a result. */
  stop() {
    this.break();
    Object.assign(this.data, { isPlayComplete: true, onWin: undefined, onLose: undefined });
    PanelFightMain.hide();
  }
}

/** Lets the last blow sink in, then hands over to whoever asked for the battle. */
export class Hd_showFightRst extends BaseFlowHandler {
  static override readonly HName = '展示战斗结果';
  private pending = 0;

  override run() {
    const data = FightRunnerData.instance;
    if (data.isPlayComplete) return log.warn('战报已经结束，禁止再次展示战斗结果--看到这个警告开始排查问题');
    data.isPlayComplete = true;
    root.lockClick(0.5);
    this.pending = timer.once(500, () => {
      const { onWin, onLose, fightData } = data;
      const done = fightData?.win ? onWin : onLose;
      // Cleared before the callback runs, so that a battle started from inside it keeps the
      // callbacks it sets.
      data.onWin = data.onLose = undefined;
      this.passTo();
      // With a callback the panel stays open and is left to it.
      if (done) done();
      else PanelFightMain.hide();
    });
  }

  protected override onBreak() {
    timer.cancel(this.pending);
  }
}
