/*
 * Turns server answers about event gifts into changes of Datas, then redraws the screen concerned
 * and shows the rewards. Each handler stores its record before it calls take or refreshPanel,
 * because the screens draw from Datas and would otherwise still offer the gift just taken.
 */
import { calls } from '../../app';
import { Datas } from '../../data';
import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import { PlatformCommon } from '../../platform';
import type { KungFuChanceDTO, RewardDTO } from '../../proto';
import { type PanelKey, refreshPanel, shownPanel } from '../../ui';
import { offerAtRest } from '../../widgets/event/offerAtRest';
import { openChances } from './rules';

function take(screen: PanelKey, rewards?: RewardDTO[]) {
  refreshPanel(screen);
  showRewards(rewards);
}

/** Each kind of art has one record. */
function storeChance(chance?: KungFuChanceDTO) {
  if (!chance) return;
  const { kungFuChanceList = [], payId = [] } = Datas.allData.kungFuChanceInfo ?? {};
  // The incoming record replaces the one of the same kungfuType and goes to the end: sword 1 and
  // fist 1, met by sword 2, become fist 1 and sword 2. payId is carried over unchanged.
  const others = kungFuChanceList.filter(({ kungfuType }) => kungfuType !== chance.kungfuType);
  Datas.updateAllData({ kungFuChanceInfo: { payId, kungFuChanceList: [...others, chance] } });
}

/** What is taken in the events of this folder. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    GetLinMoAward({ lastId = 0, rewards }) {
      Datas.numRecord.linMoAwardMaxId = lastId;
      take('PanelActLinMo', rewards);
    },

    CricketVirtuesReward({ lastId = 0, rewards }) {
      Datas.numRecord.cuZhiAwardMaxId = lastId;
      take('PanelAcCuZhiWuDe', rewards);
    },

    OpenServerScoreAward({ lastId = 0, rewards }) {
      Datas.numRecord.lastOpenServerAward = lastId;
      take('PanelActOpenServerFest', rewards);
    },

    GetFuYuanAward({ lastId = 0, lastSuperId = 0, rewards }) {
      // The track has two banks, so two marks move with one answer; an id left out counts as 0,
      // nothing taken.
      Object.assign(Datas.numRecord, { lastFuYuanAwardId: lastId, lastFuYuanSupAwardId: lastSuperId });
      take('PanelActFuYuan', rewards);
    },

    GetFuYuanPaymentAward({ lastId = 0, rewards }) {
      Datas.numRecord.lastFuYuanPayAwardId = lastId;
      take('PanelActFuYuan', rewards);
    },

    KungFuChanceTrigger({ kungFuChanceList }) {
      storeChance(kungFuChanceList);
      // A screen already open is only redrawn. Otherwise it is offered, unless a strict guide is
      // running or pay entries must be hidden. The condition goes along as a function, so it reads
      // the chances when called, not now.
      if (shownPanel('PanelActWuXueJiYuan')) refreshPanel('PanelActWuXueJiYuan');
      else if (!calls.guide?.isStrict() && !PlatformCommon.needHidePayEntry)
        offerAtRest('PanelActWuXueJiYuan', () => openChances().length > 0);
    },

    KungFuChanceNotify({ kungFuChangeInfo }) {
      // This message replaces the whole record, whereas the trigger and the award change one kind.
      Datas.updateAllData({ kungFuChanceInfo: kungFuChangeInfo });
      refreshPanel('PanelActWuXueJiYuan');
    },

    KungFuChanceAward({ kungFuChanceList, rewards }) {
      storeChance(kungFuChanceList);
      take('PanelActWuXueJiYuan', rewards);
    },
  } satisfies Handlers;
}
