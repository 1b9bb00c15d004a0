import { BaseFlowCtrl } from '../../app';
import { clock, timer } from '../../engine';
import { root } from '../../kit';
import type { BattleResultDTO } from '../../proto';
import { madePanel, PanelManager } from '../../ui';
import type { FightRunner } from './core/FightRunner';
import type { FightRunnerData } from './FightRunnerData';

/** Seconds in which the stage comes behind its curtain, which takes no taps; then it ends the lock itself. */
const entrance = 2;

export const FightRunnerTrigNames = { breakAndShowRst: 'breakAndShowRst' } as const;

/** Starts the replay of a battle, of whatever kind. */
export class FightRunnerCtrl extends BaseFlowCtrl {
  /** The report of a battle whose screen still loads. */
  private static coming?: BattleResultDTO;
  private static readonly waiting: (() => void)[] = [];

  static override get instance() {
    return super.instance as FightRunner;
  }

  /** A battle loads, runs, or still shows its screen. */
  private static get isAtWork() {
    const { coming, create } = FightRunnerCtrl;
    return !!coming || !!madePanel('PanelFightMain') || (!!create && !FightRunnerCtrl.instance.data.isPlayComplete);
  }

  /** Runs `begin` when no other battle is under way. */
  static inTurn(begin: () => void) {
    if (FightRunnerCtrl.isAtWork) FightRunnerCtrl.waiting.push(begin);
    else begin();
  }

  /** A battle has closed: the next one begins. */
  static next() {
    timer.once(1, () => FightRunnerCtrl.isAtWork || FightRunnerCtrl.waiting.shift()?.());
  }

  /** Whoever leaves the game sees none of his battles any more. */
  static forgetAccount() {
    FightRunnerCtrl.coming = undefined;
    FightRunnerCtrl.waiting.length = 0;
    FightRunnerCtrl.instance.stop();
  }

  static createInstance() {
    return FightRunnerCtrl.instance;
  }

  /**
   * Shows a report, then runs one of the callbacks, which opens a screen with the result; that one's `onClose` hides
   * `PanelFightMain`. The number tells the colours of one kind of battle from those of others.
   */
  static replay(report: BattleResultDTO, colours: number, result: Pick<FightRunnerData, 'onWin' | 'onLose'>) {
    const start = () => {
      if (FightRunnerCtrl.coming !== report) return;
      FightRunnerCtrl.coming = undefined;
      const { data } = FightRunnerCtrl.createInstance();
      // The last one may have been a story of the guide.
      Object.assign(data, { fightData: report, isGuide: false });
      data.roleSlotColorIdx = clock.date().getDay() + colours;
      FightRunnerCtrl.runInstance();
      Object.assign(data, result);
    };
    // A second tap on what began this battle would begin another one.
    root.lockClick(entrance);
    // The server has judged, whether anybody sees the battle or not.
    const tell = () => {
      if (FightRunnerCtrl.coming !== report) return;
      FightRunnerCtrl.coming = undefined;
      (report.win ? result.onWin : result.onLose)?.();
      FightRunnerCtrl.next();
    };
    FightRunnerCtrl.coming = report;
    PanelManager.withScreen('PanelFightMain', start, true, tell);
  }

  /** Leaves the replay where it is and comes to the result. */
  static skip() {
    if (FightRunnerCtrl.instance.data.isPlayComplete) return;
    FightRunnerCtrl.instance.break();
    FightRunnerCtrl.trig(FightRunnerTrigNames.breakAndShowRst);
  }
}
