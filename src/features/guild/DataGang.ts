import { DateTimeTools, LongTools } from '../../app';
import { Config, Const } from '../../config';
import { Datas, DatasTask, ServerTime } from '../../data';
import { type GamerGangBossInfo, ProtoData } from '../../proto';

const leaders: readonly string[] = ['GT_Master', 'GT_Assistant'];

const dateOf = (seconds: number) => DateTimeTools.getDateBySecTemp(seconds).toDateString();

/** Questions about the player's guild. Without one, nothing waits there. */
export class DataGang {
  static get gang() {
    return Datas.allData?.gangdata.gang;
  }

  static get isLeader() {
    return leaders.includes(Datas.allData.gangdata.role?.type ?? '');
  }

  static get isMaster() {
    return Datas.allData.gangdata.role?.type === 'GT_Master';
  }

  /** What the player has done against the boss today. */
  static get deeds(): Required<Pick<GamerGangBossInfo, 'cgBossCount' | 'inspireBoss' | 'selfReward' | 'gangReward'>> & {
    selfDamage: number;
  } {
    const {
      cgBossCount = 0,
      inspireBoss = 0,
      selfReward = 0,
      gangReward = 0,
      selfDamage,
    } = Datas.allData.gangdata.info?.bossInfo ?? {};
    return { cgBossCount, inspireBoss, selfReward, gangReward, selfDamage: LongTools.toNumber(selfDamage) };
  }

  /** People ask to be taken in. */
  static get gangHasReqPeople() {
    return !!DataGang.gang && DataGang.isLeader && !!ProtoData.instance.gangAskList?.list?.length;
  }

  /** Somebody at his anvil can be helped: not by himself, by each once, by so many at most. */
  static get gangHasHelp() {
    const me = Datas.role.base.id;
    return (
      !!DataGang.gang &&
      !!ProtoData.instance.gangHelpList?.helpinfos?.some(
        ({ help: { beHelpedCount = 0, helpList = [] } = {}, baserole }) =>
          beHelpedCount < Const.GangMaxBeHelpCount && baserole?.id !== me && !helpList.includes(me),
      )
    );
  }

  static get gangShopHasFree() {
    if (!DataGang.gang) return false;
    return Config.getShopItems_type(3).some(
      ({ id, payType, limitNum }) => !payType && limitNum > Datas.getShopBuyedNum(id),
    );
  }

  /** The player can bargain in the secret shop, or buy there for nothing. */
  static get gangSecretCanCtrl() {
    if (!DataGang.gang) return false;
    const { records = [], info, day } = Datas.allData.gangdata;
    if (!records?.some(({ id }) => id === Datas.role.base.id)) return true;
    return !info?.buyCount && (day?.shopPrice ?? 0) < 1;
  }

  static get gangHasFightCount() {
    return Config.Data.ConstServer.gangChallengeCount > DataGang.deeds.cgBossCount;
  }

  /** Why the player cannot challenge the boss now: he has joined only today, or it is another day, another hour. */
  static get gangLimit() {
    const { gangChallengeOpenWeekDay: weekdays, gangChallengeOpenDayTime: times } = Config.Data.ConstServer;
    const joined = LongTools.toNumber(Datas.allData.gangdata.role?.joinTime);
    if (dateOf(joined) === dateOf(ServerTime.getServerTime())) return 'new';
    if (!weekdays.includes(ServerTime.getDayOfWeek())) return 'day';
    const passed = ServerTime.getDayPassSec();
    return passed <= times[0] || passed >= times[1] ? 'hour' : '';
  }

  static get gangHasLimit() {
    return !!DataGang.gangLimit;
  }

  static get gangBossHasReward() {
    return DataGang.gangBossHasRewardTotal || DataGang.gangBossHasRewardPerson;
  }

  /** What the whole guild has taken from the boss. */
  static get gangDamage() {
    const { bossHp } = Datas.allData.gangdata.boss ?? {};
    return bossHp ? LongTools.toNumber(Config.getMonster(DataGang.boss.bossID)?.hp) - LongTools.toNumber(bossHp) : 0;
  }

  static get boss() {
    const rows = Config.Data.GuildChallengeBoss;
    return rows.find(({ level }) => level === Datas.allData.gangdata.boss?.gangLevel) ?? rows.at(-1)!;
  }

  static get gangBossHasRewardTotal() {
    const { gangLevel } = Datas.allData.gangdata.boss ?? {};
    const { gangReward } = DataGang.deeds;
    return Config.Data.GuildChallengeAccuRewards.some(
      ({ id, level, damage }) => level === gangLevel && id > gangReward && DataGang.gangDamage >= damage,
    );
  }

  static get gangBossHasRewardPerson() {
    const { selfReward, selfDamage } = DataGang.deeds;
    return Config.Data.GuildChallengeTarget.some(({ id, harm }) => id > selfReward && selfDamage >= harm);
  }

  /** Something in the guild waits for the player. */
  static get isWaiting() {
    if (!DataGang.gang) return false;
    const { gangHasReqPeople, gangHasHelp, gangShopHasFree, gangSecretCanCtrl } = DataGang;
    return gangHasReqPeople || gangHasHelp || gangShopHasFree || gangSecretCanCtrl || DatasTask.gangHasCanGetedTask;
  }
}
