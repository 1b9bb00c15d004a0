import { Dialog, PanelNames } from '../../ui';
import type { UI_PanelYinSiXieYi, UI_PanelYongHuXieYi } from '../../ui/views/Setting';
import { showAgreement } from '../../widgets/agreements';

export class PanelYinSiXieYi extends Dialog<UI_PanelYinSiXieYi> {
  static readonly PanelKey = PanelNames.PanelYinSiXieYi;

  protected override onInit() {
    super.onInit();
    showAgreement('ysxy_wx', this.panel.body.comContent);
  }
}

export class PanelYongHuXieYi extends Dialog<UI_PanelYongHuXieYi> {
  static readonly PanelKey = PanelNames.PanelYongHuXieYi;

  protected override onInit() {
    super.onInit();
    showAgreement('yhxy_wx', this.panel.body.comContent);
  }
}
