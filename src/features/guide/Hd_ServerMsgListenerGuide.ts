import { type Handlers, ServerMsgListener } from '../../net';
import { PanelManager } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';

function unlock() {
  for (const { panelKey, onStage } of PanelManager.panelList) if (onStage) updateBtnStateOnPanelOpen(panelKey);
}

/** Whoever rises sees at once what has opened. */
export class Hd_ServerMsgListenerGuide extends ServerMsgListener {
  protected readonly handlers = { NotifyLevelUp: unlock, RealmUp: unlock } satisfies Handlers;
}
