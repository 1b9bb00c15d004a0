import { Config, type CricketRow, type CricketTiesRow } from '../config';
import type { GamerCricketInfo, OtherInfoDTO } from '../proto';
import { DataItem } from './DataItem';
import { Datas } from './Datas';

/** Pays for one draw. */
const drawItem = 4020410;

/** The player's crickets, and what can become of them. A cricket's id is that of its row in the table `Cricket`. */
export class DataCuZhi {
  static of(id?: number) {
    return Datas.allData.userCricketInfo.find(({ cricketId }) => cricketId === id);
  }

  /** Takes in a new cricket, or what has become of one. */
  static put(cricket: GamerCricketInfo) {
    const { userCricketInfo } = Datas.allData;
    const at = userCricketInfo.findIndex(({ cricketId }) => cricketId === cricket.cricketId);
    if (at < 0) userCricketInfo.push(cricket);
    else userCricketInfo[at] = cricket;
  }

  static chipsOf({ starStarUpNeedPropId }: CricketRow) {
    return DataItem.getItemCountNum(starStarUpNeedPropId);
  }

  /** It is not there yet, but enough of it is. */
  static canCompose(row: CricketRow) {
    return !DataCuZhi.of(row.id) && DataCuZhi.chipsOf(row) >= row.composeNeedPropNum;
  }

  static canStarUp(row: CricketRow) {
    const cricket = DataCuZhi.of(row.id);
    const { star = 0 } = cricket ?? {};
    return !!cricket && star < row.starLevelRange && DataCuZhi.chipsOf(row) >= row.multiStarUpNeedPropNum[star];
  }

  /** 0: it is not made yet. */
  static bondLevel(bond: number) {
    return Datas.allData.cricketBondList.find(({ bondId }) => bondId === bond)?.level ?? 0;
  }

  /** All its crickets have the stars that its next level asks for. */
  static canRaiseBond({ id, levelRange, levelUpNeed, levelUpNeedValue }: CricketTiesRow) {
    const level = DataCuZhi.bondLevel(id);
    const needed = levelUpNeedValue[level];
    if (level >= levelRange[1] || !needed) return false;
    return levelUpNeed.every((id, i) => {
      const cricket = DataCuZhi.of(id);
      return !!cricket && (cricket.star ?? 0) >= needed[i];
    });
  }

  /** What somebody's crickets and their bonds give him: [property, value], in the order of the properties. */
  static bonuses({ userCricketInfo = [], cricketBondList = [] }: OtherInfoDTO) {
    const sums = new Map<number, number>();
    const add = (gains: readonly (readonly number[])[] = [], steps: number) => {
      for (const [property, base, more] of gains) sums.set(property, (sums.get(property) ?? 0) + base + more * steps);
    };
    for (const { cricketId = 0, star = 0 } of userCricketInfo)
      add(Config.getCricket(cricketId)?.propertyLevelAdd, star);
    for (const { bondId = 0, level = 1 } of cricketBondList) add(Config.getCricketTies(bondId)?.propertyAdd, level - 1);
    return [...sums].sort(([a], [b]) => a - b);
  }

  /** Free draws and draws for an advertisement that are left today. */
  static get drawsLeft() {
    const { freeTimes = 0, videoTimes = 0 } = Datas.allData.cricketDrawInfo ?? {};
    const { cricketDrawFreeLimit, cricketDrawAdLimit } = Config.Data.ConstServer;
    return {
      free: Math.max(cricketDrawFreeLimit[0][1] - freeTimes, 0),
      video: Math.max(cricketDrawAdLimit[0][1] - videoTimes, 0),
    };
  }

  static get hasRedPointCuZhi_Draw() {
    const { free, video } = DataCuZhi.drawsLeft;
    return !!free || !!video || DataItem.isItemEnough(drawItem, 1);
  }

  static get hasRedPointCuZhi_InfoList() {
    return Config.Data.Cricket.some((row) => DataCuZhi.canCompose(row) || DataCuZhi.canStarUp(row));
  }

  static get hasRedPointCuZhi_School() {
    return Config.Data.CricketTies.some(DataCuZhi.canRaiseBond);
  }
}
