/** Events that are built of tasks, packs and a way up with gifts. */
import type { KungFuChanceDTO } from '../../src/proto/server';
import type { EventName } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  push,
  rewardsOf,
  type World,
} from '../game';
import { leftBehind, sendOn } from './mail';
import { beginTasks, leftOf } from './tasks';

/**
 * The keys are the event names that sendLeft gets, so one name finds the group here, the number in
 * activities and the entry in ways. Keep the three in step.
 */
const groups = { openServer: 5, fortune: 7, linMo: 11, cricketVirtues: 13 };
const activities = { openServer: 30020, fortune: 30030, linMo: 30150, cricketVirtues: 30270 };
/**
 * An item number, which gained compares with what the player received; such items add to
 * openServerScoreSum, the count behind the openServer way.
 */
const festivalPoints = 4010100;
const day = 86400;

/** Ways up with a gift at each step: what counts, and the last gift that was taken. */
const ways = {
  linMo: {
    count: 'linMoCount',
    taken: 'linMoAwardMaxId',
    steps: () => Config.Data.ActLinMoAward.map(({ id, count, awards }) => ({ id, need: count, gifts: awards })),
  },
  cricketVirtues: {
    count: 'cuZhiDrawCount',
    taken: 'cuZhiAwardMaxId',
    steps: () => Config.Data.CricketVirtues.map(({ id, count, awards }) => ({ id, need: count, gifts: awards })),
  },
  openServer: {
    count: 'openServerScoreSum',
    taken: 'lastOpenServerAward',
    steps: () => Config.Data.OpenServerScoreAward.map(({ id, score, award }) => ({ id, need: score, gifts: award })),
  },
} as const;

/** All gifts that are reached, once. */
function climb({ numberRecord }: Player, way: keyof typeof ways): Items {
  // The way only names its two counters, so the same steps serve each of them; both are read from
  // and written to numberRecord by that name.
  const { count, taken, steps } = ways[way];
  // A step opens when it lies above the last one taken and its need is met. Say steps 1, 2 and 3
  // need 50, 100 and 200: with a count of 150 and step 1 taken, only step 2 opens.
  const open = steps().filter(({ id, need }) => id > numberRecord[taken] && need <= numberRecord[count]);
  // Refusing here leaves the taken mark untouched, and the line below can count on at least one
  // open step.
  if (!open.length) fail('ErrRewardDrawn');
  // The last open row becomes the mark, so the table has to be in rising order of id; otherwise a
  // gift could be handed out twice.
  numberRecord[taken] = open.at(-1)!.id;
  return open.flatMap(({ gifts }) => gifts as Items);
}

function climbNow(player: Player, way: keyof typeof ways) {
  const rewards = rewardsOf(player, climb(player, way));
  // climb has moved the mark by now, so lastId is the step just reached and not the one before.
  return { lastId: player.numberRecord[ways[way].taken], rewards };
}

/** The same on both banks of luck; the second one is for who has the pass of this week. */
function climbLuck({ numberRecord, timeRecord }: Player): Items {
  const reached = Config.Data.FuYuanReward.filter(({ score }) => score <= numberRecord.fuYuanScore);
  // The pass belongs to this week when its payment is no older than the start of the week, so
  // moving fuYuanStartTime ends it without any flag to clear.
  const hasPass = number(timeRecord.lastFuYuanPayTime) >= number(timeRecord.fuYuanStartTime);
  const free = reached.filter(({ id }) => id > numberRecord.lastFuYuanAwardId);
  // Each bank has its own mark, so a pass bought late still opens the earlier steps. With steps 1
  // to 5 reached, 3 taken on the free bank and 0 on the other, free gives 4 and 5, paid gives 1 to
  // 5.
  const paid = hasPass ? reached.filter(({ id }) => id > numberRecord.lastFuYuanSupAwardId) : [];
  if (!free.length && !paid.length) fail('ErrRewardDrawn');
  // Both lists are drawn from reached, so the check above has also ruled out that it is empty.
  const last = reached.at(-1)!.id;
  // Without the pass the second mark stays where it is, or its gifts would be lost to somebody who
  // pays later in the week.
  Object.assign(numberRecord, { lastFuYuanAwardId: last, ...(hasPass && { lastFuYuanSupAwardId: last }) });
  return [...free.flatMap(({ baseAwards }) => baseAwards), ...paid.flatMap(({ superAwards }) => superAwards)] as Items;
}

/**
 * Sends the whole record, not the change, so one call after several changes is enough.
 */
const counted = (player: Player) => push(player, { notifyNumberRecord: { numberRecord: player.numberRecord } });

export function start(player: Player) {
  // Marks the current week as begun, so that newDay leaves the luck counters alone until
  // world.monday changes.
  player.timeRecord.fuYuanStartTime = long(player.world.monday);
  for (const group of Object.values(groups)) beginTasks(player, group);
  // Who has plenty has heard of his chances, and nothing comes before him when he arrives.
  if (!player.isRich) return;
  // In this table unlock is a level of the player; in kungfuChance it is the product that pays for
  // a page.
  for (const { id, unlock } of Config.Data.kungfuChanceType)
    if (unlock <= player.role.base.level) openChance(player, id);
}

export function beginLinMo(player: Player) {
  beginTasks(player, groups.linMo);
  // Count and mark go back together. With an old mark left standing, the steps up to it would stay
  // closed in the new run.
  Object.assign(player.numberRecord, { linMoCount: 0, linMoAwardMaxId: 0 });
  counted(player);
}

/** Between two runs they still count. */
export function beginVirtues(player: Player) {
  // What is left has to go out first: beginTasks and the reset below replace the very tasks and
  // counters that it is reckoned from.
  sendLeft(player, 'cricketVirtues');
  beginTasks(player, groups.cricketVirtues);
  Object.assign(player.numberRecord, { cuZhiDrawCount: 0, cuZhiAwardMaxId: 0 });
  counted(player);
}

export function over(player: Player, event: EventName) {
  // The check also narrows the name to the keys of ways; for other events nothing is sent.
  if (event === 'linMo' || event === 'openServer' || event === 'cricketVirtues') sendLeft(player, event);
}

function sendLeft(player: Player, event: keyof typeof ways) {
  // Points of tasks come first: they count for the way up.
  const tasks = () => leftOf(player, groups[event], activities[event]);
  // Both come as functions, so climb reads the count when it is called and not when this line is
  // reached.
  sendOn(player, leftBehind, tasks, () => climb(player, event));
  // climb moves the mark without telling the client, so the record is sent afterwards.
  counted(player);
}

/** Good deeds are asked for each day; every Monday luck begins anew, what was paid for stays counted. */
export function newDay(player: Player) {
  const { numberRecord, timeRecord, world } = player;
  const { monday } = world;
  // Yesterday's tasks are reckoned before beginTasks sets up new ones, and before the week is
  // closed below, so that points among their gifts can still count for the old week.
  sendOn(player, leftBehind, () => leftOf(player, groups.fortune, activities.fortune));
  beginTasks(player, groups.fortune);
  // Beyond this line things happen once a week: the stored start equals monday from the first call
  // of the week on.
  if (number(timeRecord.fuYuanStartTime) === monday) return;
  // This must run before fuYuanStartTime moves, since climbLuck compares the payment with it. With
  // a start of 1000, a payment at 1500 and a new Monday at 2000, the pass would be lost if the
  // start were changed first.
  sendOn(player, leftBehind, () => climbLuck(player));
  timeRecord.fuYuanStartTime = long(monday);
  // fuYuanPayCount and lastFuYuanPayAwardId are left out on purpose of the reset: the ladder of
  // purchases runs on across weeks.
  Object.assign(numberRecord, { fuYuanScore: 0, lastFuYuanAwardId: 0, lastFuYuanSupAwardId: 0 });
  push(player, { notifyTimeRecord: { timeRecord } });
  counted(player);
}

/** Points are counters, too. */
export function gained(player: Player, item: number, more: number) {
  const { numberRecord } = player;
  // Items other than the two kinds of points leave at once, without a message to the client.
  if (item === Config.Data.ConstItemId.FuYuanJiFen) numberRecord.fuYuanScore += more;
  else if (item === festivalPoints) numberRecord.openServerScoreSum += more;
  else return;
  counted(player);
}

export function sold(player: Player, product: number) {
  const { FuYuan, FuYuanFeiFanLB, FuYuanJiZhiLB } = Config.Data.ConstPaymentId;
  if ([FuYuan, FuYuanFeiFanLB, FuYuanJiZhiLB].includes(product)) {
    player.numberRecord.fuYuanPayCount++;
    counted(player);
  }
  // A product that opens no page ends here; the purchase counter above has been dealt with
  // independently.
  if (!Config.Data.kungfuChance.some(({ unlock }) => unlock === product)) return;
  const info = player.allinfo.kungFuChanceInfo ?? {};
  // The spread keeps the list of chances beside the new payId. A product listed twice does no
  // harm, because payId is only searched with includes.
  player.allinfo.kungFuChanceInfo = { ...info, payId: [...(info.payId ?? []), product] };
  push(player, { kungFuChanceNotify: { kungFuChangeInfo: player.allinfo.kungFuChanceInfo } });
}

/**
 * Creates info and list on first use and returns the stored array itself, so a push into it or a
 * change to one of its chances lasts.
 */
const chancesOf = (player: Player) => {
  player.allinfo.kungFuChanceInfo ??= {};
  player.allinfo.kungFuChanceInfo.kungFuChanceList ??= [];
  return player.allinfo.kungFuChanceInfo.kungFuChanceList;
};

function openChance(player: Player, kungfuType: number) {
  // An id of 0 means that no page is taken yet. The path stays open for 2 * 86400 = 172800
  // seconds.
  const chance = { kungfuType, id: 0, expireTime: long(player.world.now() + 2 * day) };
  chancesOf(player).push(chance);
  return chance;
}

/** The next page that is free or paid for, and with `all` those behind it, too. */
function claimChance(player: Player, chance: KungFuChanceDTO, all = false): Items {
  // The info exists here because callers take the chance out of its list.
  const { payId = [] } = player.allinfo.kungFuChanceInfo!;
  const left = Config.Data.kungfuChance.filter(({ id, type }) => type === chance.kungfuType && id > (chance.id ?? 0));
  // The first page that has a price and is not paid for bars itself and all behind it. If page 2
  // is unpaid, pages 1, 2 and 3 give barred = 1, and only page 1 is open, even with all.
  const barred = left.findIndex(({ unlock }) => unlock && !payId.includes(unlock));
  // findIndex gives -1 when nothing is barred; passed straight to slice, that would cut off the
  // last page, hence the choice of the full length.
  const open = left.slice(0, barred < 0 ? left.length : barred).slice(0, all ? left.length : 1);
  if (!open.length) fail('ErrKungFuChanceNotEnough');
  chance.id = open.at(-1)!.id;
  return open.flatMap(({ reward }) => reward as Items);
}

/**
 * The second of expiry itself already counts as past.
 */
const isPast = (chance: KungFuChanceDTO, world: World) => number(chance.expireTime) <= world.now();

/** Refuses a page of a path that is not open, or for which one before it has to be bought first. */
export function checkChance(player: Player, product: number) {
  const page = Config.Data.kungfuChance.find(({ unlock }) => unlock === product);
  // Products that belong to no page are none of this check's business and pass.
  if (!page) return;
  const chance = chancesOf(player).find(({ kungfuType }) => kungfuType === page.type);
  if (!chance || isPast(chance, player.world)) fail('ErrSundryUnOpen');
  const { payId = [] } = player.allinfo.kungFuChanceInfo!;
  const before = Config.Data.kungfuChance.filter(({ id, type }) => type === page.type && id < page.id);
  // Earlier pages need to be paid for, not claimed, and free ones are no hindrance.
  if (before.some(({ unlock }) => unlock && !payId.includes(unlock))) fail('ErrKungFuChanceNotEnough');
}

/** What a chance still holds when its time is over comes by letter, also what is paid for only then. */
export function live(world: World) {
  // Chances stay in the list after their time. claimChance moves the id on, so a page is not
  // handed out again, while one that is paid for late opens on a later round.
  for (const player of world.players.values())
    for (const chance of player.allinfo.kungFuChanceInfo?.kungFuChanceList ?? [])
      if (isPast(chance, world)) sendOn(player, leftBehind, () => claimChance(player, chance, true));
}

export const handlers = {
  getLinMoAward: (player) => climbNow(player, 'linMo'),
  cricketVirtuesReward: (player) => climbNow(player, 'cricketVirtues'),
  openServerScoreAward: (player) => climbNow(player, 'openServer'),

  getFuYuanAward(player) {
    const rewards = rewardsOf(player, climbLuck(player));
    const { lastFuYuanAwardId: lastId, lastFuYuanSupAwardId: lastSuperId } = player.numberRecord;
    return { lastId, lastSuperId, rewards };
  },

  /** Behind the last gift the ladder begins anew, with the purchases that it did not take. */
  getFuYuanPaymentAward(player) {
    const { numberRecord } = player;
    const steps = Config.Data.FuYuanBuyCountReward;
    // Once the last id is taken no higher one is found, and the ladder starts again at its first
    // step.
    const next = steps.find(({ id }) => id > numberRecord.lastFuYuanPayAwardId) ?? steps[0];
    if (numberRecord.fuYuanPayCount < next.score) fail('ErrParam');
    numberRecord.lastFuYuanPayAwardId = next.id;
    // Only the last step uses up purchases. If it asks for 10 and 12 were made, 2 remain for the
    // next round; the steps before it merely compare.
    if (next === steps.at(-1)) numberRecord.fuYuanPayCount -= next.score;
    counted(player);
    return { lastId: next.id, rewards: rewardsOf(player, next.baseAwards) };
  },

  kungFuChanceTrigger(player, { kungFuType }) {
    const { id, unlock } = Config.Data.kungfuChanceType.find((row) => row.id === kungFuType) ?? fail('ErrParam');
    const known = chancesOf(player).find(({ kungfuType }) => kungfuType === id);
    if (player.role.base.level < unlock) fail('ErrParam');
    // Asking again returns the chance that is known, with its old expiry, so a path cannot be
    // prolonged by triggering it twice.
    return { kungFuChanceList: known ?? openChance(player, id) };
  },

  kungFuChanceAward(player, { kungFuType }) {
    const chance = chancesOf(player).find(({ kungfuType }) => kungfuType === kungFuType) ?? fail('ErrParam');
    if (isPast(chance, player.world)) fail('ErrSundryUnOpen');
    const items = claimChance(player, chance);
    return { kungFuChanceList: chance, rewards: rewardsOf(player, items) };
  },
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmCounters: {
    page: '活动',
    rows: () => [
      {
        name: '积分',
        tips: '临摹、寻虫、福缘、庆典都算到了这个数',
        param: '150',
        choices: [
          ['一百五', '150'],
          ['归零', '0'],
        ],
      },
    ],
    run({ numberRecord }, value) {
      const count = numberIn(value);
      const scores = { linMoCount: count, cuZhiDrawCount: count, fuYuanScore: count, openServerScoreSum: count };
      const taken = { linMoAwardMaxId: 0, cuZhiAwardMaxId: 0, lastFuYuanAwardId: 0, lastFuYuanSupAwardId: 0 };
      // A count above 0 keeps the marks, so gifts already taken stay taken; 0 clears them as well,
      // and each way starts from its first step.
      Object.assign(numberRecord, scores, count ? {} : { ...taken, lastOpenServerAward: 0, lastFuYuanPayAwardId: 0 });
    },
  },
  GmChances: {
    page: '活动',
    rows: () => [{ name: '武学机缘', tips: '各处机缘从头再来', choices: [['重来', '']] }],
    run({ allinfo }) {
      // This forgets the paid products along with the chances; chancesOf builds an empty list when
      // it is next needed.
      allinfo.kungFuChanceInfo = undefined;
    },
  },
};
