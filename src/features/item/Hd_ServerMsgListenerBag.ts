import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import { openPanel } from '../../ui';

/** What came out of boxes and chips, whichever screen used them. */
export class Hd_ServerMsgListenerBag extends ServerMsgListener {
  protected readonly handlers = {
    ItemUse: ({ rewards }) => showRewards(rewards),

    /** Whoever has chosen is told what he got, even if it is nothing. */
    ItemUse2: ({ rewards }) => openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards)),
  } satisfies Handlers;
}
