import { BasePanel, PanelNames } from '../../ui';
import type { UI_PanelInfo } from '../../ui/views/Common';

/** The rules of a feature: `PanelInfo.show().setData(Config.Data.LangInfo.intorWul)`. A tap beside it closes it. */
export class PanelInfo extends BasePanel<UI_PanelInfo> {
  static readonly PanelKey = PanelNames.PanelInfo;

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => this.hide());
  }

  /** The board is as high as the text, as far as the phone allows. */
  setData([title, content]: readonly string[]) {
    const { panel } = this;
    const { body } = panel;
    const { tfContent } = body.comTf;
    body.tfTitle.text = title;
    tfContent.text = content;
    const frame = body.height - body.comTf.height;
    body.height = Math.min(frame + tfContent.height, panel.height - 240);
    body.comTf.scroll!.toTop();
  }
}
