import { stopTweens, tween } from '../../engine';
import type { UI_ComBarHp } from '../../ui/views/CuZhi';

/** Health: what is lost stays in sight for a moment. */
export class ComBarHp {
  constructor(readonly ui: UI_ComBarHp) {}

  /** Full at once. */
  reserValue() {
    const { bar, bar2 } = this.ui;
    stopTweens(bar2);
    bar.setScale(1, 1);
    bar2.setScale(1, 1);
  }

  setValues(current = 0, max = 0) {
    const { bar, bar2 } = this.ui;
    const share = max > 0 ? Math.max(0, Math.min(current / max, 1)) : 0;
    bar.scaleX = share;
    stopTweens(bar2);
    tween(bar2).to(0.2, { scaleX: share, scaleY: 1 }).start();
  }
}
