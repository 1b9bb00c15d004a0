import { type Int64Like, LongTools, StrExt } from '../app';
import { Config } from '../config';
import { log } from '../engine';
import { Datas } from './Datas';
import { DatasTask } from './DatasTask';
import { ServerTime } from './ServerTime';

/** A kind, and what has to be reached. */
type Limit = readonly number[];
/** Whether a condition holds, and what the lock text says of it. */
type Finding = readonly [holds: boolean, ...texts: unknown[]];

/** Nothing is locked any more once the main guide has gone beyond this step. */
const lastStep = 999_998;
const hour = 3600;

const conditions: Record<number, ((...limit: number[]) => Finding) | undefined> = {
  1: (level) => [Datas.role.base.level >= level, level],
  2: (realm) => [Datas.role.base.realmId >= realm, Config.getRealmTable(realm)?.name],
  3(task) {
    const open = DatasTask.getFinishedMainTaskNum(task) - DatasTask.getFinishedMainTaskNum();
    return [open <= 0, open];
  },
  4: (seconds) => passed(Datas.serverStartTm, seconds),
  5: (seconds) => passed(Datas.roleBase.create, seconds),
  6: (card) => (card === 1 ? [Datas.isMonthVip, '月卡'] : card === 2 ? [Datas.isLifeVip, '终身卡'] : [false]),
  7(rank, level) {
    const { armor } = Datas.allData;
    const now = { rank: armor.rank ?? 0, level: armor.level ?? 0 };
    return [now.rank > rank || (now.rank === rank && now.level >= level), now.rank, now.level];
  },
  8(level) {
    const { gang } = Datas.allData.gangdata;
    return [!!gang && (gang.level ?? 0) >= level, gang?.level ?? 0];
  },
  9(stage) {
    const { stageId } = Datas.allData.stage;
    return stageId >= stage ? [true, stageId] : [false, Config.getLevel(stage)?.name];
  },
  10: (floor) => [Datas.allData.pickStarInfo.maxStageId >= floor, Config.getZxlLevels(floor)?.name],
  11: (day) => [Datas.serverOpenDay >= day, Datas.serverOpenDay],
};

/** Only whole hours count. */
function passed(since: Int64Like, seconds: number): Finding {
  const hours = Math.floor((ServerTime.getServerTime() - LongTools.toNumber(since)) / hour);
  return [hours >= seconds / hour, hours];
}

/** Says what is open to the player, and what he still has to reach. */
export class DataGuide {
  /** Why a feature is still locked, by its row in `sysOpen`; no text when it is open. */
  static getSysOpenInfo(id: number) {
    if (DataGuide.stepOf(1) > lastStep) return '';
    const feature = Config.getsysOpen(id);
    if (feature) return DataGuide.getLimitInfo(feature.limit, feature.relation, feature.tip);
    log.error('获取系统开启信息失败:', id);
    return '';
  }

  /** No text when all conditions hold, or with the relation 1 any of them; else the tip with what it says of each. */
  static getLimitInfo(limits: readonly Limit[], relation = 0, tip = '时候未到') {
    const findings = limits.map(([kind, ...limit]): Finding => {
      const check = conditions[kind];
      if (!check) log.error('未知的开启条件', kind);
      return check?.(...limit) ?? [false];
    });
    const holds = ([holds]: Finding) => holds;
    if (relation ? findings.some(holds) : findings.every(holds)) return '';
    return StrExt.replacePlaceholder(
      tip,
      findings.flatMap(([, ...texts]) => texts),
    );
  }

  /** How far the player is in a series of guides. */
  static stepOf(series: number) {
    return Datas.allData.guides.find(({ key }) => key === series)?.val ?? 0;
  }
}
