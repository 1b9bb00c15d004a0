import { DateTimeTools } from '../../app';
import { Config, Const } from '../../config';
import { Datas, DatasActivity, PayTools, ServerTime } from '../../data';
import { timer } from '../../engine';
import { PlatformCommon } from '../../platform';
import { openPanel, type PanelKey, PanelManager } from '../../ui';
import type { UI_ComActivityEnter, UI_PanelMain } from '../../ui/views/Main';
import { liveOffers } from './offers';

interface Entry {
  screen: PanelKey;
  isOpen(): boolean;
  /** Something can be taken there that costs nothing more. */
  isWaiting?(): boolean;
}

const isAnyOpen = (...activities: number[]) => activities.some(DatasActivity.isActivityBaseOpen);
const offeredBanks = () => Config.Data.BankList.filter(DatasActivity.isBankOffered);
const mall = [20030, 20040, 20020, 20050, 20060];
const bowl = 10070;

/** The ways from home to all that is sold for money. */
const entries: Partial<Record<keyof UI_ComActivityEnter, Entry>> = {
  btnShangCheng: {
    screen: 'PanelActPayChaoZhi',
    isOpen: () => isAnyOpen(...mall),
    isWaiting: () =>
      PayTools.hasRedChaoZhi ||
      PayTools.hasRedZiXuan ||
      (Datas.isMonthVip && !Datas.isMonthCardRewardGeted) ||
      (Datas.isLifeVip && !Datas.isLifeCardRewardGeted),
  },
  btnShouChong: {
    screen: 'PanelActFirstPayNew',
    isOpen: () => isAnyOpen(Config.Data.ConstActivityId.XinShouShouChongHL) && !DatasActivity.firstPaySubAwardAllGeted,
    isWaiting: () => DatasActivity.firstPaySubAwardHasCanGet,
  },
  btnXianShi: {
    screen: 'PanelGaoEFanLi',
    isOpen: () => isAnyOpen(Config.Data.ConstActivityId.GaoEFanLiLB) && liveOffers().length > 0,
  },
  hdQianZhuang: {
    screen: 'PanelActPayQianZhuang',
    isOpen: () => offeredBanks().length > 0,
    isWaiting: () => offeredBanks().some(DatasActivity.getBankHasCanGet),
  },
  hdJuBao: {
    screen: 'PanelActPayJuBaoPen',
    isOpen: () => isAnyOpen(bowl),
    isWaiting: () => DatasActivity.hasDaySupplyCanGet || DatasActivity.hasJubaopenCanGet,
  },
  hdLeiChong: {
    screen: 'PanelActLeiChong',
    isOpen: () => isAnyOpen(Const.activityIds.LeiChong),
    isWaiting: () => PayTools.hasRedLeiChong,
  },
};

let ticking = 0;

export function updateEntries() {
  timer.cancel(ticking);
  const home = PanelManager.getPanel('PanelMain')?.panel as UI_PanelMain | undefined;
  if (!home || !Datas.allData) return;
  const bar = home.comActivityEnter;
  for (const [name, { screen, isOpen, isWaiting }] of Object.entries(entries)) {
    const button = bar[name as 'btnShangCheng'];
    button.visible = !PlatformCommon.needHidePayEntry && isOpen();
    if (!button.visible) continue;
    button.offAll('click');
    button.on('click', () => openPanel(screen));
    button.c_hint.page = isWaiting?.() ? 'yes' : 'no';
  }
  home.btnNeigongMiDian.c_hint.page = DatasActivity.hasNeiGongMiJiRed ? 'yes' : 'no';
  if (bar.btnXianShi.visible) countDown(bar);
}

/** Until the offer that came last ends. */
function countDown(bar: UI_ComActivityEnter) {
  const [offer] = liveOffers();
  if (!offer) return updateEntries();
  bar.btnXianShi.tfLessTm.text = DateTimeTools.getSecFormatHHmmss(offer.end - ServerTime.getServerTime());
  ticking = timer.once(1000, () => countDown(bar));
}

export const forgetEntries = () => timer.cancel(ticking);
