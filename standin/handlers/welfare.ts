/** Gifts for coming back, for getting on, for looking around, and those of the festivals. */
import type { ActivitySignDTO } from '../../src/proto/server';
import { events, midnight } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  known,
  long,
  number,
  type Player,
  push,
  rewardsOf,
  store,
} from '../game';
import { hasLifeCard, hasMonthCard } from './tracks';

/** What has been taken of mid-autumn: on which day last, and of the last day. */
const moon = store(() => ({ day: 0, isDone: false }));
/** The last day on which a player was there. */
const seen = store(() => ({ day: 0 }));

/** Each day on which he comes counts, in a row or not. */
export function enter(player: Player) {
  const was = seen(player);
  unlockDays(player);
  if (was.day === player.world.today) return;
  was.day = player.world.today;
  player.numberRecord.totalLogin++;
  const { activitySignInfo } = player.allinfo;
  push(player, { notifyNumberRecord: { numberRecord: player.numberRecord }, activitySignNotify: { activitySignInfo } });
}

export const newDay = (player: Player) => {
  player.numberRecord.dailyAdvAwardNum = 0;
  if (player.isInGame) enter(player);
};

/** Days of the new year that have come can be signed for. */
function unlockDays({ allinfo, world }: Player) {
  const known = allinfo.activitySignInfo?.signInfo ?? [];
  const signInfo = Config.Data.Activity2025ChunJie.filter(({ signTime }) => midnight(signTime) <= world.now()).map(
    ({ id }): ActivitySignDTO =>
      known.find(({ activitySignId }) => activitySignId === id) ?? { activitySignId: id, isAward: false },
  );
  allinfo.activitySignInfo = { signInfo };
}

export const handlers = {
  sevenDaySign(player) {
    const { numberRecord } = player;
    const { sevenDayId, totalLogin } = numberRecord;
    const next = Config.Data.SevendaysNoviceSign.find(({ id }) => id > sevenDayId);
    if (!next || totalLogin < next.id) fail('ErrRewardDrawn');
    numberRecord.sevenDayId = next!.id;
    return { signDay: next!.id, rewards: rewardsOf(player, next!.awards) };
  },

  advAward(player) {
    const { numberRecord, timeRecord, world } = player;
    const { num, spanTime, awards } = Config.Data.DailyAdvBenefits[0];
    if (numberRecord.dailyAdvAwardNum >= num) fail('ErrTimesUsedUp');
    // Who has a card listens to nothing, so nobody has to rest.
    const isGuest = hasMonthCard(player) || hasLifeCard(player);
    if (!isGuest && world.now() - number(timeRecord.lastAdvAwardTime) < spanTime) fail('ErrCDErr');
    timeRecord.lastAdvAwardTime = long(world.now());
    return { advNum: ++numberRecord.dailyAdvAwardNum, rewards: rewardsOf(player, awards) };
  },

  /** The client alone knows which doors are open. */
  systemOpenAward(player, { awardId = 0 }) {
    const { awards } = known(Config.Data.JianghuTarget.find(({ id }) => id === awardId));
    const bit = 1 << (awardId - 1);
    if (player.numberRecord.systemOpenAwardMask & bit) fail('ErrRewardDrawn');
    player.numberRecord.systemOpenAwardMask |= bit;
    return { awardMask: player.numberRecord.systemOpenAwardMask, rewards: rewardsOf(player, awards) };
  },

  realmTargetReward(player, { indexId }) {
    const { reamId, reward } = known(Config.Data.RealmTargetReward.find(({ id }) => id === indexId));
    const taken = player.allinfo.realmTargetRewardInfo?.id ?? [];
    if (taken.includes(reamId)) fail('ErrRewardDrawn');
    if (player.role.base.realmId < reamId) fail('ErrParam');
    player.allinfo.realmTargetRewardInfo = { id: [...taken, reamId] };
    return { realmTargetRewardInfo: player.allinfo.realmTargetRewardInfo, rewards: rewardsOf(player, reward) };
  },

  receiveSocialMediaAward(player, { mediaId }) {
    const { id, award, rule } = known(Config.Data.Media.find(({ id }) => id === mediaId));
    const { socialMediaAwardIds: taken } = player.numberRecord;
    const last = taken.find(({ key }) => key === id);
    if (last && (rule[0] !== 1 || last.val! >= player.world.today)) fail('ErrRewardDrawn');
    if (last) last.val = player.world.now();
    else taken.push({ key: id, val: player.world.now() });
    return { mediaId, rewards: rewardsOf(player, award) };
  },

  activitySignReceive(player, { activitySignId }) {
    const { activitySignInfo } = player.allinfo;
    const day = known(activitySignInfo?.signInfo?.find((each) => each.activitySignId === activitySignId));
    if (day.isAward) fail('ErrRewardDrawn');
    day.isAward = true;
    const { award } = known(Config.Data.Activity2025ChunJie.find(({ id }) => id === activitySignId));
    return { activitySignInfo, rewards: rewardsOf(player, award) };
  },

  midAutumnInfo(player) {
    const { day, isDone } = moon(player);
    return { info: { todayAwarded: Number(day === player.world.today), awarded: Number(isDone) } };
  },

  /** 1: the chest of today, 2: the gift of the last day. */
  midAutumnAward(player, { awardType }) {
    const { isOpen, stage } = events(player.world).midAutumn;
    const taken = moon(player);
    if (!isOpen) fail('ErrSundryUnOpen');
    if (awardType === 1 ? taken.day === player.world.today : taken.isDone) fail('ErrRewardDrawn');
    if (awardType === 2 && stage < 2) fail('ErrParam');
    if (awardType === 1) taken.day = player.world.today;
    else taken.isDone = true;
    const picture = Config.Data.ConstItemId.ZhongQiu2024;
    return {
      rewards: rewardsOf(
        player,
        awardType === 1
          ? [
              [4010020, 100],
              [4020030, 20],
            ]
          : [[picture, 1]],
      ),
    };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmWelfare: {
    page: '活动',
    rows: () => [{ name: '福利', tips: '签到、目标、小报、境界赏都算没领过；已来过七天', choices: [['重来', '']] }],
    run(player) {
      const { numberRecord, allinfo } = player;
      Object.assign(numberRecord, { sevenDayId: 0, totalLogin: 7, systemOpenAwardMask: 0, dailyAdvAwardNum: 0 });
      numberRecord.socialMediaAwardIds = [];
      allinfo.realmTargetRewardInfo = undefined;
      allinfo.activitySignInfo = undefined;
      Object.assign(moon(player), { day: 0, isDone: false });
      unlockDays(player);
    },
  },
};
