/*
 * Takes the server's messages about the trial, lays their news over `ProtoData.instance.moLiInfo`
 * through `change` and redraws the panel. A blow also opens a panel of its own with the result,
 * and an award is shown once its id is stored.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { ask, type Handlers, ServerMsgListener, showRewards } from '../../net';
import { ProtoData } from '../../proto';
import { openPanel, refreshPanel } from '../../ui';
import { openAfter } from '../../widgets/present';

/** Shows the trial as it is now. */
export const askToOpen = () => openAfter(ask('moLiInfo'), () => openPanel('PanelActMoLi'));

const change = (news: Partial<NonNullable<typeof ProtoData.instance.moLiInfo>>) => {
  // Fields that the news does not name stay as they are. Spreading `undefined` adds nothing, so
  // this also works before the first `MoLiInfo`.
  ProtoData.instance.moLiInfo = { ...ProtoData.instance.moLiInfo, ...news };
  refreshPanel('PanelActMoLi');
};

/** Attempts in the cave, and what they bring. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    MoLiInfo: () => refreshPanel('PanelActMoLi'),
    MoLiRefresh: ({ targets: info }) => change({ info }),

    /** The blow is seen first, then what it was worth. */
    MoLiAttack({ info, attackId = 1, rewards = [], currRank }) {
      change({ info });
      const { MoLiJiF: points } = Config.Data.ConstItemId;
      const items = rewards.flatMap(({ items = [] }) => items);
      // Points come as items of their own kind: entries of 3 and 5 make a `score` of 8 and are
      // left out of the items shown.
      const won = items.filter(({ tplId }) => tplId === points);
      const score = won.reduce((sum, { count }) => sum + LongTools.toNumber(count), 0);
      const result = { score, rank: currRank, items: items.filter((item) => !won.includes(item)) };
      openPanel('PanelActMoLiAni', (panel) => panel.setData(Config.getMoLiAtkAward(attackId)?.quality ?? 1, result));
    },

    MoLiAccPaymentAward({ lastId = 0, rewards }) {
      change({ lastAccPayAwardId: lastId });
      showRewards(rewards);
    },
  } satisfies Handlers;
}
