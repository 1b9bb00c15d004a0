import { Config, type KungFuBannerGoupNameRow, type KungFuRow } from '../../config';
import { DataItem, Datas, DatasExtKungfu } from '../../data';
import { PlatformCommon } from '../../platform';

/** Pages of the list by the types of arts on them. */
export const typesOnPage: readonly (readonly number[])[] = [[1], [2], [3], [4], [5, 6]];

/** The arts that lists show, in the order of the table. */
export const artsOf = (types: readonly number[]): KungFuRow[] =>
  Config.Data.KungFu.filter(({ type, showid }) => showid > 0 && types.includes(type));

/** An art can be learned or raised in rank, or one that is in use can be practised. */
export const hasArtToRaise = (types: readonly number[] = typesOnPage.flat()) =>
  artsOf(types).some(
    ({ id }) =>
      DatasExtKungfu.isKungfuWaitingToRise(id) ||
      (DatasExtKungfu.isKungfuOnPos(id) && DatasExtKungfu.isKungfuCanLevelUp(id)),
  );

/** So many draws at one go. */
export const manyDraws = 6;

type Group = KungFuBannerGoupNameRow;
type Counts = readonly { key?: number; val?: number }[];

const left = (limits: readonly (readonly number[])[], used: Counts, { id }: Group) => {
  const [, limit = 0] = limits.find(([group]) => group === id) ?? [];
  return { limit, left: Math.max(0, limit - (used.find(({ key }) => key === id)?.val ?? 0)) };
};

/** Draws of today that cost nothing, and those for an advertisement. */
export const freeDraws = (group: Group) =>
  left(Config.Data.ConstServer.kungfuDrawFreeLimit, Datas.numRecord.kungFuFreeCount, group);
export const adDraws = (group: Group) =>
  PlatformCommon.needHideAdEntry
    ? { limit: 0, left: 0 }
    : left(Config.Data.ConstServer.kungfuDrawAdLimit, Datas.numRecord.kungFuAdCount, group);

export const hasDraw = (group: Group) =>
  DataItem.getItemCountNum(group.spendItemId) > 0 || !!freeDraws(group).left || !!adDraws(group).left;

export const hasTokens = () =>
  Config.Data.KungFuBannerGoupName.some(({ spendItemId }) => DataItem.getItemCountNum(spendItemId) > 0);
