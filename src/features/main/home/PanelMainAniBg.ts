import { App } from '../../../app';
import { ConfigTools } from '../../../data';
import { SpineResLoad } from '../../../ui';
import type { ComSpineFrame } from '../../../widgets/spine/ComSpineFrame';

/** The scene is drawn for a screen of this height. */
const drawnHeight = 1334;

/** The living scene behind the smith: clips by their weights, one after the other. */
export class PanelMainAniBg {
  /** The scene of the look that is worn has come. */
  loaded = false;
  aniWeightList: readonly (readonly [clip: string, weight: number])[] = [];

  constructor(readonly aniFrame: ComSpineFrame) {
    this.update();
  }

  /** Takes the scene that belongs to the look. */
  update() {
    const { h_bg, h_bgAni } = ConfigTools.getCharacterRes();
    this.loaded = false;
    this.aniWeightList = h_bgAni;
    SpineResLoad.loadToStay(App.spineEffectPath, h_bg, (data) => {
      // The look may have changed again meanwhile.
      if (this.aniWeightList !== h_bgAni) return;
      this.loaded = true;
      this.aniFrame.setData(data);
      this.playRandomAni();
    });
  }

  playRandomAni() {
    const { aniFrame, aniWeightList } = this;
    if (!aniFrame.skeleton.data) return;
    aniFrame.ui.visible = true;
    this.fit();
    aniFrame.play(ConfigTools.getRandomAni(aniWeightList), false, 1, () => this.playRandomAni());
  }

  /** On longer screens it grows from the ground, where the smith stands, and its sky reaches the top. */
  private fit() {
    const { ui } = this.aniFrame;
    const scale = Math.max(1, ui.parent!.height / drawnHeight);
    ui.setScale(scale, scale);
  }

  /** The home screen is left; hidden figures stand still. */
  stopAni() {
    this.aniFrame.ui.visible = false;
  }
}
