import type { UI_PanelGuideDialog } from '../../../ui/views/Common';
import { GuideScreen } from './GuideScreen';
import { Typewriter } from './Typewriter';
import { wordsOf } from './wordsOf';

/** Somebody speaks to the player. */
export class PanelGuideDialog extends GuideScreen<UI_PanelGuideDialog> {
  protected override readonly hasGround = false;
  private readonly voice = new Typewriter((text) => {
    this.panel.tfTalk.text = text;
  });

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.btnNext, () => (this.voice.isWriting ? this.voice.complete() : this.hide()));
  }

  setData(key: string) {
    const [speaker = '', speech = ''] = wordsOf(key);
    this.panel.tfName.text = speaker;
    this.voice.write(speech);
  }

  protected override onHide() {
    this.voice.stop();
    super.onHide();
  }
}
