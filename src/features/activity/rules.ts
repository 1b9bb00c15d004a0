import { DateTimeTools, LongTools } from '../../app';
import { Config, type MediaRow } from '../../config';
import { DataGuide, DataLocal, Datas, ServerTime } from '../../data';
import { beganAtDesktopIcon, platformEnv } from '../../platform';
import { ProtoData } from '../../proto';

// What waits for the player in welfare and festivals.

const isToday = (seconds: number) =>
  DateTimeTools.getDateBySecTemp(seconds).toDateString() ===
  DateTimeTools.getDateBySecTemp(ServerTime.getServerTime()).toDateString();

// The storyteller

export const isStoryLeft = () => Datas.numRecord.dailyAdvAwardNum < (Config.Data.DailyAdvBenefits[0]?.num ?? 0);

/** Seconds until the server gives the next gift. */
export function storyRest() {
  const told = LongTools.toNumber(Datas.timeRecord.lastAdvAwardTime);
  return (Config.Data.DailyAdvBenefits[0]?.spanTime ?? 0) - (ServerTime.getServerTime() - told);
}
export const isStoryReady = () => storyRest() < 0;

// The first seven days

export const isSignLeft = () => Datas.numRecord.sevenDayId < (Config.Data.SevendaysNoviceSign.at(-1)?.id ?? 0);
export const canSign = () => Datas.numRecord.totalLogin > Datas.numRecord.sevenDayId;

// Targets: a door that opens, a realm that is reached

/** Each award is a bit of the mask. */
export const isTargetTaken = (id: number) => ((Datas.numRecord.systemOpenAwardMask >>> (id - 1)) & 1) === 1;
export const isTargetLeft = () => Config.Data.JianghuTarget.some(({ id }) => !isTargetTaken(id));
export const canTakeTarget = () =>
  Config.Data.JianghuTarget.some(
    ({ id, modlueOpenId }) => !isTargetTaken(id) && !DataGuide.getSysOpenInfo(modlueOpenId),
  );

export const isRealmTaken = (realm: number) => !!Datas.allData.realmTargetRewardInfo?.id?.includes(realm);
export const isRealmLeft = () => Config.Data.RealmTargetReward.some(({ reamId }) => !isRealmTaken(reamId));
export const canTakeRealm = () =>
  Config.Data.RealmTargetReward.some(({ reamId }) => !isRealmTaken(reamId) && reamId <= Datas.role.base.realmId);

// Pages of the community

const isDaily = ({ rule }: MediaRow) => rule[0] === 1;

export function canTakeMedia(media: MediaRow) {
  const taken = Datas.numRecord.socialMediaAwardIds.find(({ key }) => key === media.id)?.val;
  return !taken || (isDaily(media) && !isToday(taken));
}

export function isMediaVisited(media: MediaRow) {
  const visited = DataLocal.data.mediaJumpInfo[media.id];
  return !!visited && (!isDaily(media) || isToday(visited));
}

export const canTakeAnyMedia = () => Config.Data.Media.some(canTakeMedia);

/** From the icon on the desktop into the game. */
const fromDesktop = 100008;

/** What the community gives on WeChat to who follows it. */
export function canTakeWeChatGift() {
  const { wechatInfo, circleTaskInfo } = Datas.allData;
  const isTaken = circleTaskInfo?.taskList?.some(({ taskId, drawed }) => taskId === fromDesktop && drawed);
  const isGiven = !!wechatInfo?.status && !wechatInfo.isAward;
  return platformEnv.isWX && (isGiven || (!!circleTaskInfo && !isTaken && beganAtDesktopIcon()));
}

// Festivals

const midnight = ([year, month, day]: readonly number[], later = 0) =>
  new Date(year, month - 1, day + later).getTime() / 1000;

/** From the first midnight to the last one, in server seconds. */
export function midAutumn() {
  const { startYmd, endYmd } = Config.Data.ZhongQiu2024;
  return { start: midnight(startYmd), end: midnight(endYmd, 1) - 1 };
}

export function springFestival() {
  const days = Config.Data.Activity2025ChunJie;
  return days.length ? { start: midnight(days[0].signTime), end: midnight(days.at(-1)!.signTime, 1) - 1 } : undefined;
}

export function isHeld(festival?: { start: number; end: number }) {
  const now = ServerTime.getServerTime();
  return !!festival && now >= festival.start && now < festival.end;
}

/** On the last day there is one gift more. */
export const isLastOfMidAutumn = () => midAutumn().end - ServerTime.getServerTime() <= 86400;

export function canOpenMidAutumn() {
  const { todayAwarded, awarded } = ProtoData.instance.midAutumnInfo?.info ?? {};
  return !todayAwarded || (isLastOfMidAutumn() && !awarded);
}

/** Days of the new year that have come, by the rows of `Activity2025ChunJie`. */
export const springDays = () => Datas.allData.activitySignInfo?.signInfo ?? [];
export const canTakeSpring = () => springDays().some(({ isAward }) => !isAward);
