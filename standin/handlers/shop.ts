/** What ingots and money buy. */
import type { ShopItemsRow } from '../../src/config/generated/tables';
import type { BuyProductRecord } from '../../src/proto/server';
import { type EventName, events } from '../events';
import { fairOf, mustBeOnSale, mustServe } from '../fairs';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  push,
  rewardsOf,
  spend,
  store,
} from '../game';
import { paidInTrial } from './caveTrial';
import { checkChance } from './events';
import { countTurn } from './luminaries';
import { sendOn, write } from './mail';
import { hasLifeCard, hasMonthCard, readOn } from './tracks';

type Product = NonNullable<ReturnType<typeof Config.getpayment>>;

/**
 * The product row and the chosen awards are fixed when the order is made. `paidAt` stays unset
 * until the timer in `requestPayment` fires, and `paidOf` goes by that to tell paid orders from
 * open ones.
 */
interface Order {
  id: string;
  product: Product;
  /** What he had chosen for it: what he chooses meanwhile is for the next one. */
  select?: readonly { key?: number }[];
  /** In seconds since 1970. */
  paidAt?: number;
}

/**
 * In seconds, like `world.now()` and `monthCardTime`: 30 * 86400 = 2592000.
 */
const month = 30 * 86400;
/**
 * Product ids. Each purchase of either one adds a month in `handOver`.
 */
const monthCards = [10290, 10300];
/**
 * A value of `product.type`, not a number of purchases.
 */
const firstRecharge = 3;
/** The shelf of the luminaries' pavilion. */
const treasures = 28;
/** Shelves whose limits hold for a week: of the Hero Ring, and of events, each of which comes once a week. */
const weekly = [2, treasures, 30];
/** At the opening festival everything can be had once. */
const festival = 9;

/** Ordered and not delivered yet. */
const orders = store((): Order[] => []);
/** Ms that the store takes for a payment; 0: the player gives it up there. */
const patience = store<{ ms: number }>(() => ({ ms: 500 }));
/** Goes on from the time: to a client that has seen a server restart, a number known from before is one told twice. */
let lastOrder = Date.now();

/** In which the player buys now. */
const week = store(({ world }: Player) => ({ monday: world.monday }));
/** What was bought of products that are limited for an event. Clients do not hear of it. */
const inEvents = store((): BuyProductRecord[] => []);

/** Where purchases of a product are counted. */
function countsOf(player: Player, { limit, reset }: Product): BuyProductRecord[] {
  // The live list is returned, not a copy, so `handOver` can push into it. `newDay` puts new
  // arrays in place of `DayReset` and `WeekReset`, so nobody should hold on to the result for
  // later.
  const { AllBuy, DayReset, WeekReset } = player.paymentInfo;
  // A product without a limit is counted in `AllBuy` whatever its `reset` is, and so is a limited
  // one whose `reset` is not 1, 7 or 8. With limit 2 and reset 7 the count is kept in `WeekReset`
  // and starts again on a new week.
  return (limit && { 1: DayReset, 7: WeekReset, 8: inEvents(player) }[reset]) || AllBuy;
}

/**
 * A product that has no record yet counts as bought 0 times.
 */
const boughtOf = (player: Player, product: Product) =>
  countsOf(player, product).find(({ ProductId }) => ProductId === product.id)?.BuyCount ?? 0;

/** What can be bought once more, open orders counted. */
function onSale(player: Player, id = 0) {
  // Both ways to pay, `requestPayment` and `payToken`, come through here first, so a new condition
  // of sale belongs in this function. An id that is left out becomes 0 and is looked up like any
  // other.
  const product = Config.getpayment(id) ?? fail('ErrParam');
  mustServe(player, fairOf('packs', product.type, id));
  // `BuyCount` rises only on delivery, so orders on their way must be added. With limit 1, nothing
  // bought and one order open, 0 + 1 >= 1 refuses the second; without this, two quick requests
  // would both pass.
  const ordered = orders(player).filter((order) => order.product.id === id).length;
  if (product.limit && boughtOf(player, product) + ordered >= product.limit) fail('ErrBuyCountLack');
  const { select = [] } = choiceFor(player, id) ?? {};
  // `diyAwards` holds a pool and a number of places, and all places must be filled before buying:
  // with 3 places and 2 choices, 2 < 3 refuses.
  if (product.diyAwards.length && select.length < (product.diyAwards as number[])[1]) fail('ErrParam');
  checkChance(player, id);
  return product;
}

const choiceFor = ({ paymentInfo }: Player, id: number) =>
  paymentInfo.OptionalSelect.find(({ ProductId }) => ProductId === id);

/**
 * The filter makes a new array, so `deliver` can take orders out of the stored list while it walks
 * through this one.
 */
const paidOf = (player: Player) => orders(player).filter(({ paidAt }) => paidAt);

/** Hands over what has been paid. */
function deliver(player: Player) {
  for (const order of paidOf(player)) {
    // From here on the purchase is counted by `handOver` instead. If the order stayed in the list,
    // `onSale` would count it twice, and the next `deliver` would hand it over again.
    orders(player).splice(orders(player).indexOf(order), 1);
    // Raised before `handOver`, which reads `AllCost` and `ChargeDay` for the totals it sends to
    // the client.
    player.paymentInfo.AllCost += order.product.cost_cn;
    // Goes from 0 to 1 with the first payment and is left alone by later ones.
    player.paymentInfo.ChargeDay ||= 1;
    handOver(player, order.product, order);
  }
}
/**
 * An order whose payment came while the player was not in the game has stayed in the list; this
 * hands it over.
 */
export const enter = deliver;

/** It waits until the player is there to see it, but counts for the day and the event in which he has paid. */
export function meet(player: Player) {
  const { world } = player;
  const paid = paidOf(player);
  if (!paid.length) return;
  // One payment from before today began, or one event with `isTold` unset, is enough. Then
  // everything paid is delivered, including what was paid today. Otherwise the orders go on
  // waiting for `enter`.
  const isEnding =
    paid.some(({ paidAt }) => paidAt! < world.today) || Object.values(events(world)).some((event) => !event.isTold);
  if (!isEnding) return;
  const names = paid.map(({ product }) => `「${product.showName}」`).join('、');
  write(player, 0, { type: 'MT_GM', subject: '货已送到', context: `你不在时，买下的${names}已经送到。` });
  deliver(player);
}

/**
 * With an `order` the product was paid with money, without one with vouchers. That decides whose
 * choice of awards is used, which time is noted, what price `sold` hears of, and `isJiaoZi` in the
 * message.
 */
function handOver(player: Player, product: Product, order?: Order) {
  const { paymentInfo, numberRecord, timeRecord, TriggerInfo, world } = player;
  const { id } = product;
  const counts = countsOf(player, product);
  const known = counts.find(({ ProductId }) => ProductId === id);
  if (known) known.BuyCount!++;
  else counts.push({ ProductId: id, BuyCount: 1 });

  const vouchers = Config.getpayToken(id);
  // The outer array is copied because more goods are pushed to it below; otherwise the awards in
  // the shared table would grow with each purchase. Where a voucher row exists, its awards take
  // the place of the product's own.
  const goods = vouchers ? [vouchers.awards as number[]] : [...(product.awards as number[][])];
  // The current choice is used only if there is no order at all. An order made without a choice
  // does not fall back to what has been chosen since.
  for (const { key } of (order ?? choiceFor(player, id))?.select ?? [])
    goods.push(Config.getDiyAwardsPool(key!)!.award as number[]);
  if (vouchers) {
    numberRecord.payTokenIds ??= [];
    // The extra awards come with the first purchase of each such product only; `payTokenIds`
    // remembers which ids have had them.
    if (!numberRecord.payTokenIds.includes(id)) {
      numberRecord.payTokenIds.push(id);
      goods.push(vouchers.firstAdditionalAwards as number[]);
      push(player, { notifyNumberRecord: { numberRecord } });
    }
  }
  if (monthCards.includes(id)) {
    // Counts on from the end of the running card, or from now if it has run out. With 10 days left
    // the new end is 40 days away; with a card that ended last week it is 30.
    timeRecord.monthCardTime = long(Math.max(number(timeRecord.monthCardTime), world.now()) + month);
    push(player, { notifyTimeRecord: { timeRecord } });
  }
  // An order may be delivered long after it was paid, so its own time is taken; vouchers are paid
  // at this moment.
  if (id === Config.Data.ConstPaymentId.FuYuan) timeRecord.lastFuYuanPayTime = long(order?.paidAt ?? world.now());
  // Takes the time of delivery, not of payment.
  if (product.type === firstRecharge) numberRecord.firstPayTimes.push({ key: id, val: world.now() });
  if (id === Config.Data.ConstPaymentId.NeiGongMiJi) readOn(player);
  const offer = Config.Data.TriggerActivity.find(({ paymentId }) => paymentId === id);
  // A product that belongs to no offer, or to one that was not triggered for this player, changes
  // nothing here.
  const shown = TriggerInfo.trigger.find(({ sort }) => sort === offer?.sort);
  if (shown) shown.payIdList = [...(shown.payIdList ?? []), id];

  // Vouchers count as a sale of 0, since no money came in for them.
  player.world.sold(player, id, order ? product.cost_cn : 0);
  const rewards = rewardsOf(player, goods);
  const { AllCost: chargeCost, ChargeDay: chargeDay } = paymentInfo;
  const totals = { chargeCost, chargeDay, moLiChargeCost: paidInTrial(player) };
  push(player, { notifyPayment: { productId: id, rewards, ...totals, orderId: order?.id, isJiaoZi: !order } });
}

/**
 * An error number that goes to `fail` as it is, where other refusals give a name.
 */
const guildTooLow = 540;

/** Conditions of goods, by their kind; others always hold. */
const isReached: Record<number, ((player: Player, value: number) => boolean) | undefined> = {
  1: ({ role }, level) => role.base.level >= level,
  2: ({ role }, realm) => role.base.realmId >= realm,
  // The value says which card is needed: 1 for the month card, anything else for the life card.
  6: (player, card) => (card === 1 ? hasMonthCard(player) : hasLifeCard(player)),
  7: ({ allinfo }, points) => (allinfo.cricketGamblingPlayerInfo?.winPoint ?? 0) >= points,
  8: ({ allinfo }, level) => (allinfo.gangdata.gang?.level ?? 0) >= level,
};

/** Refuses what is not for this player yet: one condition is enough where `unlockOpera` is 1. */
function checkLock(player: Player, { unlockRule, unlockOpera }: ShopItemsRow) {
  // A kind that the table above does not know counts as fulfilled.
  const missing = unlockRule.filter(([kind, value]) => !(isReached[kind]?.(player, value) ?? true));
  // With two rules and `unlockOpera` 1, one missing passes (1 < 2) and two missing do not (2 < 2
  // is false). With any other `unlockOpera` a single missing rule refuses.
  if (!missing.length || (unlockOpera === 1 && missing.length < unlockRule.length)) return;
  fail(missing.some(([kind]) => kind === 8) ? guildTooLow : 'ErrShopLimit');
}

/** So many of a row of `ShopItems` for their price. What is left of it is the same wherever it is bought. */
export const buy = (player: Player, goods: ShopItemsRow, times: number) => give(player, payFor(player, goods, times));

/** The festival is over: the points that are left buy what its stalls still have for him, the dearest first. */
export function over(player: Player, event: EventName) {
  const letter = { type: 'MT_GM', subject: '庆典收摊', context: '余下的庆典积分，都替你换成了摊上的东西。' } as const;
  // `clearStalls` spends points and writes to `ShopInfo`, so it is passed as a function and not
  // called here for its result.
  if (event === 'openServer') sendOn(player, letter, () => clearStalls(player));
}

function clearStalls(player: Player): Items {
  // The filter makes an array of its own, so the sort below leaves the shared table in its order.
  const stalls = Config.Data.ShopItems.filter(({ type }) => type === festival);
  return stalls
    .sort((one, other) => other.price[1] - one.price[1])
    .flatMap((goods) => {
      const bought = player.ShopInfo.find(({ key }) => key === goods.id)?.val ?? 0;
      const [item, price] = goods.price;
      // The smaller of what the limit leaves and what the points pay for. With limit 5, 2 bought,
      // 70 points and price 30, that is min(3, 2) = 2. The points are counted anew for each row,
      // because `payFor` has already spent some on the dearer ones.
      const times = Math.min(goods.limitNum - bought, Math.floor(count(player, item) / price));
      return times > 0 ? payFor(player, goods, times) : [];
    });
}

/**
 * Takes the price, records the purchase and returns the goods without giving them: `buy` gives
 * them at once, `clearStalls` puts them in a letter. The refusals for limit and lock come before
 * anything is spent or recorded.
 */
function payFor(player: Player, goods: ShopItemsRow, times: number): Items {
  const log = player.ShopInfo.find(({ key }) => key === goods.id);
  const bought = (log?.val ?? 0) + times;
  // A `limitNum` of 0 means no limit. The whole amount must fit: with limit 5 and 4 bought, asking
  // for 2 is refused and not cut down to 1.
  if (goods.limitNum && bought > goods.limitNum) fail('ErrShopLimit');
  checkLock(player, goods);
  const [item, price] = goods.price;
  if (price > 0) spend(player, [[item, price * times]]);
  if (goods.type === treasures) countTurn(player, 1, price * times);
  if (log) log.val = bought;
  else player.ShopInfo.push({ key: goods.id, val: bought });
  return (goods.items as Items).map(([id, number]) => [id, number * times]);
}

export const handlers = {
  shopInfo: ({ ShopInfo }) => ({ logs: ShopInfo }),

  shopBuy(player, { tplId = 0, count: times = 0 }) {
    const goods = Config.getShopItems(tplId) ?? fail('ErrParam');
    // Written as a negation so that NaN is refused too, since it fails both comparisons.
    if (!(times > 0 && times < 1000)) fail('ErrParam');
    mustBeOnSale(player, fairOf('goods', goods.type, goods.items[0][0]));
    buy(player, goods, times);
    return { logs: player.ShopInfo, tplId, count: times };
  },

  requestPayment(player, { productId }) {
    const product = onSale(player, productId);
    // Holds the array of choices as it is now. `optionalSelect` later puts a new array in its
    // place and does not alter this one, so the order keeps what was chosen for it.
    const order: Order = { id: `${player.id}-${++lastOrder}`, product, select: choiceFor(player, product.id)?.select };
    const { ms } = patience(player);
    // With 0 the client still gets an order id, but nothing is stored: the order takes up none of
    // the limit and is never delivered.
    if (ms) {
      orders(player).push(order);
      setTimeout(() => {
        // Set whether or not the player is there. If he is away, the order waits, marked as paid,
        // for `enter` or `meet`. The timer is unreferenced, so it does not keep the process
        // running.
        order.paidAt = player.world.now();
        if (player.isInGame) deliver(player);
      }, ms).unref();
    }
    return { productId, gameOrderId: order.id };
  },

  payToken(player, { payId }) {
    const product = onSale(player, payId);
    // Products that have a voucher row cannot be paid for with vouchers.
    if (Config.getpayToken(product.id)) fail('ErrParam');
    // One voucher for each unit of `cost_cn`, taken before anything is handed over. `AllCost` does
    // not change, as only `deliver` raises it.
    spend(player, [[Config.Data.ConstItemId.daiBi, product.cost_cn]]);
    handOver(player, product);
    return {};
  },

  optionalSelect(player, { productId = 0, selectId = [] }) {
    const [pool, places] = (Config.getpayment(productId)?.diyAwards ?? []) as number[];
    const isOffered = (id: number) => Config.getDiyAwardsPool(id)?.typeId === pool;
    // An unknown product, or one without a choice, has no `places` and is refused here. Fewer
    // choices than places are accepted; `onSale` asks for the full number when it comes to buying.
    if (!places || selectId.length > places || !selectId.every(isOffered)) fail('ErrParam');
    const select = selectId.map((key) => ({ key, val: 1 }));
    const known = choiceFor(player, productId);
    if (known) known.select = select;
    else player.paymentInfo.OptionalSelect.push({ ProductId: productId, select });
    return { productId, selectId };
  },

  triggerPaymentEvent(player, { sortId }) {
    const row = Config.Data.TriggerActivity.find(({ sort }) => sort === sortId) ?? fail('ErrParam');
    const { TriggerInfo, world } = player;
    const known = TriggerInfo.trigger.find(({ sort }) => sort === sortId);
    // The stored count is good only for the day of `lastTime`; if that lies before today, counting
    // starts at 0 without any reset in `newDay`.
    const today = known && number(known.lastTime) >= world.today ? (known.count ?? 0) : 0;
    // The client does not count: an offer that came often enough today stays over.
    if (today >= row.maxTriggerNum) return { sortId, triggerTime: known?.lastTime, count: today };
    const record = { sort: sortId, lastTime: long(world.now()), count: today + 1 };
    // The new record goes first and replaces the old one, so this leaves no second record for the
    // same `sort`. It starts without `payIdList`.
    TriggerInfo.trigger = [record, ...TriggerInfo.trigger.filter((each) => each !== known)];
    return { sortId, triggerTime: record.lastTime, count: record.count };
  },
} satisfies Handlers;

export function start(player: Player) {
  // Called only so that the current Monday is stored. If that first happened in `newDay`, the new
  // Monday would be compared with itself and the change of week missed.
  week(player);
}

export function newDay(player: Player) {
  const { ShopInfo, paymentInfo, world } = player;
  const { monday } = world;
  const isNewWeek = week(player).monday !== monday;
  // On an ordinary day the weekly shelves keep their counts too; on a new week only the festival's
  // are kept.
  const lasting = isNewWeek ? [festival] : [festival, ...weekly];
  // An entry whose goods are no longer in the table gets type 0, is in neither list and is
  // dropped.
  const kept = ShopInfo.filter(({ key }) => lasting.includes(Config.getShopItems(key!)?.type ?? 0));
  // Emptied and filled in place, so that the player's array stays the same object.
  ShopInfo.splice(0, Number.POSITIVE_INFINITY, ...kept);
  paymentInfo.DayReset = [];
  if (!isNewWeek) return;
  week(player).monday = monday;
  paymentInfo.WeekReset = [];
  inEvents(player).length = 0;
}

export const commands: Record<string, Command> = {
  GmStore: {
    page: '商铺',
    rows: (player) => [
      {
        name: '付款',
        tips: '下单以后，多少毫秒到账；0 为不付了',
        param: `${patience(player).ms}`,
        choices: [
          ['即刻', '500'],
          ['五秒', '5000'],
          ['一分钟', '60000'],
          ['放弃', '0'],
        ],
        now: `${patience(player).ms}`,
      },
    ],
    run: (player, ms) => {
      // Holds for orders made from now on; a timer that is already running keeps its delay.
      patience(player).ms = numberIn(ms);
    },
  },
  GmVouchers: {
    page: '商铺',
    rows: (player) => [
      {
        name: '交子',
        tips: '手头有多少；够付价钱时，便用它付账',
        param: `${count(player, Config.Data.ConstItemId.daiBi)}`,
        choices: [['用完', '0']],
      },
    ],
    run(player, wanted) {
      const { daiBi } = Config.Data.ConstItemId;
      // Gives the difference, which can be negative: with 100 in hand and 30 wanted it gives -70.
      give(player, [[daiBi, numberIn(wanted) - count(player, daiBi)]]);
    },
  },
  GmUnsold: {
    page: '商铺',
    rows: () => [{ name: '货架', tips: '就当什么都没买过', choices: [['重新上货', '']] }],
    run(player) {
      const { paymentInfo, numberRecord, timeRecord, BankRecord, TriggerInfo, ShopInfo, allinfo } = player;
      Object.assign(paymentInfo, {
        AllCost: 0,
        ChargeDay: 0,
        AllBuy: [],
        DayReset: [],
        WeekReset: [],
        OptionalSelect: [],
      });
      Object.assign(numberRecord, { firstPayRecIds: [], firstPayTimes: [], payTokenIds: [], lastAccPayAwardId: 0 });
      Object.assign(timeRecord, {
        monthCardTime: undefined,
        lastMonthCardTime: undefined,
        lastPermanentCardTime: undefined,
      });
      numberRecord.jubaoAwardMask = 0;
      // Kept apart from `paymentInfo`, so the assignment above does not reach it. Open orders are
      // not touched and will still be delivered.
      inEvents(player).length = 0;
      BankRecord.GetAwardInfo = [];
      TriggerInfo.trigger = [];
      ShopInfo.length = 0;
      allinfo.secretScriptureInfo = undefined;
    },
  },
};
