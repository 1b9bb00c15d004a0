import { LongTools } from '../../../app';
import { Config, Const } from '../../../config';
import { DataItem, Datas, DatasTask, hasChapterAwardGet } from '../../../data';
import { PlatformCommon } from '../../../platform';
import { madePanel, PanelManager } from '../../../ui';
import { homeDot, tabDot } from '../../../widgets/homeDot';

/** The meridians that take true qi: the first one, and the one that a realm opens. */
const [firstPulse, secondPulse] = [5110, 5120];

/** A free meeting, or somebody who can teach his last art. */
export function hasCompanion() {
  const { numRecord, allData } = Datas;
  const canMeet = !PlatformCommon.needHideAdEntry && numRecord.bookAdCount < Config.Data.ConstServer.friendsDrawAdLimit;
  const canTeach = allData.books.some(
    ({ bGet, level }) => !bGet && level && (Config.getFriendsLevel(level)?.next ?? 1) < 1,
  );
  return DataItem.getItemCountNum(Const.ItemId.ShuJian) > 0 || canMeet || canTeach;
}

/** Breath to gather, or better true qi than what is placed. */
export function hasTrueQi() {
  if (DataItem.getItemCountNum(Config.Data.ConstItemId.XiaoHuanDan) > 0) return true;
  const opens = Config.getMeridiansPulse(secondPulse)?.unlockLevel ?? Number.POSITIVE_INFINITY;
  const pulses = Datas.role.base.realmId >= opens ? [firstPulse, secondPulse] : [firstPulse];
  return Config.Data.MeridiansAcupoint.some(({ meridianId, itemId }) => {
    if (!pulses.includes(meridianId)) return false;
    const all = Datas.allData.zhenQiList.filter(({ configId }) => configId === itemId);
    const score = (qi?: (typeof all)[number]) => LongTools.toNumber(qi?.score);
    const placed = score(all.find(({ position }) => position));
    return all.some((qi) => score(qi) > placed);
  });
}

/** Something at home calls for the player while he is elsewhere. */
function isHomeWaiting() {
  const home = madePanel('PanelMain')!.panel;
  const { btnTupo } = home.comRankLevel;
  if (home.comTask.c_state_is_finish || btnTupo.c_state_is_man || btnTupo.c_hint_is_yes) return true;
  return [home.btnBag, home.btnGongFa, home.btnFriends, home.btnJingmai].some(({ c_hint_is_yes }) => c_hint_is_yes);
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
  homeDot(
    ({ btnJingmai }) => btnJingmai,
    () => PanelManager.knows('PanelMeridiansNew') && hasTrueQi(),
  );
  tabDot('btnMain', isHomeWaiting);
  tabDot('btnGroup', () => {
    if (!PanelManager.knows('PanelGang')) return false;
    return Datas.allData.gangdata.gang ? DatasTask.gangHasCanGetedTask : true;
  });
}
