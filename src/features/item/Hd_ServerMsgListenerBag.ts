import { timer } from '../../engine';
import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import { PanelManager, PanelNames, refreshPanel } from '../../ui';

/** Counts of items come in messages of their own. */
const pause = 100;
const drawBag = () => timer.once(pause, () => refreshPanel('PanelBag'));

/** What came out of boxes and chips, whichever screen used them. */
export class Hd_ServerMsgListenerBag extends ServerMsgListener {
  protected readonly handlers = {
    ItemUse({ rewards }) {
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyUse);
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyCombine);
      showRewards(rewards);
      drawBag();
    },

    ItemUse2({ rewards }) {
      PanelManager.disposePanelByKey(PanelNames.PanelItemPerpertyChoose);
      showRewards(rewards);
      drawBag();
    },
  } satisfies Handlers;
}
