import { Config, Const } from '../../../config';
import { DataItem, Datas, hasChapterAwardGet } from '../../../data';
import type { Component } from '../../../kit';
import { PlatformCommon } from '../../../platform';
import { madePanel, PanelManager } from '../../../ui';
import { homeDot, tabDot } from '../../../widgets/homeDot';

/** A free meeting, or somebody who can teach his last art. */
export function hasCompanion() {
  const { numRecord, allData } = Datas;
  const canMeet = !PlatformCommon.needHideAdEntry && numRecord.bookAdCount < Config.Data.ConstServer.friendsDrawAdLimit;
  const canTeach = allData.books.some(
    ({ bGet, level }) => !bGet && level && (Config.getFriendsLevel(level)?.next ?? 1) < 1,
  );
  return DataItem.getItemCountNum(Const.ItemId.ShuJian) > 0 || canMeet || canTeach;
}

/** Something at home calls for the player while he is elsewhere. */
function isHomeWaiting() {
  const home = madePanel('PanelMain')!.panel;
  const { btnTupo } = home.comRankLevel;
  if (home.comTask.c_state_is_finish || btnTupo.c_state_is_man || btnTupo.c_hint_is_yes) return true;
  const { comActivityEnter, btnBag, btnGongFa, btnFriends, btnJingmai } = home;
  return [btnBag, btnGongFa, btnFriends, btnJingmai, ...comActivityEnter.children].some(
    (entry) => entry.visible && (entry as Component).controller?.('c_hint')?.page === 'yes',
  );
}

/** Of features that have not put in dots of their own. */
export function addDots() {
  homeDot(
    ({ btnLevel }) => btnLevel,
    () => hasChapterAwardGet(),
  );
  homeDot(
    ({ btnFriends }) => btnFriends,
    () => PanelManager.knows('PanelFriends') && hasCompanion(),
  );
  tabDot('btnMain', isHomeWaiting);
}
