import { ConfigTools } from '../../data';
import type { UI_ComSpineRole } from '../../ui/views/Common';
import { ComSpineFrame } from './ComSpineFrame';
import { onceEnded } from './onceEnded';

/** The figure of a role, with its idle clips. */
export class ComSpineRole extends ComSpineFrame<UI_ComSpineRole> {
  /** @contract */
  get roleUi() {
    return this.ui;
  }

  /** Its first idle clip, then one after the other by their weights, until any other clip ends. */
  playIdle(count = 0) {
    const { skeleton, resConf } = this;
    if (!skeleton.data || !resConf?.h_idle.length) return;
    const clip = count ? ConfigTools.getRandomAni(resConf.h_idle) : resConf.h_idle[0][0];
    skeleton.timeScale = 1;
    onceEnded(skeleton, clip, () => this.playIdle(count + 1), 0);
    skeleton.setClip(0, clip, false);
  }
}
