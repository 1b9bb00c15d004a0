/*
 * Takes in the server's messages about what a purchase keeps giving. The award handlers first
 * write the new state into Datas and then call taken, which shows the rewards, refreshes the
 * screen and emits 'activities'; the order matters, as the refresh has to find the new state.
 * Messages about the scripture and about offers show no rewards and go without taken.
 */
import { Datas } from '../../data';
import { type Handlers, netEvents, showRewards } from '../../net';
import type { RewardDTO } from '../../proto';
import { type PanelKey, refreshPanel } from '../../ui';
import { offerAtRest } from '../../widgets/event/offerAtRest';
import { liveOffers } from './offers';
import { showGoods } from './showGoods';

/** Something was taken: it is shown, and so is what is left. */
function taken(screen: PanelKey, rewards?: RewardDTO[], show = showRewards) {
  show(rewards);
  refreshPanel(screen);
  netEvents.emit('activities');
}

/** What a purchase goes on giving: cards, funds, the first recharge, the bowl, the scripture. */
export const tracks = {
  MonthCardAward({ lastAwardTime, rewards }) {
    Datas.timeRecord.lastMonthCardTime = lastAwardTime;
    taken('PanelActPayCardMonth', rewards);
  },

  PermanentCardAward({ lastAwardTime, rewards }) {
    Datas.timeRecord.lastPermanentCardTime = lastAwardTime;
    taken('PanelActPayCardLife', rewards);
  },

  // An id missing from the answer becomes 0, and a fund without a record gets one, so that the
  // next answer finds it by bankId.
  BankAward({ bankId, lastId: lastBaseAwardId = 0, lastSuperId: lastSuperAwardId = 0, rewards }) {
    const { GetAwardInfo } = Datas.bankInfo;
    const known = GetAwardInfo.find((fund) => fund.bankId === bankId);
    if (known) Object.assign(known, { lastBaseAwardId, lastSuperAwardId });
    else GetAwardInfo.push({ bankId, lastBaseAwardId, lastSuperAwardId });
    taken('PanelActPayQianZhuang', rewards);
  },

  ReceiveFirstPayAward({ firstPayId = 0, rewards }) {
    Datas.numRecord.firstPayRecIds.push(firstPayId);
    // Goes through showGoods, which lets the player decide about a piece of equipment if there is
    // one.
    taken('PanelActFirstPayNew', rewards, showGoods);
  },

  AccPaymentAward({ lastId = 0, rewards }) {
    Datas.numRecord.lastAccPayAwardId = lastId;
    taken('PanelActLeiChong', rewards);
  },

  EnergyReward({ lastId = 0, jubaoNum = 0, rewards }) {
    Object.assign(Datas.numRecord, { dailyApBuyCount: lastId, jubaoAccNum: jubaoNum });
    taken('PanelActPayJuBaoPen', rewards);
  },

  JubaoReward({ idMask = 0, rewards }) {
    Datas.numRecord.jubaoAwardMask = idMask;
    taken('PanelActPayJuBaoPen', rewards);
  },

  SecretScriptureActivation: ({ secretScriptureInfo }) => readScripture({ secretScriptureInfo }),
  SecretScriptureNotify: ({ secretScriptureInfo }) => readScripture({ secretScriptureInfo }),

  TriggerPaymentEvent({ sortId, triggerTime }) {
    // The old record of this sort is dropped, so offers.ts, which looks a sort up with find, meets
    // just the new one.
    const others = Datas.TriggerInfo.trigger.filter(({ sort }) => sort !== sortId);
    Datas.TriggerInfo.trigger = [{ sort: sortId, lastTime: triggerTime, count: 1 }, ...others];
    netEvents.emit('activities');
    // Handed over as a function, since the offer may have run out by the time it can be shown.
    offerAtRest('PanelGaoEFanLi', () => liveOffers().length > 0);
  },
} satisfies Handlers;

function readScripture(record: Pick<typeof Datas.allData, 'secretScriptureInfo'>) {
  Object.assign(Datas.allData, record);
  refreshPanel('PanelActNeiGongMiDian');
  netEvents.emit('activities');
}
