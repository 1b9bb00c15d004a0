import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import { PanelManager, PanelNames } from '../../ui';

/** What came out of boxes and chips, whichever screen used them. */
export class Hd_ServerMsgListenerBag extends ServerMsgListener {
  protected readonly handlers = {
    ItemUse({ rewards }) {
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyUse);
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyCombine);
      showRewards(rewards);
    },

    ItemUse2({ rewards }) {
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyChoose);
      showRewards(rewards);
    },
  } satisfies Handlers;
}
