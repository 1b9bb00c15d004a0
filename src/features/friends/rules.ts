import { Config, Const } from '../../config';
import { DataItem, DataLocal, Datas } from '../../data';
import { PlatformCommon } from '../../platform';
import type { Book } from '../../proto';

/** 0: not befriended yet, whether or not he was met. */
export const levelOf = (id: number) => bookOf(id)?.level ?? 0;
export const bookOf = (id: number) => Datas.allData.books.find((book) => book.id === id);

export const isTopLevel = (level: number) => (Config.getFriendsLevel(level)?.next ?? 1) < 1;

/** He is ready to teach his art, and has not yet. */
export const isClaimable = ({ level, bGet }: Book) => !!level && isTopLevel(level) && !bGet;
export const jhcHasCanGetBook = () => Datas.allData.books.some(isClaimable);

/** Visits for a video are left today. */
export const adVisits = () => {
  const limit = Config.Data.ConstServer.friendsDrawAdLimit;
  return { limit, left: PlatformCommon.needHideAdEntry ? 0 : Math.max(0, limit - Datas.numRecord.bookAdCount) };
};
export const jhcHasDrawItem = () => DataItem.isItemEnough(Const.ItemId.ShuJian, 1) || adVisits().left > 0;

/** What a companion gives at a level: pairs of property and value. */
export const gainsAt = (id: number, level: number) =>
  (Config.getFriends(id)?.addProperty ?? []).map(([property, base, step]) => [
    property,
    base + Math.max(level - 1, 0) * step,
  ]);

/** What all companions give together, by property; who was only met counts with what he begins with. */
export function gainsOfAll() {
  const sums = new Map<number, number>();
  for (const { id = 0, level = 0 } of Datas.allData.books)
    for (const [property, value] of gainsAt(id, level)) sums.set(property, (sums.get(property) ?? 0) + value);
  return [...sums].sort(([a], [b]) => a - b);
}

export const isNew = (id: number) => DataLocal.data.newFriendIds.includes(id);

/** The player has seen them. */
export function seen(ids: readonly number[]) {
  const { newFriendIds } = DataLocal.data;
  const left = newFriendIds.filter((id) => !ids.includes(id));
  if (left.length === newFriendIds.length) return;
  DataLocal.data.newFriendIds = left;
  DataLocal.save();
}

export const orders = ['默认', '友好度'] as const;

/** The companions of a school, as the book lists them: first who was given something last. */
export function companionsOf(school: number, order: (typeof orders)[number]) {
  const last = DataLocal.data.friend_lastGift[school];
  const ranks = (id: number) =>
    order === '友好度' ? [id === last, levelOf(id)] : [id === last, isNew(id), !!bookOf(id)];
  return Config.getFriends_schoolId(school)
    .map((row) => ({ row, ranks: [...ranks(row.id), row.showOrder].map(Number) }))
    .sort((a, b) => {
      const i = a.ranks.findIndex((rank, place) => rank !== b.ranks[place]);
      return i < 0 ? a.row.name.localeCompare(b.row.name) : b.ranks[i] - a.ranks[i];
    })
    .map(({ row }) => row);
}
