/** What guilds do beside the fights of the lion-king contest: gifts for the lion, help, guesses, silk balls, rewards. */
import type { LionKingGangDamageDTO } from '../../src/proto/server';
import { type EventName, events } from '../events';
import {
  Config,
  fail,
  type Handlers,
  type Items,
  long,
  noPlace,
  number,
  type Player,
  rewardsOf,
  spend,
  store,
  type World,
} from '../game';
import type { Guild } from '../guilds';
import {
  type Blow,
  type Contest,
  constant,
  contest,
  guildInfo,
  type Lion,
  lionOf,
  rankIn,
  rankOfFighter,
  recordOf,
  standsFor,
  tellGuild,
} from '../lions';
import { leftBehind, sendOn } from './mail';

const refusals = { noDonation: 899, notIn: 900, noMoreDonations: 901, noGuess: 910, noReward: 911 };
/**
 * These two are stages of the event: guesses are taken only in the first, and guesses and places
 * are rewarded only in the second.
 */
const guessing = 6;
const rewards = 8;
const balls = 9;
/** Those who may win are offered to the guessers. */
const favourites = 12;
const listed = 100;
/** In each guild somebody whom nobody plays buys something every so many seconds. */
const pace = 1200;

/**
 * Callers treat a stage of 0 or none as no contest being on.
 */
const stageOf = (world: World) => events(world).lionKing.stage;

/**
 * `contest` remembers which contest the other two fields belong to. It is missing at first, so the
 * first call of `extrasOf` fills everything in.
 */
interface Extras {
  contest?: Contest;
  lastPurchase: number;
  /** Who has taken which gift, by lion and gift. */
  takers: Map<string, string[]>;
}
const extras = store((_: World): Extras => ({ lastPurchase: 0, takers: new Map() }));

/** Belongs to the contest that is on. */
function extrasOf(world: World) {
  const known = extras(world);
  const now = contest(world);
  // Contests are compared by identity, so a new one clears the takers. The clock starts at now,
  // which puts the first purchase a full `pace` later.
  if (known.contest !== now) Object.assign(known, { contest: now, lastPurchase: world.now(), takers: new Map() });
  return known;
}

const ownLion = (player: Player) => lionOf(player) ?? fail(refusals.notIn);

/**
 * The blows are added up by fighter, in the order of their first blow: two of 30 and 50 by the
 * same one make a single row of 80. The caller picks the blows and says whose `hp` is shown.
 */
function reportOf(lion: Lion, hp: number, blows: readonly Blow[]): LionKingGangDamageDTO {
  const members = new Map<number, { gid: number; name?: string; damage: number }>();
  for (const { by, harm } of blows) {
    const gid = by.base.id!;
    members.set(gid, { gid, name: by.base.name, damage: (members.get(gid)?.damage ?? 0) + harm });
  }
  // The sums stay plain numbers until the end and become longs only in the answer.
  const all = [...members.values()];
  return {
    ...{
      gangId: long(lion.id),
      name: lion.name,
      flag: lion.flag,
      serverName: lion.serverName,
      masterName: lion.master,
    },
    hp: long(hp),
    damage: long(all.reduce((sum, { damage }) => sum + damage, 0)),
    memberList: all.map((member) => ({ ...member, damage: long(member.damage) })),
  };
}

/** The row of `LionKingGuess` for what has been guessed; the last one is for taking part. */
function guessRow(player: Player) {
  // Places left open are stored as 0, so at least one other number is needed to count as a guess.
  const guess = recordOf(player).guessingGangId?.map(number) ?? [];
  if (!guess.some(Boolean)) return;
  const best = contest(player.world).ranking;
  // Only the exact place counts: a guild guessed first that comes second brings nothing here.
  const right = [0, 1, 2].filter((place) => guess[place] === best[place]?.id).map((place) => place + 1);
  // Each digit of the answer is a place that must be right. With places 1 and 3 right, 13 is met
  // and 12 is not. The first row met wins, so rows asking for more must stand before those asking
  // for less.
  const isMet = (answer: number) => [...`${answer}`].every((digit) => right.includes(Number(digit)));
  return Config.Data.LionKingGuess.find(({ guessAnswer }) => !guessAnswer || isMet(guessAnswer));
}

/** What his guess is worth, once. */
function claimGuess(player: Player): Items {
  const record = recordOf(player);
  if (record.guessingStatus) fail('ErrRewardDrawn');
  // The row is looked up before the mark is set, so a player without a guess is refused and stays
  // unmarked. Like the other claims, this one returns the items and leaves handing them out to the
  // caller.
  const row = guessRow(player) ?? fail(noPlace);
  record.guessingStatus = true;
  return row.rewards as Items;
}

/** The same for his own place, which stays his without a guild, or for that of his guild. */
function claimPlace(player: Player, isPersonal: boolean): Items {
  const all = contest(player.world);
  const record = recordOf(player);
  const status = isPersonal ? 'personStatus' : 'gangStatus';
  if (record[status]) fail('ErrRewardDrawn');
  // The own place is found by the player's id and needs no guild; for the place of the guild,
  // `ownLion` refuses those who have none.
  const place = isPersonal
    ? all.bestFighters.findIndex(({ fighter }) => fighter.base.id === player.id)
    : all.ranking.indexOf(ownLion(player));
  const { duty, guild } = standsFor(player) ?? {};
  // The rewards for a guild's place differ by duty: 2 for the master, 3 for the assistant, 4 for
  // the others. Type 1 is the personal place.
  const type = isPersonal ? 1 : duty === 'GT_Master' ? 2 : duty === 'GT_Assistant' ? 3 : 4;
  // Both ends belong to the row, though `place` counts from 0. A row from 4 to 10 takes the
  // indexes 3 to 9, which are places 4 to 10.
  const row = Config.Data.LionKingReward.find(
    (each) => each.type === type && each.mixRank <= place + 1 && place < each.rank,
  );
  // Whoever is not in the ranking has -1 here, which a row starting at 0 would let through, so
  // this is tested separately.
  if (place < 0 || !row) return fail(noPlace);
  record[status] = true;
  if (!isPersonal) guild?.winFlags(row.rewards as Items);
  return row.rewards as Items;
}

/** What the purchases of his guild bring, once. */
function claimAssist(player: Player, id: number, lion = ownLion(player)): Items {
  // The lion is that of his present guild unless `changedGuild` hands over the one he leaves.
  const record = recordOf(player);
  const gift = Config.getLionKingAssist(id) ?? fail('ErrParam');
  if (lion.patrons.length < gift.toNextNeed) fail('ErrTaskNotFinished');
  // The mark is on the player's record and not on the lion, so the same gift is not given again
  // through another guild while that record lasts.
  if (record.assistIds?.includes(id)) fail('ErrRewardDrawn');
  record.assistIds = [...(record.assistIds ?? []), id];
  const { takers } = extrasOf(player.world);
  // The same key is built in `lionKingAssistIsGetInfo` to list the names; change both together.
  const key = `${lion.id}-${id}`;
  takers.set(key, [...(takers.get(key) ?? []), player.role.base.name]);
  return [gift.rewards] as Items;
}

/** How many of this world believe in a lion: what the contest brings later moves no vote. */
function votesFor({ world }: Player, lion: Lion) {
  // Each player counts once for a lion, whichever of the three places he named it for.
  const own = [...world.players.values()].filter(({ allinfo }) =>
    allinfo.lionKingUserInfo?.guessingGangId?.some((id) => number(id) === lion.id),
  );
  // The base is fixed by the id and lies between 25 and 61, so it is the same at each call. For id
  // 5, 85 % 37 is 11, which gives 36 before the votes of this world are added.
  return 25 + ((lion.id * 17) % 37) + own.length;
}

export const handlers = {
  /** A gift of money, each dearer than the last, or any number of threads. */
  lionKingDonate(player, { donateType, num = 1 }) {
    const { world } = player;
    const stage = stageOf(world);
    // Gifts are taken in the other stages of a contest, but no longer once the rewards are out.
    if (!stage || stage === rewards) fail(refusals.noDonation);
    const lion = ownLion(player);
    const record = recordOf(player);
    const isMoney = donateType === 1;
    // Money is given once per call, whatever `num` says.
    const times = isMoney ? 1 : num;
    // Written this way round, the test also refuses a number that is NaN.
    if (!(times > 0)) fail('ErrParam');
    // The gifts made so far pick the next price. With three prices, the fourth gift finds none and
    // is refused on the next line.
    const price = isMoney ? constant(10).value2[record.donateNum ?? 0] : constant(13).value1;
    const [item, count] = price ?? fail(refusals.noMoreDonations);
    spend(player, [[item, count * times]]);
    if (isMoney) record.donateNum = (record.donateNum ?? 0) + 1;
    // The lion grows before the guild is told and the answer is built, so both show the new state.
    lion.grow(times * constant(isMoney ? 12 : 15).value);
    tellGuild(world, lion);
    // The first item comes 200 at a time, the others one at a time: three threads bring 600 of the
    // first and 3 of each other.
    const gifts = constant(isMoney ? 28 : 29).value1.map((id, i) => [id, (i ? 1 : 200) * times]);
    return { lionKingUserInfo: record, lionKingGangInfo: guildInfo(lion), rewards: rewardsOf(player, gifts) };
  },

  lionKingAssistAward(player, { assistId = 0 }) {
    const items = claimAssist(player, assistId);
    return { lionKingUserInfo: recordOf(player), rewards: rewardsOf(player, items) };
  },

  lionKingAssistIsGetInfo(player, { assistId = 0 }) {
    const lion = ownLion(player);
    const isOpen = lion.patrons.length >= (Config.getLionKingAssist(assistId) ?? fail('ErrParam')).toNextNeed;
    // The others come one after the other.
    const others = lion.fighters.filter(({ base }) => !player.world.players.has(base.id!));
    // The higher the gift, the fewer of the unplayed members seem to have taken it. Of ten, gift 1
    // shows 5 and gift 2 shows 4, rounded up. Before the gift is open, none do.
    const come = isOpen ? others.slice(0, Math.ceil(others.length / (1 + assistId))) : [];
    const names = extrasOf(player.world).takers.get(`${lion.id}-${assistId}`) ?? [];
    return { userName: [...names, ...come.map(({ base }) => base.name!)], num: lion.members };
  },

  lionKingGroupRank(player) {
    const all = contest(player.world);
    const own = lionOf(player);
    // Nobody is marked as rising from round 3 on, or between fights. Otherwise it is the upper
    // half, with the middle one included: three of five, two of four.
    const rises = all.round < 3 && all.isFighting;
    const gangList = all.groups.map((groupNum) => {
      const lions = all.group(groupNum);
      const group = lions.map((lion, i) => ({
        ...rankIn(all)(lion, i),
        id: long(lion.id),
        masterName: lion.master,
        isUp: rises && i < lions.length / 2,
        isMyGang: lion === own,
      }));
      return { group, groupNum, battlefieldType: lions[0]?.court };
    });
    return { gangList };
  },

  /** Harm suffered from others (1), or done to them. */
  lionKingGangDamage(player, { damageType }) {
    const all = contest(player.world);
    const own = ownLion(player);
    const isSuffered = damageType === 1;
    // Blows without a target lion are left out, which is why `to` can be relied on in the next
    // line.
    const blows = all.blows.filter(({ from, to }) => to && (isSuffered ? to : from) === own);
    const others = new Set(blows.map(({ from, to }) => (isSuffered ? from : to!)));
    // There is one report for each other lion. Its `hp` is that of the lion struck: the own one
    // for harm suffered, the other one for harm done.
    const damageGangList = [...others].map((lion) =>
      reportOf(
        lion,
        (isSuffered ? own : lion).hp,
        blows.filter(({ from, to }) => (isSuffered ? from : to) === lion),
      ),
    );
    return { damageGangList, totalDamage: long(blows.reduce((sum, { harm }) => sum + harm, 0)) };
  },

  lionKingGuessInfo(player) {
    const { world } = player;
    const all = contest(world);
    const list = all.ranking.slice(0, favourites).map((lion, i) => ({
      ...{ gangId: long(lion.id), name: lion.name, flag: lion.flag, serverName: lion.serverName, rank: i + 1 },
      chooseNum: votesFor(player, lion),
    }));
    // Before the rewards only the favourites are shown; the winners and the player's result come
    // with that stage.
    if (all.stage !== rewards) return { list };
    const { end } = events(world).lionKing;
    const gangIds = all.ranking.slice(0, 3).map(({ id }) => long(id));
    return { list, gangIds, guessId: guessRow(player)?.id, timestamp: long(end) };
  },

  lionKingGuess(player, { firstGangId, secondGangId, thirdGangId }) {
    if (stageOf(player.world) !== guessing) fail(refusals.noGuess);
    const chosen = [firstGangId, secondGangId, thirdGangId].map(number);
    const { lions } = contest(player.world);
    // Open places are dropped for the checks alone, while `chosen` keeps them, since the position
    // tells the place guessed. 7, 0, 9 is accepted with 9 as third; 7, 0, 7 is refused as a
    // duplicate.
    const named = chosen.filter(Boolean);
    if (!named.length || new Set(named).size < named.length || named.some((id) => !lions.has(id))) fail('ErrParam');
    const record = recordOf(player);
    // This replaces an earlier guess, so it can be changed as long as the stage lasts.
    record.guessingGangId = chosen.map(long);
    return { lionKingUserInfo: record };
  },

  lionKingGuessAward(player) {
    // The stage is checked here and not in `claimGuess`, which `over` also uses when the contest
    // ends.
    if (stageOf(player.world) !== rewards) fail(refusals.noReward);
    const items = claimGuess(player);
    return { lionKingUserInfo: recordOf(player), rewards: rewardsOf(player, items) };
  },

  /** One of nine balls. The grand prize is in one of them, and opens the next board. */
  lionKingDraw(player, { position = 0 }) {
    const record = recordOf(player);
    const board = Config.getLionKingHydrangea(record.hydrangeaId ?? 0) ?? fail('ErrParam');
    const opened = record.hydrangeaList ?? [];
    // A ball without a position counts as position 0, on both sides of the comparison.
    if (!(position >= 0 && position < balls) || opened.some((ball) => (ball.position ?? 0) === position))
      fail('ErrParam');
    spend(player, [board.use]);
    const { world } = player;
    // When eight balls are open, the ninth surely holds the grand prize. Before that the odds are
    // in ten-thousandths: 500 means 5 in 100.
    const isBig = opened.length === balls - 1 || world.random() < board.grandPrizeOdds / 10_000;
    const prizes = isBig ? board.grandPrize : [world.oneOf(board.smallPrize)];
    // The last board is the one with no board of the next id after it. Its grand prize brings the
    // extra items of constant 22.
    const isLast = isBig && !Config.getLionKingHydrangea(board.id + 1);
    const won = isLast ? [...prizes, ...constant(22).value2] : prizes;
    // The ball shows only the first prize, even when more are won.
    const [[itemId, count]] = prizes;
    const hydrangeaInfo = { itemId, count, position };
    // A grand prize closes the board: its opened balls are forgotten and the next board begins, or
    // board 1 after the last. A small prize only adds its ball to the list.
    Object.assign(
      record,
      isBig
        ? { hydrangeaId: isLast ? 1 : board.id + 1, hydrangeaList: [] }
        : { hydrangeaList: [...opened, hydrangeaInfo] },
    );
    // A missing round counts as the first, so finishing all boards for the first time gives 2.
    if (isLast) record.hydrangeaRound = (record.hydrangeaRound ?? 1) + 1;
    return { lionKingUserInfo: record, rewards: rewardsOf(player, won as Items), hydrangeaInfo, isBig };
  },

  lionKingPersonRank(player) {
    // All fighters are ranked before the list is cut, so a player below the listed hundred still
    // finds his own rank.
    const ranks = contest(player.world).bestFighters.map(rankOfFighter);
    return { members: ranks.slice(0, listed), myRank: ranks.find(({ id }) => id === player.id) };
  },

  lionKingGangRankInfo(player) {
    const own = lionOf(player);
    const all = contest(player.world);
    const gangs = all.ranking.map(rankIn(all));
    return { gangs, myGangRank: gangs.find(({ id }) => id === own?.id) };
  },

  lionKingRankAward(player, { rankType }) {
    if (stageOf(player.world) !== rewards) fail(refusals.noReward);
    const items = claimPlace(player, rankType === 1);
    return { lionKingUserInfo: recordOf(player), rewards: rewardsOf(player, items) };
  },
} satisfies Handlers;

/** Who has to go keeps the gifts that stood ready. */
export function changedGuild(player: Player, left?: Guild) {
  const lion = left && stageOf(player.world) && contest(player.world).lions.get(left.id);
  if (!lion) return;
  // All gifts are offered as functions for `sendOn` to call; `claimAssist` itself refuses those
  // not reached or already taken. The old lion is passed because `ownLion` would go by his present
  // guild.
  sendOn(
    player,
    leftBehind,
    ...Config.Data.LionKingAssist.map(
      ({ id }) =>
        () =>
          claimAssist(player, id, lion),
    ),
  );
}

export function over(player: Player, event: EventName, isLast: boolean) {
  if (event !== 'lionKing' || !isLast) return;
  const letter = { type: 'MT_LION_KING', context: '狮鼓已歇，你没来得及领的赏物，都在这里。' } as const;
  const assists = Config.Data.LionKingAssist.map(
    ({ id }) =>
      () =>
        claimAssist(player, id),
  );
  // The personal place and that of the guild are separate claims, each with its own mark, so
  // having drawn one does not settle the other.
  const places = [true, false].map((isPersonal) => () => claimPlace(player, isPersonal));
  sendOn(player, letter, ...places, () => claimGuess(player), ...assists);
}

/** Members whom nobody plays buy for their guilds, too. */
export function live(world: World) {
  const stage = stageOf(world);
  if (!stage || stage === rewards) return;
  const known = extrasOf(world);
  if (world.now() < known.lastPurchase + pace) return;
  // The clock is set to now and not moved on by `pace`, so a long gap is not made up for: after
  // 5000 seconds there is one round of purchases, not four.
  known.lastPurchase = world.now();
  for (const { fighters, patrons } of contest(world).lions.values()) {
    // One member is drawn for each lion. If the draw falls on somebody who plays here, that guild
    // gets no purchase this time.
    const patron = world.oneOf(fighters).base;
    if (!world.players.has(patron.id!)) patrons.unshift(patron);
  }
  // The set tells each guild once, however many of its members play, and players without a lion
  // drop out.
  for (const lion of new Set([...world.players.values()].flatMap((player) => lionOf(player) ?? [])))
    tellGuild(world, lion);
}
