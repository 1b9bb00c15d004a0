import { BaseFlowCtrl } from '../../app';
import { clock } from '../../engine';
import { root } from '../../kit';
import type { BattleResultDTO } from '../../proto';
import { PanelManager } from '../../ui';
import type { FightRunner } from './core/FightRunner';
import type { FightRunnerData } from './FightRunnerData';

/** Seconds in which the curtain comes, or the sign that it is on its way. */
const entrance = 0.5;

export const FightRunnerTrigNames = { breakAndShowRst: 'breakAndShowRst' } as const;

/** Starts the replay of a battle, of whatever kind. */
export class FightRunnerCtrl extends BaseFlowCtrl {
  static override get instance() {
    return super.instance as FightRunner;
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
    const tell = () => (report.win ? result.onWin : result.onLose)?.();
    PanelManager.withScreen('PanelFightMain', start, true, tell);
  }

  /** Leaves the replay where it is and comes to the result. */
  static skip() {
    if (FightRunnerCtrl.instance.data.isPlayComplete) return;
    FightRunnerCtrl.instance.break();
    FightRunnerCtrl.trig(FightRunnerTrigNames.breakAndShowRst);
  }
}
