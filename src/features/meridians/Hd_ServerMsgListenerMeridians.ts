/*
 * Applies the server's messages about true qi to the player state and then updates the panels that
 * show it. State comes first in each handler, because the panels read their records back from
 * Datas rather than from the message. Lists are replaced by new arrays, except after condensing,
 * where new qi is added to the present one. Panels that are not shown are passed over, and they
 * read the state when they open.
 */
import { toast } from '../../app';
import { DataLocalDay, Datas } from '../../data';
import { type Handlers, newQi, ServerMsgListener } from '../../net';
import type { ZhenQiDTO } from '../../proto';
import { PanelManager, refreshPanel, shownPanel } from '../../ui';

/** Brings what the server says about true qi into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerMeridians extends ServerMsgListener {
  protected readonly handlers = {
    MeridiansZhenQi({ zhenQiList = [] }) {
      Datas.allData.zhenQiList = zhenQiList;
      refreshPanel('PanelMeridiansQiHai');
      refreshPanel('PanelMeridiansZhenQi');
      const screen = shownPanel('PanelMeridiansNew');
      screen?.updateRedPoints();
      // Only the list is redrawn here: choosing the point again would send another meridiansZhenQi
      // request, and the answers could go round in a circle.
      screen?.updateZhenQiList();
    },

    /** Only what the storing rules have kept has an index; the rest has become experience. */
    MeridiansCondensateGas({ zhenQiList = [], level, exp }) {
      const { meridiansInfo, zhenQiList: own } = Datas.allData;
      // Counts all breaths of the draw, also those whose qi was not stored.
      DataLocalDay.data.countLianQi += zhenQiList.length;
      // Without a number nothing has changed, unless a new level begins with no experience at all.
      if (exp || (level ?? 0) > (meridiansInfo.level ?? 0)) meridiansInfo.exp = exp ?? 0;
      // Written after the comparison above, which needs the old level.
      if (level) meridiansInfo.level = level;
      own.push(...zhenQiList.filter(({ index }) => index));
      refreshPanel('PanelMeridiansQiHai');
      const screen = shownPanel('PanelMeridiansNew');
      screen?.updateRedPoints();
      screen?.updateDanTianInfo();
      if (!zhenQiList.length) return;
      // The results are played on the draws page; anywhere else a toast tells how many there are.
      if (screen?.isAtDraws) screen.showDrawResult(zhenQiList);
      else toast(newQi(zhenQiList.length));
    },

    MeridiansPutZhenQi: ({ zhenQiList }) => put(zhenQiList),
    MeridiansOneKeyPutZhenQi: ({ zhenQiList }) => put(zhenQiList),

    MeridiansZhenQiDecompose({ level = 0, exp = 0, indexId = [] }) {
      const { allData } = Datas;
      // Both values are overwritten, so a field absent from the message becomes zero.
      Object.assign(allData.meridiansInfo, { level, exp });
      // The refined qi leaves the state at once, though the sea of qi still shows it until the
      // effect is over.
      allData.zhenQiList = allData.zhenQiList.filter(({ index }) => !indexId.includes(index!));
      shownPanel('PanelMeridiansQiHai')?.updateViewAfterAni();
      const screen = shownPanel('PanelMeridiansNew');
      screen?.updateRedPoints();
      screen?.updateDanTianInfo();
      screen?.updateZhenQiList();
    },

    // Despite its name, zhenQiList is a single record here, so it is wrapped for replace.
    MeridiansZhenQiLock({ zhenQiList: changed }) {
      if (changed) replace([changed]);
      shownPanel('PanelMeridiansQiHai')?.updateView_afterLock();
      shownPanel('PanelMeridiansNew')?.updateZhenQiList();
    },

    MeridiansSettingSave({ quality, isImprove, attrSet, isSpeedUp }) {
      Object.assign(Datas.allData.meridiansSetting, { quality, isImprove, attrSet, isSpeedUp });
      toast('保存成功');
    },
  } satisfies Handlers;
}

/** What is gone meanwhile stays gone. */
function replace(changed: readonly ZhenQiDTO[]) {
  const { allData } = Datas;
  // Matches by index and keeps order and length; a changed record whose index the player no longer
  // has is not added.
  allData.zhenQiList = allData.zhenQiList.map((qi) => changed.find(({ index }) => index === qi.index) ?? qi);
}

function put(changed: readonly ZhenQiDTO[] = []) {
  replace(changed);
  const choice = shownPanel('PanelMeridiansZhenQi');
  // The choice stays open only if it now shows another point than the one just filled.
  if (choice && !choice.isFor(changed)) choice.update();
  else PanelManager.disposePanelByKey('PanelMeridiansZhenQi');
  const screen = shownPanel('PanelMeridiansNew');
  screen?.updateRedPoints();
  // Runs after the records are replaced, since it draws the points from them.
  screen?.updateView_put();
}
