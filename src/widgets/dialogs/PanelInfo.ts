import { BasePanel } from '../../ui';
import type { UI_PanelInfo } from '../../ui/views/Common';
import { fitWindow } from '../fit';

/** The rules of a feature: `PanelInfo.show().setData(Config.Data.LangInfo.intorWul)`. */
export class PanelInfo extends BasePanel<UI_PanelInfo> {
  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    for (const closer of [comBg, body.btnClose]) this.addStageClick(closer, () => this.hide());
  }

  /** Title and text. */
  setData([title, content]: readonly string[]) {
    const { body } = this.panel;
    const { tfContent } = body.comTf;
    body.tfTitle.text = title;
    tfContent.text = content;
    fitWindow(body, body.comTf, tfContent.height);
    body.comTf.scroll!.toTop();
  }
}
