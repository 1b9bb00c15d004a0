import { calls } from '../../../app';
import { Datas } from '../../../data';
import { type Handlers, ServerMsgListener, showItems } from '../../../net';
import { refreshPanel } from '../../../ui';
import { entryOf } from '../../../widgets/item/rewards';

/** Tells the colours of these battles from those of others. */
const colours = 4;

/** Brings what the server says about the temple into the player state, and its screen up to date. */
export class Hd_ServerMsgListenerTaoist extends ServerMsgListener {
  protected readonly handlers = {
    /** The battle takes place where the new state says. */
    TaoistAttack({ data, items = [], battle = {} }) {
      if (data) Datas.allData.taoist = data;
      const onLeave = () => refreshPanel('PanelFightNyg');
      calls.fight?.show(battle, { colours, won: items.map(entryOf), onLeave });
    },

    TaoistSweep({ items }) {
      const { taoist } = Datas.allData;
      Datas.allData.taoist = { ...taoist, sweepTimes: (taoist?.sweepTimes ?? 0) + 1 };
      showItems(items);
      refreshPanel('PanelFightNyg');
    },
  } satisfies Handlers;
}
