/*
 * Takes what the server says about the springs into `Datas.allData` and then lets the screens draw
 * it anew. Storing comes first because the screens read their state from there. A fight also
 * passes through the battle screen, which calls back into `PanelYyq` when there is a result and
 * when the player leaves.
 */
import { calls } from '../../app';
import { Datas } from '../../data';
import { root } from '../../kit';
import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import type { YueYaSpringGamerInfo } from '../../proto';
import { madePanel, refreshPanel } from '../../ui';
import { entriesOf } from '../../widgets/item/rewards';
import { present } from '../../widgets/present';

/** Tells the colours of these fights from others. */
const colours = 1;

/** The springs in the desert: fights, rewards, and who was there first. */
export class Hd_ServerMsgListenerYueYaQuan extends ServerMsgListener {
  protected readonly handlers = {
    YueYaSpringFight({ gamerInfo, battle, rewards }) {
      take(gamerInfo);
      if (!battle) return;
      calls.fight?.show(battle, {
        colours,
        won: entriesOf(rewards),
        onResult() {
          madePanel('PanelYyq')?.keepFigures();
          root.unlockClick();
        },
        // The new `stageId` was stored before the battle was shown, so `updateOnWin` already finds
        // the next spring. After a defeat nobody moves on.
        onLeave: () => battle.win && madePanel('PanelYyq')?.updateOnWin(),
      });
    },

    YueYaSpringAward({ gamerInfo, rewards }) {
      take(gamerInfo);
      refreshPanel('PanelYyqReward');
      refreshPanel('PanelYyqComplete');
      showRewards(rewards);
    },

    YueYaSpringStageRank: () => refreshPanel('PanelYyqComplete'),

    YueYaSpringRank: () => present('PanelYyqRankList', 'PanelYyq'),

    NotifyYueYaSpringStageMemberCount({ configId = 0, count = 0 }) {
      const counts = Datas.allData.yueYaSpringStageMemberCount;
      const known = counts.find((each) => each.configId === configId);
      if (known) known.count = count;
      else counts.push({ configId, count });
    },
  } satisfies Handlers;
}

/**
 * The empty lists come first: those in `info` replace them, and absent ones can still be searched.
 */
function take(info?: YueYaSpringGamerInfo) {
  if (info) Datas.allData.yueYaSpringGamerInfo = { stagePersonRank: [], stageServerRank: [], ...info };
}
