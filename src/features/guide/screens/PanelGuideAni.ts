import { App } from '../../../app';
import { Config } from '../../../config';
import { log } from '../../../engine';
import { playOnce } from '../../../kit';
import { SpineResLoad } from '../../../ui';
import type { UI_PanelGuideAni } from '../../../ui/views/Common';
import { GuideScreen } from './GuideScreen';
import { place } from './placeOf';

/** Clips that play one after the other. The guide goes on at their event "start", or when they are through. */
export class PanelGuideAni extends GuideScreen<UI_PanelGuideAni> {
  private clips: readonly string[] = [];

  /** A row of `GuideAni`, and where it plays: a path and an offset, or the offset alone. */
  setData(name: string, ...where: string[]) {
    const { ani } = this.panel;
    const row = Config.getGuideAni(name);
    if (!row) {
      log.error('【引导】没有这段动画:', name);
      return this.leave();
    }
    place(this.panel, where);
    SpineResLoad.loadSpine(App.spineGuidePath, row.ani, (data) => {
      if (this.isDisposed) return;
      ani.component.setData(data);
      ani.component.addEventListener('start', () => this.tellEnd());
      this.play(row.actionList);
    });
  }

  private play(clips: readonly string[]) {
    this.clips = clips;
    const [clip, ...others] = clips;
    if (!clip) return this.leave();
    // The next action may have an animation of its own here before this one is through.
    playOnce(this.panel.ani, clip, () => this.clips === clips && !this.isDisposed && this.play(others));
  }

  private leave() {
    PanelGuideAni.dispose();
  }
}
