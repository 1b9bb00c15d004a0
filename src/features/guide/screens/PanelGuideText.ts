import type { UI_PanelGuideText } from '../../../ui/views/Common';
import { GuideScreen } from './GuideScreen';
import { wordsOf } from './wordsOf';

/** A line across the screen, until the next tap. */
export class PanelGuideText extends GuideScreen<UI_PanelGuideText> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => PanelGuideText.dispose());
  }

  setData(key: string) {
    this.panel.tfInfo.text = wordsOf(key)[0] ?? '';
  }
}
