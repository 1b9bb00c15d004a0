/** Contests of guilds when members come and go. */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type EventName, events } from './events';
import { Config, give, long, number, type Player } from './game';
import { guildOf, guilds } from './guilds';
import { handlers as chess } from './handlers/chessWar';
import { handlers as gambling } from './handlers/gambling';
import { handlers as gang } from './handlers/gang';
import { handlers as lions } from './handlers/lionKing';
import { handlers as lionWindows } from './handlers/lionWindows';
import { handlers as mail } from './handlers/mail';
import { contest, lionOf } from './lions';
import { startServer } from './server';
import { newcomer, refusal } from './testing';

let server: Awaited<ReturnType<typeof startServer>>;
let player: Player;
let friend: Player;

/** Large guilds with room for somebody. */
const largeGuilds = () =>
  [...guilds(server.world).values()].filter(({ isFull, members }) => !isFull && members.length > 10);
/**
 * The level is set by the same command that a game master would use, so the player who comes back
 * is already at 60.
 */
const come = async (name: string) => {
  const player = await newcomer(server, name);
  server.world.commands.get('GmSetLevel')!.run(player, '60');
  return player;
};

// Each test gets its own server from the same seed. Guilds are filled with at least three places
// left free, so the first large one still has room for the second player after the first has
// joined, and both sit in the same guild.
beforeEach(async () => {
  server = await startServer({ seed: 1, isGuided: false });
  [player, friend] = [await come('one'), await come('two')];
  for (const each of [player, friend]) largeGuilds()[0].join(each);
});
afterEach(() => server.close());

/**
 * Reads player when it is called, not when it is defined, so it acts for the one whom beforeEach
 * has just made.
 */
const command = (name: string, part: string) => server.world.commands.get(name)!.run(player, part);

/**
 * What the shared tests need to know of a contest. The numbers in fight and prizes are stages
 * handed to event.enter. The letter is compared with a mail's subject or, where it has none, with
 * its type, which is why one entry holds a type and the others a subject. The method ranks brings
 * differently named answers into one shape.
 */
interface Contest {
  event: EventName;
  fight: number;
  prizes: number;
  letter: string;
  win(): void;
  ranks(player: Player): { guilds: { id?: number; score?: unknown }[]; players: { id?: number; rank?: number }[] };
}

/**
 * The keys become the names of the test cases. The table is built before any server exists, so its
 * functions may touch player and server only when a test calls them.
 */
const contests: Record<string, Contest> = {
  chess: {
    ...{ event: 'chessWar', fight: 3, prizes: 8, letter: '珍珑棋局之赏' },
    win: () => command('GmChessWar', 'score'),
    ranks(player) {
      const { members, gangs } = chess.chessWarRank(player);
      return { players: members, guilds: gangs };
    },
  },
  gambling: {
    ...{ event: 'cricketGambling', fight: 3, prizes: 4, letter: '促织博戏之赏' },
    win: () => command('GmGambling', '5000'),
    ranks(player) {
      const { members, gangs } = gambling.cricketGamblingRank(player);
      return { players: members, guilds: gangs };
    },
  },
  lions: {
    ...{ event: 'lionKing', fight: 3, prizes: 8, letter: 'MT_LION_KING' },
    // Points are won in a real fight against the first other lion of the same group. The
    // comparison is by identity, so lionOf and group have to give the same object for the player's
    // own lion.
    win() {
      const own = lionOf(player)!;
      const [rival] = contest(player.world)
        .group(own.group)
        .filter((lion) => lion !== own);
      lions.lionKingFight(player, { fightUserId: rival.standing!.base.id, fightType: 1, gangId: long(rival.id) });
    },
    ranks: (player) => ({
      players: lionWindows.lionKingPersonRank(player).members,
      guilds: contest(player.world).ranking.map(({ id, harm }) => ({ id, score: long(harm) })),
    }),
  },
};

// The player leaves, joins another guild and leaves again during the fight; after each move both
// guilds must have the scores they had before. At the end he is in no guild, yet keeps his place.
test.each(Object.entries(contests))(
  '%s: points stay with the guild for which they were won, and the prize for his place with the player',
  (_, { event: name, fight, prizes, letter, win, ranks }) => {
    const event = events(player.world)[name];
    event.enter(fight, 3600);
    server.world.followClock();
    win();
    const [former, next] = [guildOf(player), largeGuilds().find((guild) => guild !== guildOf(player))!];
    // Asked through the friend, who stays in the former guild throughout, because the player
    // himself is without a guild for part of the test. Scores may come as longs, so number makes
    // them comparable.
    const scores = () => {
      const { guilds } = ranks(friend);
      return [former, next].map(({ id }) => number(guilds.find((each) => number(each.id) === id)?.score as never));
    };
    const before = scores();
    const place = ranks(friend).players.find(({ id }) => id === player.id);
    expect(place).toBeTruthy();
    former.leave(player);
    expect(scores()).toEqual(before);
    next.join(player);
    expect(scores()).toEqual(before);
    next.leave(player);
    expect(ranks(friend).players.find(({ id }) => id === player.id)).toMatchObject({ rank: place!.rank });

    event.enter(prizes, 60);
    server.world.followClock();
    // The prize stage was entered with 60, so four steps of 60 run well past it. Exactly one
    // letter must have come by then: none lost for want of a guild, and none sent twice.
    for (let stage = 0; stage < 4; stage++) server.passTime(60);
    const kinds = mail.mailList(player).mails.map(({ type, subject }) => subject ?? type);
    expect(kinds.filter((kind) => kind === letter)).toHaveLength(1);
  },
);

// Membership changes only after the prize stage has begun. By then the seats are settled, so the
// player who leaves still counts and the one who comes late does not.
test.each(Object.entries(contests))(
  '%s: the prize of a guild belongs to who was in it when the last round was over',
  async (_, { event: name, fight, prizes, letter }) => {
    const event = events(player.world)[name];
    const late = await come('late');
    for (const stage of [fight, prizes]) {
      event.enter(stage, 60);
      server.world.followClock();
    }
    const guild = guildOf(player);
    guild.leave(player);
    guild.join(late);
    for (let stage = 0; stage < 4; stage++) server.passTime(60);
    // Gives for each of the three a list with the items of every matching letter. An empty list
    // means no letter, which differs from a letter without items.
    const [gone, stayed, came] = [player, friend, late].map((each) =>
      mail.mailList(each).mails.flatMap(({ type, subject, items }) => ((subject ?? type) === letter ? [items] : [])),
    );
    expect(stayed).toHaveLength(1);
    // Whoever left gets the same items as the friend who stayed.
    expect([gone, came]).toEqual([stayed, []]);
  },
);

test('a newcomer changes nothing for others who gamble, and takes part as soon as he has a guild', async () => {
  const { cricketGambling } = events(player.world);
  cricketGambling.enter(3, 3600);
  server.world.followClock();
  command('GmGambling', '5000');
  server.passTime(1800);
  const seen = () => [
    gambling.cricketGamblingFightReport(player, { reportType: 2 }).record.recordList.length,
    gambling.cricketGamblingRank(player).myGangRank,
  ];
  const before = seen();
  // Without any reports the comparison below would hold even if the newcomer had disturbed them.
  expect(before[0]).toBeGreaterThan(0);
  const third = await come('three');
  expect(seen()).toEqual(before);
  expect(gambling.cricketGamblingInfo(third).serverInfo.isJoin).toBe(false);
  largeGuilds()[0].join(third);
  expect(gambling.cricketGamblingInfo(third).serverInfo.isJoin).toBe(true);
});

test('a guild that is too small to gamble has no place and no prize', () => {
  const { cricketGambling } = events(player.world);
  guildOf(player).leave(player);
  // Leaving has just written the present time here; it is set back to 0 before he founds a guild
  // of his own.
  player.allinfo.lastQuitGangTime = long(0);
  give(player, [Config.Data.ConstServer.gangCreateCost]);
  gang.gangCreate(player, { flag: 1, name: '独行帮' });
  const { id } = guildOf(player);
  for (const stage of [3, 4]) {
    cricketGambling.enter(stage, 3600);
    server.world.followClock();
    command('GmGambling', '5000');
  }
  const { gangs, myRank, myGangRank } = gambling.cricketGamblingRank(player);
  // The points won in both stages still give the player a place of his own; it is only his guild
  // of one that is missing from the ranking.
  expect([gangs.some((each) => each.id === id), myGangRank, !!myRank]).toEqual([false, undefined, true]);
  expect(refusal(() => gambling.cricketGamblingRankReceive(player, { awardType: 2 }))).toBeTruthy();
});

test('nobody gets ahead of a lion with as many points by growing while prizes are handed out', () => {
  const { lionKing } = events(player.world);
  for (const stage of [7, 8]) {
    lionKing.enter(stage, 3600);
    server.world.followClock();
  }
  const places = () => contest(player.world).ranking.map(({ id }) => id);
  const before = places();
  const { ranking } = contest(player.world);
  // The first lion with as many points as the one ahead of it. For the first place there is nobody
  // ahead, so the comparison is with undefined. The test relies on this seed giving such a tie.
  const second = ranking.find((lion, i) => lion.points === ranking[i - 1]?.points)!;
  // Enough to overtake the lion ahead if ties were decided by the power of the moment.
  second.fighters[0].base.power = long(1e9);
  expect(places()).toEqual(before);
});

test('whoever leaves his guild in the middle of a round of chess stands for it no more, and the others see it', () => {
  const { chessWar } = events(player.world);
  const guild = guildOf(player);
  // The friend arranges the board below, so he is given one of the leading duties first.
  guild.appoint(friend, 'GT_Assistant');
  chessWar.enter(2);
  const { x, y } = chess
    .chessWarArrayingInfo(friend)
    .info.chessboardInfo.find(({ userId, isHome }) => !userId && !isHome)!;
  chess.chessWarArraying(friend, { x, y, userId: player.id, operationType: 1 });
  chessWar.enter(3);
  server.world.followClock();
  friend.isInGame = true;
  // Emptied just before the player leaves, so that what is told afterwards comes from his leaving:
  // one cell, the one where he stood, now without a userId.
  friend.news.length = 0;
  guild.leave(player);
  const told = friend.news.flatMap(({ chessWarNotifyBattle }) => chessWarNotifyBattle?.info ?? []);
  expect(told.map(({ chessboardInfo: cell }) => [cell?.x, cell?.y, cell?.userId])).toEqual([[x, y, undefined]]);
});

test('a match of crickets ends with the guild for which it was fought', () => {
  events(player.world).cricketGambling.enter(3);
  command('GmCrickets', '3');
  const [{ cricketId }] = player.allinfo.userCricketInfo;
  gambling.cricketGamblingArraying(player, { cricketId, position: 1 });
  expect(gambling.cricketGamblingMatch(player).playerInfo.matchInfo).toHaveLength(5);
  guildOf(player).leave(player);
  // The former guild has room again and comes first in the list, so index 1 is a different one.
  largeGuilds()[1].join(player);
  expect(gambling.cricketGamblingInfo(player).playerInfo.matchInfo).toBeUndefined();
});
