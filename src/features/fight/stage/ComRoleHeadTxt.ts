import { type KitObject, playOnce } from '../../../kit';
import { UI_ComSpineFrame } from '../../../ui/views/Common';
import type { UI_ComRoleHeadTxt } from '../../../ui/views/Fight';
import { FightRunnerData } from '../FightRunnerData';

/** Words over a fighter's head, such as "parried": the newest stands in front, older ones make room for it. */
export class ComRoleHeadTxt {
  txtAniList: KitObject[] = [];

  constructor(readonly ui: UI_ComRoleHeadTxt) {}

  /** From one text to the next older one. */
  get xOffset() {
    return this.ui.c_face.page === 'left' ? -100 : 100;
  }

  /** A clip of the head texts. */
  show(clip: string) {
    const { ui } = this;
    const { isPlayComplete, headTxtAni, speed } = FightRunnerData.instance;
    if (isPlayComplete) return;
    const frame = ui.addChild(UI_ComSpineFrame.createInstance());
    frame.setScale(ui.c_face.page === 'right' ? -0.5 : 0.5, 0.5);
    this.txtAniList.unshift(frame);
    for (const [i, text] of this.txtAniList.entries()) text.setXY(ui.p_start.x + i * this.xOffset, ui.p_start.y);
    frame.component.setData(headTxtAni ?? undefined);
    playOnce(frame, clip, () => this.remove(frame), { timeScale: speed });
  }

  /** @contract */
  destroy() {
    for (const frame of this.txtAniList) this.remove(frame);
  }

  private remove(frame: KitObject) {
    this.txtAniList = this.txtAniList.filter((other) => other !== frame);
    frame.dispose();
  }
}
