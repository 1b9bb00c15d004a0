/*
 * Takes the server's messages about gifts and festivals, copies their state into the shared Datas
 * and then brings the screens up to date. State is stored before a panel is refreshed, so that a
 * panel that reads Datas draws the new values. A number that a message lacks counts as 0. Rewards
 * come after that; for mid-autumn, an open festival panel receives their display as a callback.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { timer } from '../../engine';
import { GameServerSenderNew, type Handlers, netEvents, ServerMsgListener, showRewards } from '../../net';
import { openPanel, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { storyRest } from './rules';

/** Welfare and festivals; each event has a listener of its own. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    SevenDaySign({ signDay = 0, rewards }) {
      Datas.numRecord.sevenDayId = signDay;
      refreshPanel('PanelActWeekAward');
      showRewards(rewards);
    },

    // The rest is read once, when the timer is set, and counts in seconds: a rest of 5 emits after
    // 6000 ms.
    AdvAward({ advNum = 0, rewards }) {
      Datas.numRecord.dailyAdvAwardNum = advNum;
      Datas.timeRecord.lastAdvAwardTime = LongTools.numberToLong(ServerTime.getServerTime());
      PanelManager.disposePanelByKey('PanelActDay');
      showRewards(rewards);
      // Then the storyteller calls again.
      timer.once(1000 * (storyRest() + 1), () => netEvents.emit('activities'));
    },

    SystemOpenAward({ awardMask = 0, rewards }) {
      Datas.numRecord.systemOpenAwardMask = awardMask;
      refreshPanel('PanelActSysOpenAward');
      showRewards(rewards);
    },

    ReceiveSocialMediaAward({ mediaId = 0, rewards }) {
      // An older entry for the same id is dropped first, so that this id occurs once: with 1 and 2
      // stored, a new 1 leaves 2, 1.
      const others = Datas.numRecord.socialMediaAwardIds.filter(({ key }) => key !== mediaId);
      Datas.numRecord.socialMediaAwardIds = [...others, { key: mediaId, val: ServerTime.getServerTime() }];
      refreshPanel('PanelMedia');
      showRewards(rewards);
    },

    AccPayDayAward({ lastId = 0, rewards }) {
      Datas.numRecord.lastPayDayAwardId = lastId;
      showRewards(rewards);
    },

    ActivitySignReceive({ activitySignInfo, rewards }) {
      Datas.updateAllData({ activitySignInfo });
      refreshPanel('PanelActChunJie');
      showRewards(rewards);
    },

    ActivitySignNotify({ activitySignInfo }) {
      Datas.updateAllData({ activitySignInfo });
      refreshPanel('PanelActChunJie');
    },

    MidAutumnInfo: () => refreshPanel('PanelActZhongQiu'),

    /** The chest opens before the reward is shown; the moon cake of the festival has a light of its own. */
    MidAutumnAward({ rewards = [] }) {
      // The first item of the first reward alone picks the display; without rewards tplId is
      // undefined.
      const { tplId } = rewards[0]?.items?.[0] ?? {};
      const festival = shownPanel('PanelActZhongQiu');
      // Thing by thing, as they come out of the chest.
      const show = () => openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards, 0, false));
      if (tplId === Config.Data.ConstItemId.ZhongQiu2024)
        openPanel('PanelItemDrawShow', (panel) => panel.setItemId(tplId));
      else if (festival) festival.openChest(show);
      else show();
      // Sent at once in all three cases, without waiting for the display to end.
      GameServerSenderNew.midAutumnInfo();
    },
  } satisfies Handlers;
}
