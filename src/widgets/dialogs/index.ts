import { hooks } from '../../app';
import { onAccountChange } from '../../data';
import { escapeMarkup } from '../../kit';
import { registerPanels, UIPackages } from '../../ui';
import { ComTipsCtrl } from './ComTipsCtrl';
import { PanelAlert } from './PanelAlert';
import { PanelInfo } from './PanelInfo';
import { PanelLoading } from './PanelLoading';
import { PanelTipJiaoZI } from './PanelTipJiaoZI';

export { ComTipsCtrl, PanelAlert, PanelInfo, PanelLoading, PanelTipJiaoZI };

/** The dialogs that every feature uses. */
export function registerDialogs() {
  registerPanels({ PanelAlert, PanelInfo, PanelLoading, PanelTipJiaoZI });
  hooks.tell = (text) => {
    if (UIPackages.Common.isLoaded) ComTipsCtrl.show(escapeMarkup(text));
    else hooks.ask(['提示', text, '知道了'], () => {});
  };
  onAccountChange('toasts', ComTipsCtrl.stopAndDestroyAll);
  onAccountChange('alerts', () => {
    PanelAlert.noAlertMap = {};
    PanelTipJiaoZI.noAlertMap = {};
  });
}
