/*
 * Registers for buttons and activities which screen they open, when they are shown and when
 * something waits there. The conditions are functions, so they are worked out from the current
 * data whenever they are asked. The tables and ids from Config, however, are read while
 * registerEntries runs, so Config must be loaded before the call.
 */
import { Config, Const } from '../../config';
import { Datas, DatasActivity, PayTools } from '../../data';
import { openPanel, PanelManager } from '../../ui';
import { type ActivityEntry, activityEntry, type BarButton } from '../../widgets/event/activityEntry';
import { liveOffers } from './offers';

/**
 * One open activity is enough; without any the answer is false.
 */
const isAnyOpen = (...activities: number[]) => activities.some(DatasActivity.isActivityBaseOpen);
const mall = [20030, 20040, 20020, 20050, 20060];
const [firstRecharge, readyPacks] = [20010, 20030];
const bowls = [10070, 20110];

/** With a button of its own; its row of `ActivityList` can put it into a group, too. */
function offerEntry(button: BarButton, activity: number, entry: ActivityEntry) {
  // Both places get the same entry object, so the button and the group agree on when to show and
  // to hint.
  activityEntry(button, entry);
  activityEntry(activity, entry);
}

/** The ways from home to all that is sold for money. */
export function registerEntries() {
  offerEntry('btnShangCheng', readyPacks, {
    icon: 'icon_shop',
    open: () => openPanel('PanelActPayChaoZhi'),
    isShown: () => isAnyOpen(...mall),
    // Any one of four reasons is enough. A card's reward counts only while the player has that
    // card and has not yet taken the reward.
    isWaiting: () =>
      PayTools.hasRedChaoZhi ||
      PayTools.hasRedZiXuan ||
      (Datas.isMonthVip && !Datas.isMonthCardRewardGeted) ||
      (Datas.isLifeVip && !Datas.isLifeCardRewardGeted),
  });
  offerEntry('btnShouChong', firstRecharge, {
    icon: 'icon_gift',
    open: () => openPanel('PanelActFirstPayNew'),
    isShown: () => isAnyOpen(firstRecharge) && !DatasActivity.firstPaySubAwardAllGeted,
    // Also hints until the screen has been shown once today, even if there is nothing to take.
    isWaiting: () =>
      DatasActivity.firstPaySubAwardHasCanGet || !PanelManager.getPanelShowCountToday('PanelActFirstPayNew'),
  });
  const { GaoEFanLiLB } = Config.Data.ConstActivityId;
  offerEntry('btnXianShi', GaoEFanLiLB, {
    icon: 'icon_chest',
    open: () => openPanel('PanelGaoEFanLi'),
    // An open activity alone would lead to a screen that closes itself at once, since
    // PanelGaoEFanLi needs at least one live offer.
    isShown: () => isAnyOpen(GaoEFanLiLB) && liveOffers().length > 0,
    // The end of the first offer in the list; 0 if there is none.
    end: () => liveOffers()[0]?.end ?? 0,
  });
  // Each round has its own bank, so the conditions of an entry ask about that fund alone.
  for (const bank of Config.Data.BankList) {
    activityEntry(bank.activityId, {
      icon: 'icon_coin',
      open: () => openPanel('PanelActPayQianZhuang'),
      isShown: () => DatasActivity.isBankOffered(bank),
      isWaiting: () => DatasActivity.getBankHasCanGet(bank),
    });
  }
  // Two activities lead to the same screen and share its hint: a supply or a bowl can be taken.
  for (const bowl of bowls) {
    activityEntry(bowl, {
      icon: 'icon_jar',
      open: () => openPanel('PanelActPayJuBaoPen'),
      isWaiting: () => DatasActivity.hasDaySupplyCanGet || DatasActivity.hasJubaopenCanGet,
    });
  }
  // Disappears after payment, or once the level reaches the id of the last row of RoleExp, so that
  // table has to be in rising order. Without a record it counts as not paid.
  activityEntry(Config.Data.ConstActivityId.NeiGongMiJi, {
    icon: 'icon_scroll',
    open: () => openPanel('PanelActNeiGongMiDian'),
    // It brings experience, of which the last level takes none.
    isShown: () => !Datas.allData.secretScriptureInfo?.IsPay && Datas.role.base.level < Config.Data.RoleExp.at(-1)!.id,
  });
  activityEntry(Const.activityIds.LeiChong, {
    icon: 'icon_ingot',
    open: () => openPanel('PanelActLeiChong'),
    isWaiting: () => PayTools.hasRedLeiChong,
  });
}
