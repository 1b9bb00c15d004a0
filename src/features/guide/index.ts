import { stateHooks } from '../../data';
import { registerListener } from '../../net';
import { PanelEvents, type PanelKey } from '../../ui';
import { services } from '../../widgets/services';
import { updateBtnStateOnPanelOpen } from './buttonLocks';
import { DataGuide } from './DataGuide';
import { Hd_ServerMsgListenerGuide } from './Hd_ServerMsgListenerGuide';
import { guideToSource } from './sources';

/** What is open to the player, and the ways to what he lacks. */
export function registerGuide() {
  stateHooks.getSysOpenInfo = DataGuide.getSysOpenInfo;
  services.getLimitInfo = (limits) => DataGuide.getLimitInfo(limits);
  services.guideToSource = guideToSource;
  PanelEvents.onAnyPanelOpen(updateBtnStateOnPanelOpen);
  services.guideOn = (event, screen) => {
    if (event === 'pageOpenElseWay') updateBtnStateOnPanelOpen(screen as PanelKey);
    return false;
  };
  registerListener('Guide', Hd_ServerMsgListenerGuide);
}
