import { calls } from '../../../app';
import { Datas } from '../../../data';
import { type Handlers, ServerMsgListener } from '../../../net';
import { openPanel, refreshPanel } from '../../../ui';
import { present } from '../../../widgets/present';

/** Tells the colours of these battles from those of others. */
const colours = 2;

/** Brings what the server says about the Scripture Pavilion into the player state, and its screens up to date. */
export class Hd_ServerMsgListenerCjg extends ServerMsgListener {
  protected readonly handlers = {
    CjgInfo({ attackTimes, score }) {
      Datas.allData.cjg = { ...Datas.allData.cjg, attackTimes, score };
      refreshPanel('PanelFightCjg');
    },

    CjgAttack({ battle = {}, items, info = {} }) {
      Datas.allData.cjg = info;
      calls.fight?.show(battle, {
        colours,
        showVictory: (leave) => openPanel('PanelFightWinCjg', (result) => result.setResult(info, items, leave)),
        onLeave: () => refreshPanel('PanelFightCjg'),
      });
    },

    CjgRank: () => present('PanelFightCjgRank', 'PanelFightCjg'),
  } satisfies Handlers;
}
