import { Datas } from '../../data';
import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import type { AdventureEventTask } from '../../proto';
import { refreshPanel } from '../../ui';
import { updateAdventureEntry } from './adventures';

/** Brings what the player meets on the way into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerQiYu extends ServerMsgListener {
  protected readonly handlers = {
    AdventureEventTaskReceive({ rewards, task }) {
      showRewards(rewards);
      store(task);
    },
    AdventureEventTaskNotify: ({ task }) => store(task),
  } satisfies Handlers;
}

function store(task?: AdventureEventTask) {
  Datas.allData.adventureEventTask = task;
  updateAdventureEntry();
  refreshPanel('PanelQiYu');
}
