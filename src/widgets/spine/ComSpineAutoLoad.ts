import type { UI_ComSpineAutoLoad } from '../../ui/views/Common';
import { SelfPlaying } from './SelfPlaying';

/** A figure that loads and plays by itself, as its place in the layout says. */
export class ComSpineAutoLoad extends SelfPlaying<UI_ComSpineAutoLoad> {
  protected arrived() {
    const { ui } = this;
    this.followView();
    ui.node.on('active', this.followView, this);
    ui.c_aniList.on('changed', () => {
      const clip = this.aniList[ui.c_aniList.selectedIndex];
      if (clip) this.play(clip);
    });
  }

  /** Begins anew each time it comes into view. */
  private followView() {
    const { skeleton, ui, aniName } = this;
    if (!ui.c_autoPlay_is_true) return;
    if (!ui.node.activeInHierarchy) skeleton.clearTrack(0);
    else if (aniName) skeleton.setClip(0, aniName, true);
  }
}
