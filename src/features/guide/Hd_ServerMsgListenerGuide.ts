import { type Handlers, ServerMsgListener } from '../../net';
import { PanelEvents, PanelManager, PanelNames } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';
import { trigger } from './triggers';

function unlock() {
  for (const { panelKey, onStage } of PanelManager.panelList) if (onStage) updateBtnStateOnPanelOpen(panelKey);
}

/** Whoever rises sees at once what has opened, and is led there. */
export class Hd_ServerMsgListenerGuide extends ServerMsgListener {
  protected readonly handlers = {
    NotifyLevelUp() {
      unlock();
      trigger('levelUp');
    },
    RealmUp: unlock,
    /** The reward comes first. */
    MainTaskCommit() {
      PanelEvents.onPanelClose(PanelNames.PanelItemGet, () => trigger('mainTaskGet'), undefined, true);
    },
  } satisfies Handlers;
}
