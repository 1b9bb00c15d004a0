import { type Handlers, netEvents, ServerMsgListener } from '../../net';
import { PanelEvents, PanelNames } from '../../ui';
import { updateAllButtons } from './buttonLocks';
import { rejoice, trigger } from './triggers';

/** Whoever rises sees at once what has opened, and is led there a breath later. */
export class Hd_ServerMsgListenerGuide extends ServerMsgListener {
  protected readonly handlers = {
    NotifyLevelUp() {
      updateAllButtons();
      rejoice();
    },
    RealmUp: updateAllButtons,
    /** Events may open to who has come further. */
    SetGuideId: () => netEvents.emit('activities'),
    /** The reward comes first. */
    MainTaskCommit() {
      PanelEvents.onPanelClose(PanelNames.PanelItemGet, () => trigger('mainTaskGet'), undefined, true);
    },
  } satisfies Handlers;
}
