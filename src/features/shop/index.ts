import { LongTools } from '../../app';
import { DataLocal, Datas, onAccountChange } from '../../data';
import { log, timer } from '../../engine';
import { netEvents } from '../../net';
import { PanelEvents, type PanelKey, refreshPanel } from '../../ui';
import { forgetEntries, updateEntries } from './entries';
import { forgetOffer, TriggerActivityHandler } from './offers';
import { Purchase } from './Purchase';

/** Chances are asked for when home has come to rest, in ms. */
const calm = 1500;

/** A purchase may have been delivered while the line was gone. */
// biome-ignore format: a list
const counters: readonly PanelKey[] = [
  'PanelActPayChaoZhi', 'PanelActPayNormal', 'PanelActPayCardMonth', 'PanelActPayCardLife', 'PanelActFirstPayNew',
  'PanelActLeiChong', 'PanelActPayQianZhuang', 'PanelActPayJuBaoPen', 'PanelActNeiGongMiDian', 'PanelGaoEFanLi',
  'PanelExchangeShop', 'PanelBuyItem',
];

/** What is sold: shops, packs, cards, funds, and their entries at home. */
export function register() {
  for (const event of ['activities', 'loginData'] as const) netEvents.on(event, updateEntries);
  netEvents.on('loginData', () => counters.forEach(refreshPanel));
  PanelEvents.onPanelOpen('PanelMain', () => {
    updateEntries();
    if (DataLocal.data.needRechargeQuery) log.info('补单查询');
    timer.once(calm, () => Datas.allData && TriggerActivityHandler.triggerWuXueJiYuan());
  });
  for (const popup of ['PanelItemGet', 'PanelItemAndEquipGet'] as const)
    PanelEvents.onPanelClose(popup, () => Purchase.instance.popupClosed());
  netEvents.on('items', (changes) => {
    for (const { id, pre, now } of changes)
      if (LongTools.toNumber(now) < LongTools.toNumber(pre)) TriggerActivityHandler.useItemThenLessNum(id);
  });
  onAccountChange('redPoints', () => {
    forgetOffer();
    forgetEntries();
  });
  updateEntries();
}
