/** What crickets are searched for in the grass, washed, and sworn to each other. */
import { abilitiesWith, cricketOf, grow, type Rates, ratesOf, rollFeature, rollRates } from '../crickets';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  long,
  numberIn,
  type Player,
  push,
  spend,
} from '../game';
import { countPower } from '../power';
import { addCricket } from './crickets';
import { countTurn } from './luminaries';

const grass = 4020410;
/**
 * The values of drawType that pay tells apart; any other ends in ErrParam.
 */
const [free, withVideo, paid] = [1, 2, 3];
/** The row of the search in the tables of odds and promises. */
const search = 5;
/** The first search of all finds a whole cricket of this rank. */
const welcome = 2;
const chips = 5;
/**
 * Of the two kinds of finds, only whole crickets come in this quality through chance.
 */
const rarest = 5;
/** The turn of the luminaries in which searches count. */
const cricketTurn = 6;
const unknown = 854;

/**
 * The record is made on first use and handed out itself, not as a copy, so callers change it in
 * place.
 */
const drawsOf = ({ allinfo }: Player) => (allinfo.cricketDrawInfo ??= {});

// Searching

/** Grass that is missing costs what the shop takes for it. */
function pay(player: Player, times: number, payment?: number) {
  const info = drawsOf(player);
  const { cricketDrawFreeLimit, cricketDrawAdLimit } = Config.Data.ConstServer;
  const { freeTimes = 0, videoTimes = 0 } = info;
  // A free search or one for a video is always single; six at once can only be paid for.
  if (payment !== paid && times !== 1) fail('ErrParam');
  if (payment === free) {
    if (freeTimes >= cricketDrawFreeLimit[0][1]) fail('ErrTimesUsedUp');
    info.freeTimes = freeTimes + 1;
  } else if (payment === withVideo) {
    if (videoTimes >= cricketDrawAdLimit[0][1]) fail('ErrTimesUsedUp');
    info.videoTimes = videoTimes + 1;
  } else if (payment === paid) {
    // With 4 grass in hand and 6 searches, this takes 4 grass and twice the shop's price in its
    // currency. With 6 or more in hand, the currency part is 0.
    const held = Math.min(count(player, grass), times);
    // The shop must keep an item whose first content is this grass, or every paid search breaks
    // here, even when the player has enough grass.
    const [currency, price] = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === grass)!.price;
    spend(player, [
      [grass, held],
      [currency, price * (times - held)],
    ]);
  } else fail('ErrParam');
}

/** By the odds that the screen shows: chips of four ranks, crickets of the same, then the rarest crickets. */
function chance({ world }: Player) {
  const { showRate } = Config.getCricketBannerGoupName(search)!;
  // What is drawn is the position in showRate, with the number at that position as its weight; the
  // order of that row therefore carries the meaning.
  const found = world.oneOf([...showRate.keys()], (i) => showRate[i]);
  const isWhole = found >= 4;
  // Position 2 is chips of quality 3, and position 6 a whole cricket of quality 3. Position 8
  // needs its own case, because the remainder would turn it into quality 1.
  return { isWhole, quality: found === 8 ? rarest : (found % 4) + 1 };
}

/** One search: chips, a new cricket, or one that the player has, which turns into its chips. */
function find(player: Player) {
  const { world } = player;
  const info = drawsOf(player);
  const { outNum, qualitys } = Config.getCricketBannerGuarantBaodi(search)!;
  // This count runs on from day to day, since newDay leaves it alone; the promise depends on it.
  const times = (info.drawTimes ?? 0) + 1;
  info.drawTimes = times;
  // If outNum is 40 and 39 searches are behind the player, this one is promised. A lucky find in
  // between does not move the promise, because only the count matters.
  const isPromised = times === 1 || times % outNum === 0;
  const { isWhole, quality } = isPromised
    ? { isWhole: true, quality: times === 1 ? welcome : world.oneOf(qualitys) }
    : chance(player);
  const kinds = Config.Data.Cricket.filter((row) => row.quality === quality);
  // Chips also belong to a certain cricket, so a kind is picked first even when no whole cricket
  // was found.
  const { id, starStarUpNeedPropId: chip, composeNeedPropNum } = world.oneOf(kinds);
  if (!isWhole) return { item: give(player, [[chip, chips]])[0] };
  const item = { tplId: id, count: long(1) };
  // Ownership is looked up anew in each search. If the same new cricket turns up twice among six,
  // the first joins the player and the second becomes chips.
  if (!cricketOf(player, id)) return { item, cricket: addCricket(player, id) };
  const [{ tplId: tplId2, count: count2 }] = give(player, [[chip, composeNeedPropNum]]);
  // The reply still shows the cricket that was found; tplId2 and count2 tell what it turned into.
  return { item: { ...item, tplId2, count2 } };
}

// Washing: what comes out is only an offer, until the player takes it

const offers = [
  ['washEnduranceGrowth', 'washEnduranceGrowthRate'],
  ['washMomentumGrowth', 'washMomentumGrowthRate'],
  ['washAtkGrowth', 'washAtkGrowthRate'],
  ['washHornGrowth', 'washHornGrowthRate'],
] as const;

export const handlers = {
  cricketDraw(player, { times = 0, drawType }) {
    if (![1, 6].includes(times)) fail('ErrParam');
    // Payment comes before the first find, so a refused payment leaves the count and the crickets
    // untouched.
    pay(player, times, drawType);
    // The searches run one after another, as each changes the count and the crickets that the next
    // one looks at.
    const found = Array.from({ length: times }, () => find(player));
    player.numberRecord.cuZhiDrawCount += times;
    countTurn(player, cricketTurn, times);
    push(player, { notifyNumberRecord: { numberRecord: player.numberRecord } });
    // Searches that brought only chips have no cricket, and flatMap drops them from cricketInfo.
    return {
      reward: found.map(({ item }) => item),
      cricketInfo: found.flatMap(({ cricket }) => cricket ?? []),
      count: drawsOf(player).drawTimes,
      drawType,
    };
  },

  cricketWashGrowthAttr(player, { cricketId, fixed = [] }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    // Fixed positions count from 1. The set drops repeats, so naming one position twice is priced
    // as one.
    const kept = new Set(fixed);
    // The price is looked up by how many rates are kept; a number without a row is refused before
    // anything is spent.
    const price = Config.Data.ConstServer.cricketXiLianAttr[kept.size] ?? fail('ErrParam');
    spend(player, [price]);
    const old = ratesOf(cricket);
    const { quality } = Config.getCricket(cricket.cricketId!)!;
    // All rates are rolled, then the kept ones are put back: with fixed [2], the second rate stays
    // old[1] and the other three are new.
    const rates = rollRates(quality, () => player.world.random()).map((rate, i) => (kept.has(i + 1) ? old[i] : rate));
    const values = abilitiesWith(cricket, rates);
    // Only the wash fields are written. The cricket keeps its present growth until
    // cricketReplaceGrowthAttr, and another wash overwrites this offer.
    for (const [i, [value, rate]] of offers.entries()) Object.assign(cricket, { [value]: values[i], [rate]: rates[i] });
    return { cricketInfo: { ...cricket }, fixed };
  },

  cricketReplaceGrowthAttr(player, { cricketId }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    // All four rates are read before any is deleted, so a cricket without a full offer is refused
    // unchanged.
    const rates: Rates = offers.map(([, rate]) => cricket[rate] ?? fail('ErrParam'));
    // Values and rates both go, which keeps one offer from being taken twice.
    for (const name of offers.flat()) delete cricket[name];
    return { cricketInfo: { ...grow(cricket, rates) } };
  },

  cricketWashRandomFeatures(player, { cricketId = 0, featuresId }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    const [price] = Config.Data.ConstServer.cricketXiLianSpec;
    spend(player, [price]);
    const { randomFeatures = [] } = cricket;
    // The offer has as many features as the cricket has now, in the same order; only the one named
    // by featuresId carries over.
    cricket.washRandomFeatures = randomFeatures.map((feature) =>
      feature === featuresId ? feature : rollFeature(cricketId, () => player.world.random(), randomFeatures),
    );
    return { cricketInfo: { ...cricket }, featuresId };
  },

  cricketReplaceRandomFeatures(player, { cricketId }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    // Without a waiting offer this fails before the present features are replaced.
    cricket.randomFeatures = cricket.washRandomFeatures ?? fail('ErrParam');
    delete cricket.washRandomFeatures;
    return { cricketInfo: { ...cricket } };
  },

  cricketActivateBond(player, { bondId = 0 }) {
    const { levelRange, levelUpNeed, levelUpNeedValue } = Config.getCricketTies(bondId) ?? fail('ErrParam');
    const { cricketBondList } = player.allinfo;
    // A bond not yet sworn is a loose object here; it joins the list only once the checks have
    // passed.
    const bond = cricketBondList.find((bond) => bond.bondId === bondId) ?? { bondId };
    const { level = 0 } = bond;
    // The present level picks the row of stars needed for the next one. A missing cricket counts
    // as -1, so even a need of 0 stars asks for owning it. Past the last row the comparison with
    // undefined is false.
    const isReady = levelUpNeed.every((id, i) => (cricketOf(player, id)?.star ?? -1) >= levelUpNeedValue[level]?.[i]);
    if (level >= levelRange[1] || !isReady) fail('ErrParam');
    bond.level = level + 1;
    // Here level is still the old value, so only a bond rising from 0 is added.
    if (!level) cricketBondList.push(bond);
    countPower(player);
    return { bondInfo: { ...bond } };
  },
} satisfies Handlers;

/** Some grass to begin with. */
export function start(player: Player) {
  if (!player.isRich) give(player, [[grass, 6]]);
}

export function newDay(player: Player) {
  // Only the two daily counters go back to 0; drawTimes stays, and with it the way to the next
  // promise.
  const info = drawsOf(player);
  info.freeTimes = 0;
  info.videoTimes = 0;
  push(player, { cricketNotifyDraw: { drawInfo: { ...info } } });
}

export const commands: Record<string, Command> = {
  GmCricketDraws: {
    page: '促织',
    rows: () => [{ name: '寻虫次数', tips: '已寻这么多次，今日的免费与视频重来；每四十次必得名虫', param: '39' }],
    run(player, times) {
      // Entering 39 makes the next search number 40, the promised one when outNum is 40.
      drawsOf(player).drawTimes = numberIn(times);
      newDay(player);
    },
  },
  GmCricketBonds: {
    page: '促织',
    rows: () => [{ name: '羁绊', tips: '所有结义都到这一重；0 为未曾结义', param: '0' }],
    run(player, level) {
      // A level above a bond's own top is cut to that top, and 0 empties the list.
      const reached = numberIn(level);
      player.allinfo.cricketBondList = reached
        ? Config.Data.CricketTies.map(({ id, levelRange }) => ({ bondId: id, level: Math.min(reached, levelRange[1]) }))
        : [];
      countPower(player);
    },
  },
};
