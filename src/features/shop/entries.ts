import { Config, Const } from '../../config';
import { Datas, DatasActivity, PayTools } from '../../data';
import { openPanel, PanelManager } from '../../ui';
import { activityEntry } from '../../widgets/event/activityEntry';
import { liveOffers } from './offers';

const isAnyOpen = (...activities: number[]) => activities.some(DatasActivity.isActivityBaseOpen);
const mall = [20030, 20040, 20020, 20050, 20060];
const firstRecharge = 20010;
const bowls = [10070, 20110];

/** The ways from home to all that is sold for money. */
export function registerEntries() {
  activityEntry('btnShangCheng', {
    open: () => openPanel('PanelActPayChaoZhi'),
    isShown: () => isAnyOpen(...mall),
    isWaiting: () =>
      PayTools.hasRedChaoZhi ||
      PayTools.hasRedZiXuan ||
      (Datas.isMonthVip && !Datas.isMonthCardRewardGeted) ||
      (Datas.isLifeVip && !Datas.isLifeCardRewardGeted),
  });
  activityEntry('btnShouChong', {
    open: () => openPanel('PanelActFirstPayNew'),
    isShown: () => isAnyOpen(firstRecharge) && !DatasActivity.firstPaySubAwardAllGeted,
    isWaiting: () =>
      DatasActivity.firstPaySubAwardHasCanGet || !PanelManager.getPanelShowCountToday('PanelActFirstPayNew'),
  });
  activityEntry('btnXianShi', {
    open: () => openPanel('PanelGaoEFanLi'),
    isShown: () => isAnyOpen(Config.Data.ConstActivityId.GaoEFanLiLB) && liveOffers().length > 0,
    end: () => liveOffers()[0]?.end ?? 0,
  });
  for (const bank of Config.Data.BankList) {
    activityEntry(bank.activityId, {
      icon: 'icon_coin',
      open: () => openPanel('PanelActPayQianZhuang'),
      isShown: () => DatasActivity.isBankOffered(bank),
      isWaiting: () => DatasActivity.getBankHasCanGet(bank),
    });
  }
  for (const bowl of bowls) {
    activityEntry(bowl, {
      icon: 'icon_jar',
      open: () => openPanel('PanelActPayJuBaoPen'),
      isWaiting: () => DatasActivity.hasDaySupplyCanGet || DatasActivity.hasJubaopenCanGet,
    });
  }
  activityEntry(Config.Data.ConstActivityId.NeiGongMiJi, {
    icon: 'icon_scroll',
    open: () => openPanel('PanelActNeiGongMiDian'),
    isShown: () => !Datas.allData.secretScriptureInfo?.IsPay,
  });
  activityEntry(Const.activityIds.LeiChong, {
    icon: 'icon_ingot',
    open: () => openPanel('PanelActLeiChong'),
    isWaiting: () => PayTools.hasRedLeiChong,
  });
}
