import { Dialog } from '../../ui';
import type { UI_PanelYinSiXieYi, UI_PanelYongHuXieYi } from '../../ui/views/Setting';
import { showAgreement } from '../../widgets/agreements';

export class PanelYinSiXieYi extends Dialog<UI_PanelYinSiXieYi> {
  protected override onInit() {
    showAgreement('ysxy_wx', this.panel.body.comContent);
  }
}

export class PanelYongHuXieYi extends Dialog<UI_PanelYongHuXieYi> {
  protected override onInit() {
    showAgreement('yhxy_wx', this.panel.body.comContent);
  }
}
