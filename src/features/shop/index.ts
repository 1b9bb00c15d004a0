import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { DataLocal, Datas, DatasActivity, onAccountChange } from '../../data';
import { log, timer } from '../../engine';
import { netEvents } from '../../net';
import { PlatformCommon } from '../../platform';
import { PanelEvents, PanelManager, shownPanel } from '../../ui';
import { forgetOffers, offerAtRest } from '../../widgets/event/offerAtRest';
import { homeDot } from '../../widgets/homeDot';
import { registerEntries } from './entries';
import { TriggerActivityHandler } from './offers';
import { Purchase } from './Purchase';

/** Chances are asked for when home has come to rest, in ms. */
const calm = 1500;

/** What is sold: shops, packs, cards, funds, and their entries at home. */
export function register() {
  registerEntries();
  homeDot(
    ({ btnNeigongMiDian }) => btnNeigongMiDian,
    () => DatasActivity.hasNeiGongMiJiRed,
  );
  for (const event of ['activities', 'loginData'] as const) netEvents.on(event, showScripture);
  PanelEvents.onPanelOpen('PanelMain', comeHome);
  // It may have been open for a while.
  if (shownPanel('PanelMain')) comeHome();
  for (const popup of ['PanelItemGet', 'PanelItemAndEquipGet'] as const)
    PanelEvents.onPanelClose(popup, () => Purchase.instance.popupClosed());
  netEvents.on('items', (changes) => {
    for (const { id, pre, now } of changes)
      if (LongTools.toNumber(now) < LongTools.toNumber(pre)) TriggerActivityHandler.useItemThenLessNum(id);
  });
  onAccountChange('redPoints', () => {
    forgetOffers();
    timer.cancel(showing);
    showing = 0;
  });
}

function comeHome() {
  if (DataLocal.data.needRechargeQuery) log.info('补单查询');
  timer.once(calm, () => Datas.allData && TriggerActivityHandler.triggerWuXueJiYuan());
}

let showing = 0;

/** The scripture is shown once to who has not got it, when home has come to rest. */
function showScripture() {
  if (showing || !isScriptureNew()) return;
  showing = timer.once(calm, () => {
    showing = 0;
    offerAtRest('PanelActNeiGongMiDian', isScriptureNew);
  });
}

const isScriptureNew = () =>
  !!Datas.allData &&
  !PlatformCommon.needHidePayEntry &&
  !calls.guide?.isStrict() &&
  !PanelManager.getPanelShowCount('PanelActNeiGongMiDian') &&
  Datas.role.base.level < Config.Data.ConstClient.secretScriptureShowHighest &&
  DatasActivity.isActivityBaseOpen(Config.Data.ConstActivityId.NeiGongMiJi) &&
  !Datas.allData.secretScriptureInfo?.IsPay;
