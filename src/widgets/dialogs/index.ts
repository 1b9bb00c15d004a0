/*
 * Gathers the dialogs in one place and, on `registerDialogs`, ties them to the app: the `login`
 * toast goes to `ComTipsCtrl`, and an account change clears tips and remembered alerts.
 */
import { calls, offer } from '../../app';
import { onAccountChange } from '../../data';
import { escapeMarkup } from '../../kit';
import { UIPackages } from '../../ui';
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
  // Read before the new offer, so the fallback is the earlier toast. It gets the raw text; only
  // the tips need markup escaped.
  const before = calls.login?.toast;
  offer('login', {
    toast(text) {
      if (UIPackages.Common.isLoaded) ComTipsCtrl.show(escapeMarkup(text));
      else before?.(text);
    },
  });
  onAccountChange('toasts', ComTipsCtrl.stopAndDestroyAll);
  onAccountChange('alerts', () => {
    // Fresh maps, so entries made under one account do not carry over to the next.
    PanelAlert.noAlertMap = {};
    PanelTipJiaoZI.noAlertMap = {};
  });
}
