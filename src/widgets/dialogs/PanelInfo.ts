import { BasePanel } from '../../ui';
import type { UI_PanelInfo } from '../../ui/views/Common';
import { fitWindow } from '../fit';

/** The rules of a feature: `PanelInfo.show().setData(Config.Data.LangInfo.intorWul)`. A tap beside them closes them. */
export class PanelInfo extends BasePanel<UI_PanelInfo> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => this.hide());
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
