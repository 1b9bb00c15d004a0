import { type Handlers, ServerMsgListener } from '../../net';
import { PanelNames } from '../../ui';
import { updateBtnStateOnPanelOpen } from './buttonLocks';

const unlock = () => updateBtnStateOnPanelOpen(PanelNames.PanelMain);

/** Whoever rises sees at once what has opened at home. */
export class Hd_ServerMsgListenerGuide extends ServerMsgListener {
  protected readonly handlers = { NotifyLevelUp: unlock, RealmUp: unlock } satisfies Handlers;
}
