import { calls } from '../../app';
import { stopTweens, tween } from '../../engine';
import { ask } from '../../net';
import type { UI_PanelFightWinItemGet } from '../../ui/views/Common';
import { BattleResult } from './BattleResult';

/** Victory. */
export class PanelFightWinItemGet extends BattleResult<UI_PanelFightWinItemGet> {
  private hasLeft = false;

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.body.btnNext, () => this.climb());
  }

  /** The player leaves the game: what follows a result is not for the next one. */
  leave() {
    this.hasLeft = true;
    this.hide();
  }

  protected override onHide() {
    stopTweens(this.panel.body.tfTime);
    super.onHide();
    if (!this.hasLeft) calls.guide?.on('fightWinClose');
  }

  /** The next floor of the tower begins by itself. */
  setAutoClose_ZXL(seconds: number, floor: string) {
    const { body } = this.panel;
    body.c_hasTxt_to_zxl();
    body.tfNest.setVars(floor);
    body.tfTime.setVars(seconds);
    const countdown = tween(body.tfTime);
    for (const left of [2, 1, 0]) countdown.wait(1).call(() => body.tfTime.setVars(left));
    countdown.call(() => this.climb()).start();
  }

  /** The next floor has to wait. */
  setStopAuto_ZXL() {
    this.hide();
  }

  private climb() {
    this.hide();
    ask('pickStarAttack');
  }
}
