/*
 * Offers a gift for a watched advertisement: a click checks the remaining rest, plays the
 * advertisement and then asks the server, and only a request that succeeds starts the panel's own
 * rest.
 */
import { StrExt, toast } from '../../app';
import { Config } from '../../config';
import { Datas, DataTemp, ServerTime } from '../../data';
import { ask } from '../../net';
import { PlatformCommon, RewardAd } from '../../platform';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActDay } from '../../ui/views/Activity';
import { isStoryReady, storyRest } from './rules';

/** A gift for an advertisement that was watched; the storyteller needs a rest after each. */
export class PanelActDay extends Dialog<UI_PanelActDay> {
  protected override onInit() {
    const { btnAd } = this.panel.body;
    this.addStageClick(btnAd, () => {
      const passed = ServerTime.getServerTime() - DataTemp.storyWatched;
      // With an interval of 60 and 20 passed, 40 remain; while storyWatched is unset there is no
      // rest of its own.
      const own = DataTemp.storyWatched ? Config.Data.ConstClient.dailyAdvBenefitsIntervalTime - passed : 0;
      // Nobody watches for a gift that the server would refuse.
      const rest = Math.max(own, storyRest());
      if (!Datas.isVip && rest > 0) return toast(StrExt.replacePlaceholder(Config.Data.Lang.tipDayAdCd, [rest]));
      RewardAd.show(async (watched) => {
        // Taken before the request, so that a slow answer does not lengthen the rest. After a
        // failed request storyWatched stays as it was.
        const now = ServerTime.getServerTime();
        if (watched && (await ask(btnAd, 'advAward'))) DataTemp.storyWatched = now;
      });
    });
  }

  override update() {
    const { tfTip, list, btnAd } = this.panel.body;
    btnAd.c_hint.page = isStoryReady() ? 'yes' : 'no';
    tfTip.visible = !PlatformCommon.needHidePayEntry;
    // Only the first row of the table is shown; without one the list is empty.
    ListRender.render_UI_ComItemIcon(list, Config.Data.DailyAdvBenefits[0]?.awards ?? []);
  }
}
