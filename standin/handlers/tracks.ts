/** What a purchase goes on giving: cards, funds, the first recharge, the bowl, the scripture. */
import type { EventName } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  long,
  number,
  numberIn,
  type Player,
  push,
  rewardsOf,
} from '../game';
import { sendOn } from './mail';

const day = 86400;
const lifeCard = 10310;

/**
 * An entry whose BuyCount is 0 does not count as a purchase.
 */
const hasBought = ({ paymentInfo }: Player, id: number) =>
  paymentInfo.AllBuy.some(({ ProductId, BuyCount }) => ProductId === id && BuyCount);
export const hasLifeCard = (player: Player) => hasBought(player, lifeCard);
export const hasMonthCard = ({ timeRecord, world }: Player) => number(timeRecord.monthCardTime) > world.now();

/** How far the player is on the track of a fund, and where its step stands there. */
function placeOn({ role, allinfo }: Player, valueType: number, step: number): [now: number, step: number] {
  // Ids are compared by their place in the table, counted from 1, and not by their value. An id
  // that the table lacks becomes 0, before the first row.
  const level = (id: number) => Config.Data.Level.findIndex((row) => row.id === id) + 1;
  const floor = (id: number) => Config.Data.ZxlLevels.findIndex((row) => row.id === id) + 1;
  if (valueType === 2) return [role.base.level, step];
  if (valueType === 3) return [level(allinfo.stage.stageId), level(step)];
  if (valueType === 4) return [role.forging.level, step];
  if (valueType === 26) return [floor(allinfo.pickStarInfo.maxStageId), floor(step)];
  // Any valueType not named above, except 31, is measured by the number of arts.
  return [valueType === 31 ? allinfo.books.length : allinfo.skill.skills.length, step];
}

// The scripture

/** The player begins to read. */
export function readOn(player: Player) {
  // Replaces whatever was there, so level, count and the day's experience all start from zero.
  player.allinfo.secretScriptureInfo = {
    secretScriptureLevel: 0,
    secretScriptureCount: 0,
    secretScriptureExpNum: 0,
    IsPay: true,
  };
  push(player, { secretScriptureNotify: { secretScriptureInfo: player.allinfo.secretScriptureInfo } });
}

/** An exercise brings insight, and more experience up to what the level gives a day. */
export function study({ allinfo: { secretScriptureInfo: book } }: Player, exp: number) {
  if (!book?.IsPay) return 0;
  // The count rises even when the day's experience is used up, since secretScriptureActivation
  // asks for it.
  book.secretScriptureCount = (book.secretScriptureCount ?? 0) + 1;
  const level = Config.getsecretScripture(book.secretScriptureLevel ?? 0);
  if (!level) return 0;
  const known = book.secretScriptureExpNum ?? 0;
  // The percentage is in ten-thousandths: 1000 exp at 2500 gives 250. If the day allows 1200 and
  // 1100 are taken, only 100 remain. The caller gets this extra part alone.
  const more = Math.min(Math.round((exp * level.additionalPercentage) / 10_000), level.dailyMostObtain - known);
  book.secretScriptureExpNum = known + more;
  return more;
}

/** All steps that his payments have reached, once. */
function claimForPayments({ numberRecord, paymentInfo }: Player): Items {
  const reached = Config.Data.PayLeiji.filter(
    ({ id, cost_cn }) => id > numberRecord.lastAccPayAwardId && paymentInfo.AllCost >= cost_cn,
  );
  if (!reached.length) fail('ErrRewardDrawn');
  // Remembering just the last id supposes that the table rises in both id and cost. With 2 as the
  // last id and AllCost 100, steps 3 at 50 and 4 at 100 are paid, and 4 is kept.
  numberRecord.lastAccPayAwardId = reached.at(-1)!.id;
  return reached.flatMap(({ award }) => award) as Items;
}

export const handlers = {
  monthCardAward(player) {
    const { timeRecord, world } = player;
    if (!hasMonthCard(player)) fail('ErrParam');
    // Any claim since today's midnight blocks another; the card itself only has to run beyond this
    // moment.
    if (number(timeRecord.lastMonthCardTime) >= world.today) fail('ErrRewardDrawn');
    timeRecord.lastMonthCardTime = long(world.now());
    return {
      lastAwardTime: timeRecord.lastMonthCardTime,
      rewards: rewardsOf(player, Config.getTimeCard(1)!.rewards as Items),
    };
  },

  permanentCardAward(player) {
    const { timeRecord, world } = player;
    if (!hasLifeCard(player)) fail('ErrParam');
    // The same daily rule as for the month card, but with its own time, so one claim does not use
    // up the other.
    if (number(timeRecord.lastPermanentCardTime) >= world.today) fail('ErrRewardDrawn');
    timeRecord.lastPermanentCardTime = long(world.now());
    const rewards = rewardsOf(player, Config.getTimeCard(2)!.rewards as Items);
    return { lastAwardTime: timeRecord.lastPermanentCardTime, rewards };
  },

  /** All steps that the player has reached, of both tracks. */
  bankAward(player, { bankId = 0 }) {
    const bank = Config.getBankList(bankId) ?? fail('ErrParam');
    const { GetAwardInfo } = player.BankRecord;
    const known = GetAwardInfo.find((each) => each.bankId === bankId);
    // A fund claimed for the first time gets a fresh entry, which joins the record only once
    // something is due. A refused claim leaves no trace.
    const taken = known ?? { bankId, lastBaseAwardId: 0, lastSuperAwardId: 0 };
    const reached = Config.Data.BankReward.filter((row) => {
      const [now, step] = placeOn(player, row.valueType, row.needValue);
      return row.bankId === bankId && now >= step;
    });
    const isBought = hasBought(player, bank.paymentId);
    const free = reached.filter(({ id }) => id > taken.lastBaseAwardId!);
    // The paid track keeps its own last id. Who has taken free steps 1 to 5 and buys the fund
    // afterwards still gets paid steps 1 to 5.
    const paid = isBought ? reached.filter(({ id }) => id > taken.lastSuperAwardId!) : [];
    if (!free.length && !paid.length) fail('ErrRewardDrawn');
    if (!known) GetAwardInfo.push(taken);
    // If this track brings nothing now, its old id stays; the other track may still have
    // something.
    taken.lastBaseAwardId = free.at(-1)?.id ?? taken.lastBaseAwardId;
    taken.lastSuperAwardId = paid.at(-1)?.id ?? taken.lastSuperAwardId;
    const items = [...free.flatMap(({ baseAward }) => baseAward), ...paid.flatMap(({ superAward }) => superAward)];
    const { lastBaseAwardId: lastId, lastSuperAwardId: lastSuperId } = taken;
    return { bankId, lastId, lastSuperId, rewards: rewardsOf(player, items as Items) };
  },

  receiveFirstPayAward(player, { firstPayId = 0 }) {
    const { numberRecord, world, role } = player;
    const award = Config.getFirstPay(firstPayId) ?? fail('ErrParam');
    const paidAt = numberRecord.firstPayTimes.find(({ key }) => key === award.paymentId)?.val;
    if (!paidAt) fail('ErrParam');
    if (numberRecord.firstPayRecIds.includes(firstPayId)) fail('ErrRewardDrawn');
    // Counts calendar days from local midnight of the payment, which is day 1. Paid at 23:00 and
    // asked at 01:00 the next morning, 25 hours have passed since that midnight: 1 + 1 = day 2.
    const days = Math.floor((world.now() - new Date(paidAt * 1000).setHours(0, 0, 0, 0) / 1000) / day) + 1;
    const holds = ([kind, value]: readonly number[]) => (kind === 1 ? days : role.base.level) >= value;
    // One condition is enough: either the days or the level.
    if (!(award.cond as Items).some(holds)) fail('ErrParam');
    numberRecord.firstPayRecIds.push(firstPayId);
    return { firstPayId, rewards: rewardsOf(player, award.awards as Items) };
  },

  accPaymentAward(player) {
    // Must run before lastId is read below, because claimForPayments moves it.
    const rewards = rewardsOf(player, claimForPayments(player));
    return { lastId: player.numberRecord.lastAccPayAwardId, rewards };
  },

  /** The supplies come one after the other; each also feeds the bowl. */
  energyReward(player) {
    const { numberRecord, world } = player;
    // The number already taken today is the index of the next supply, so none can be skipped.
    // After the last one there is no row and the claim fails.
    const supply = Config.Data.ActDaySupply[numberRecord.dailyApBuyCount];
    if (!supply || world.now() - world.today < supply.daySec) fail('ErrRewardDrawn');
    numberRecord.dailyApBuyCount++;
    // newDay resets the supplies but not this sum, so the bowl fills over many days.
    numberRecord.jubaoAccNum += supply.jubaoAdd;
    const { dailyApBuyCount: lastId, jubaoAccNum: jubaoNum } = numberRecord;
    return { lastId, jubaoNum, rewards: rewardsOf(player, supply.awards as Items) };
  },

  jubaoReward(player, { jubaoId = 0 }) {
    const { numberRecord } = player;
    const bowl = Config.getActJubaopan(jubaoId) ?? fail('ErrParam');
    // Each bowl has its own bit: id 3 has 4, and a mask of 3 becomes 7. Adding works like setting
    // the bit because the next line refuses one already set. The test uses 32 bits, so ids must
    // not go beyond 32.
    const bit = 2 ** (jubaoId - 1);
    if (numberRecord.jubaoAwardMask & bit) fail('ErrRewardDrawn');
    if (numberRecord.jubaoAccNum < bowl.proValue || (bowl.payId && !hasBought(player, bowl.payId))) fail('ErrParam');
    numberRecord.jubaoAwardMask += bit;
    return { idMask: numberRecord.jubaoAwardMask, rewards: rewardsOf(player, bowl.awards as Items) };
  },

  secretScriptureActivation({ allinfo }, { scriptureId = 0 }) {
    const { secretScriptureInfo: book } = allinfo;
    const level = Config.getsecretScripture(scriptureId) ?? fail('ErrParam');
    // need is compared with the whole count, which is not used up. A higher level can be taken
    // directly, without those between.
    if (!book?.IsPay || (book.secretScriptureCount ?? 0) < level.need) fail('ErrParam');
    if (scriptureId <= (book.secretScriptureLevel ?? 0)) fail('ErrRewardDrawn');
    book.secretScriptureLevel = scriptureId;
    return { secretScriptureInfo: book };
  },
} satisfies Handlers;

export function over(player: Player, event: EventName) {
  if (event !== 'payments') return;
  sendOn(player, { type: 'MT_ACC_PAY_OVER' }, () => claimForPayments(player));
  // Sent after sendOn, so that the record can carry the new lastAccPayAwardId.
  push(player, { notifyNumberRecord: { numberRecord: player.numberRecord } });
}

export function newDay({ numberRecord, allinfo }: Player) {
  numberRecord.dailyApBuyCount = 0;
  // Only the day's experience goes back to zero; the level and the count of exercises remain.
  if (allinfo.secretScriptureInfo) allinfo.secretScriptureInfo.secretScriptureExpNum = 0;
}

export const commands: Record<string, Command> = {
  GmBowl: {
    page: '商铺',
    rows: ({ numberRecord }) => [
      {
        name: '聚宝盆',
        tips: '盆里攒了多少',
        param: `${numberRecord.jubaoAccNum}`,
        choices: Config.Data.ActJubaopan.map(({ name, proValue }) => [`${name}已满`, `${proValue}`]),
      },
    ],
    run: ({ numberRecord }, value) => {
      // Sets the sum and leaves jubaoAwardMask alone, so bowls already claimed stay claimed.
      numberRecord.jubaoAccNum = numberIn(value);
    },
  },
  GmScripture: {
    page: '商铺',
    rows: ({ allinfo }) => [
      {
        name: '秘典',
        tips: '心得有多少；先要请回秘典',
        param: `${allinfo.secretScriptureInfo?.secretScriptureCount ?? 0}`,
      },
    ],
    run: ({ allinfo }, value) => {
      // The scripture has to exist already; this changes its count but neither its level nor the
      // day's experience.
      known(allinfo.secretScriptureInfo).secretScriptureCount = numberIn(value);
    },
  },
};
