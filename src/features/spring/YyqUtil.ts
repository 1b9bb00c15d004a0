import { Config } from '../../config';
import { DataGuide, Datas } from '../../data';

/** Of the table `sysOpen`. */
const lock = 1000450;

/** How far the server is with a spring: -1 too few have been there, 0 there is a reward for everybody, 1 it was claimed. */
interface ServerLevel {
  id: number;
  state: -1 | 0 | 1;
  need: number;
  now: number;
}

/** What has been reached at the springs, and what of it waits for the player. */
export class YyqUtil {
  /** Springs for which the server tells how many have been there, in its order. */
  static getServerLevelInfo() {
    const { yueYaSpringGamerInfo: own, yueYaSpringStageMemberCount: counts } = Datas.allData;
    const levelInfo = counts.flatMap(({ configId: id = 0, count = 0 }): ServerLevel[] => {
      const need = Config.getYueYaQuanLevelReward(id)?.limit;
      if (need === undefined) return [];
      if (own.stageServerRank.includes(id)) return [{ id, state: 1, need, now: need }];
      return [{ id, state: count >= need ? 0 : -1, need, now: count }];
    });
    const idsOf = (state: number) => levelInfo.filter((level) => level.state === state).map(({ id }) => id);
    const [open, claimed] = [idsOf(0), idsOf(1)];
    return {
      levelInfo,
      /** The lowest that can be claimed, and the highest that was; -1 without any. */
      canGetRewardLevel: open.length ? Math.min(...open) : -1,
      maxGetRewardLevel: Math.max(-1, ...claimed),
    };
  }

  /** A spring that the player has won still has something for him. */
  static get YyqLevelHasCanGet() {
    const { stageId = 0, stagePersonRank } = Datas.allData.yueYaSpringGamerInfo;
    return Config.Data.YueYaQuanLevelReward.some(({ id }) => id <= stageId && !stagePersonRank.includes(id));
  }

  /** Enough players have been at a spring. */
  static get YyqServerHasCanGet() {
    return YyqUtil.getServerLevelInfo().canGetRewardLevel >= 0;
  }

  /** Nobody is called who does not know the way yet. */
  static get isWaiting() {
    return !DataGuide.getSysOpenInfo(lock) && (YyqUtil.YyqLevelHasCanGet || YyqUtil.YyqServerHasCanGet);
  }
}
