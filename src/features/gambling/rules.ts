import { LongTools } from '../../app';
import { Config, Const, type CricketFightBPRow, type CricketFightTaskRow } from '../../config';
import { DataItem, Datas } from '../../data';
import { isAny } from '../../widgets/event/activityEntry';

export const stages = { before: 1, ready: 2, fight: 3, later: 4, confirming: 5 } as const;
/** The paid side of the pass. */
export const pass = 12430;

export const server = () => Datas.allData.cricketGamblingServerInfo ?? {};
export const own = () => Datas.allData.cricketGamblingPlayerInfo ?? {};
export const isIn = (...wanted: (keyof typeof stages)[]) => wanted.some((name) => server().stage === stages[name]);
/** The guild takes part. */
const isJoined = () => !!(Datas.allData.cricketGamblingPlayerInfo && server().isJoin);
const isPlaying = () => isJoined() && !!server().isOpen;

const lineup = () => own().cricketArrayingList?.arrayingList?.filter(({ cricketId }) => cricketId) ?? [];
export const score = () => LongTools.toNumber(own().score);
export const tokens = () => DataItem.getItemCountNum(Const.ItemId.boxi_tzl);

/** He can win points, or has won some; who only watches has no use for the pass. */
export const canUsePass = () => score() > 0 || (isJoined() && isIn('before', 'ready', 'fight'));

export function taskOf(row: CricketFightTaskRow) {
  const { progress = 0, drawed = false } = own().task?.find(({ taskId }) => taskId === row.id) ?? {};
  return { row, progress, drawed, isDone: progress >= row.needNum };
}

/** Prizes that wait for the player and for his guild: only who has a place gets one. */
export function prizes() {
  const { personalRecord, gangRecord, personRank, gangRank } = own();
  const isOpen = isPlaying() && isIn('later');
  return { player: isOpen && !!personRank && !personalRecord, guild: isOpen && !!gangRank && !gangRecord };
}

/** The two gifts of a step. */
export function giftsOf({ id, score: need }: CricketFightBPRow) {
  const { baseMaxAwardId = 0, superMaxAwardId = 0, isPay = false } = own();
  const isReached = score() >= need;
  const [isFreeTaken, isPaidTaken] = [baseMaxAwardId >= id, superMaxAwardId >= id];
  return {
    isFreeTaken,
    isPaidTaken,
    isWaiting: isReached && (!isFreeTaken || (isPay && !isPaidTaken)),
  };
}

export const dots = {
  ready: () => isPlaying() && !!own().cricketArrayingList && !lineup().length,
  fight: () => isPlaying() && isIn('fight') && !!own().matchTokenCount,
  award: () => prizes().player || prizes().guild,
  gift: () => isJoined() && isIn('fight') && !Datas.getShopBuyedNum(Config.Data.ConstShopId.CricketFightFree),
  task: () => Config.Data.CricketFightTask.map(taskOf).some(({ isDone, drawed }) => isDone && !drawed),
  pass: () =>
    isJoined() && isIn('fight', 'later') && Config.Data.CricketFightBP.some((step) => giftsOf(step).isWaiting),
};

/** A guild can be challenged. */
export const canChallenge = () => isPlaying() && isIn('fight') && tokens() > 0;
export const isAnyWaiting = () => isAny(dots);
