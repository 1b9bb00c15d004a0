/*
 * Answers what the screen and the entry ask about the trial, worked out afresh from the server's
 * last word and the config tables, with nothing stored here. trialNow fills the gaps, isUsed and
 * the dots build on it, and artsForTrial and rangeOf rest on rankOf.
 */
import { Config } from '../../config';
import { DataItem, Datas, DatasActivity, DatasExtKungfu } from '../../data';
import { ProtoData } from '../../proto';
import { hasFinishedTask } from '../../widgets/event/tasks';

export const taskGroup = 10;

/** The trial as the server told of it last, without gaps. */
export function trialNow() {
  const {
    info = [],
    todayKungFuList = [],
    paymentNum = 0,
    lastAccPayAwardId = 0,
    rank = 0,
    ...rest
  } = ProtoData.instance.moLiInfo ?? {};
  return { info, todayKungFuList, paymentNum, lastAccPayAwardId, rank, ...rest };
}

export const isOpen = () => DatasActivity.isHeld('MOLI');
export const end = () => DatasActivity.getHeldEnd('MOLI');

/** Rank of an art that the player knows; −1: he does not. */
export const rankOf = (art: number) =>
  DatasExtKungfu.isKungfuLearned(art) ? (Datas.allData.skill.skills.find(({ tplId }) => tplId === art)?.rank ?? 0) : -1;

export const isUsed = (art: number) => trialNow().todayKungFuList.includes(art);

/** Of the kinds that can be tried: what can be used now first, then the best. */
export function artsForTrial() {
  // Smaller comes first: 0 usable, 1 used today, 2 unknown. This outweighs quality, so an unknown
  // art of quality 5 stands below a used one of quality 3.
  const place = (id: number) => (rankOf(id) < 0 ? 2 : isUsed(id) ? 1 : 0);
  return Config.Data.KungFu.filter(({ type }) => Config.Data.MoLiConst.kungfuType.includes(type)).sort(
    (a, b) => place(a.id) - place(b.id) || b.quality - a.quality || rankOf(b.id) - rankOf(a.id) || a.id - b.id,
  );
}

/** The points that an attempt can bring. */
export function rangeOf(target: number, arts: readonly number[]) {
  // One row for the guard and one for each art; a row that is not found adds 0. A guard of 10 to
  // 20 with an art of 4 to 8 gives [14, 28].
  const rows = [
    Config.getMoLiAtkAward(target),
    ...arts.map((art) => {
      const quality = Config.getKungFu(art)?.quality;
      return Config.Data.MoLiKungfuQualityRankScore.find((row) => row.quality === quality && row.rank === rankOf(art));
    }),
  ];
  const sum = (key: 'scoreMin' | 'scoreMax') => rows.reduce((all, row) => all + (row?.[key] ?? 0), 0);
  return [sum('scoreMin'), sum('scoreMax')];
}

export const dots = {
  task: () => hasFinishedTask(taskGroup),
  gift: () => !Datas.getShopBuyedNum(Config.Data.ConstShopId.FreeLingDongKaoYanLBSD),
  payments() {
    const { paymentNum, lastAccPayAwardId } = trialNow();
    // With award 2 taken last and 600 paid, award 3 at 600 lights the dot, award 4 at 1000 does
    // not.
    return Config.Data.MoLiLeiPayAward.some(({ id, recharge }) => id > lastAccPayAwardId && recharge <= paymentNum);
  },
  // The server's word must be there first: without it trialNow lists no used arts, and each would
  // look free.
  attempt: () =>
    !!ProtoData.instance.moLiInfo &&
    DataItem.getItemCountNum(Config.Data.ConstItemId.MoLiTzl) > 0 &&
    Datas.allData.skill.skills.some(
      ({ tplId = 0 }) =>
        Config.Data.MoLiConst.kungfuType.includes(Config.getKungFu(tplId)?.type ?? 0) && !isUsed(tplId),
    ),
};
