import { hooks } from '../../app';
import { onAccountChange } from '../../data';
import { escapeMarkup } from '../../kit';
import { registerPanels, UIPackages } from '../../ui';
import { ComTipsCtrl } from './ComTipsCtrl';
import { PanelAlert } from './PanelAlert';
import { PanelContents } from './PanelContents';
import { PanelInfo } from './PanelInfo';
import { PanelItemAndEquipGet } from './PanelItemAndEquipGet';
import { PanelItemDrawShow } from './PanelItemDrawShow';
import { PanelItemFrom } from './PanelItemFrom';
import { PanelLoading } from './PanelLoading';
import { PanelRolePropertyInfo } from './PanelRolePropertyInfo';
import { PanelTipJiaoZI } from './PanelTipJiaoZI';

const screens = {
  PanelAlert,
  PanelContents,
  PanelInfo,
  PanelItemAndEquipGet,
  PanelItemDrawShow,
  PanelItemFrom,
  PanelLoading,
  PanelRolePropertyInfo,
  PanelTipJiaoZI,
};

export {
  ComTipsCtrl,
  PanelAlert,
  PanelContents,
  PanelInfo,
  PanelItemAndEquipGet,
  PanelItemDrawShow,
  PanelItemFrom,
  PanelLoading,
  PanelRolePropertyInfo,
  PanelTipJiaoZI,
};

/** The dialogs that every feature uses. */
export function registerDialogs() {
  registerPanels(screens);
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
