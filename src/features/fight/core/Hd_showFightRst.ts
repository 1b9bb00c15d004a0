import { SoundPlayer } from '../../../app';
import { log, timer } from '../../../engine';
import { root } from '../../../kit';
import { PanelEvents, PanelManager, PanelNames, shownPanel } from '../../../ui';
import { FightHandler } from './FightHandler';

/** Lets the last blow sink in, then hands over to whoever asked for the battle. */
export class Hd_showFightRst extends FightHandler {
  static override readonly HName = '展示战斗结果';
  private pending = 0;

  override run() {
    const { data } = this;
    if (data.isPlayComplete) return log.warn('战报已经结束，禁止再次展示战斗结果--看到这个警告开始排查问题');
    data.endPlay();
    root.lockClick(0.5);
    this.pending = timer.once(500, () => {
      const { onWin, onLose, fightData, isGuide } = data;
      const done = fightData?.win ? onWin : onLose;
      data.onWin = data.onLose = undefined;
      this.waiteQuit();
      if (!isGuide) done?.();
      // Nobody else would close it.
      if (isGuide || !done) PanelManager.disposePanelByKey(PanelNames.PanelFightMain);
      this.passTo();
    });
  }

  /** What the battle has loaded is shown until its screen closes. */
  private waiteQuit() {
    const { data } = this;
    const { battle } = data;
    const quit = () => data.battle === battle && data.leave();
    if (shownPanel('PanelFightMain')) PanelEvents.onPanelClose(PanelNames.PanelFightMain, quit, this, true);
    else {
      SoundPlayer.playBg();
      quit();
    }
  }

  protected override onBreak() {
    timer.cancel(this.pending);
  }
}
