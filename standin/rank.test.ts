/*
 * Plays contests through their handlers, on a server with three newcomers, and checks that
 * rankings agree for everyone, stand still once the fighting is over, and match the letters that
 * pay for them. `begin` fills the shared `server` and `players` before each test, and the server
 * is closed afterwards. `rankings` describes how to earn in each weekly contest and how to read
 * its list, so that one test body serves them all. The event tests enter the stage of the last
 * fight, then move the clock to just before and just after its end.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { RankDataDTO } from '../src/proto/server';
import { teamOf, teamSize, teams } from './alley';
import { type EventName, events } from './events';
import { Config, long, number, type Player } from './game';
import { guilds } from './guilds';
import { handlers as alley } from './handlers/alley';
import { handlers as arena } from './handlers/arena';
import { handlers as bounties } from './handlers/bounties';
import { handlers as cave } from './handlers/caveTrial';
import { handlers as chess } from './handlers/chessWar';
import { handlers as crickets } from './handlers/gambling';
import { handlers as ring } from './handlers/heroRing';
import { handlers as lions } from './handlers/lionWindows';
import { handlers as letters } from './handlers/mail';
import { handlers as race } from './handlers/rank';
import { handlers as roles } from './handlers/role';
import { handlers as gate } from './handlers/southGate';
import { handlers as schools } from './handlers/teaching';
import { handlers as trials } from './handlers/trials';
import { neighbours } from './neighbours';
import { startServer } from './server';
import { careers } from './southGate';
import { newcomer } from './testing';

/**
 * Takes the first guild with room, and throws if all are full.
 */
const joinGuild = (one: Player) => [...guilds(one.world).values()].find(({ isFull }) => !isFull)!.join(one);

const hour = 3600;
const day = 24 * hour;

let server: Awaited<ReturnType<typeof startServer>>;
let players: Player[];

/**
 * A function of its own because the last test needs a second, equal start: the fixed seed makes
 * both runs comparable. The clock is set last, after the players have joined; three days later it
 * is Monday evening, in the next week.
 */
async function begin() {
  server = await startServer({ seed: 1, isGuided: false });
  players = [];
  for (const [i, name] of ['one', 'two', 'three'].entries()) players.push(await newcomer(server, name, 1 + (i % 2)));
  // A Friday evening.
  server.world.setClock(server.world.monday + 4 * day + 20 * hour);
}
beforeEach(begin);
afterEach(() => server.close());

interface Ranking {
  letter: string;
  /** How somebody does well in it; the higher the better. */
  earn(player: Player, times: number): void;
  /**
   * `rank` stays undefined for somebody who has not played, just as he is missing from `datas`.
   */
  list(player: Player): { datas: RankDataDTO[]; rank?: number };
}

/**
 * `others` needs at least two entries, because the cave contest takes another one for each attack.
 */
const [art, ...others] = Config.Data.KungFu.filter(({ type }) => type === 1);

/**
 * The keys name the tests. `earn` is called with 1 and with 2, and the second must bring the
 * higher score.
 */
const rankings: Record<string, Ranking> = {
  pavilion: {
    letter: 'MT_CJG_RANK',
    // Written straight into the player's record instead of being played for: 900,000 for 1,
    // 1,800,000 for 2.
    earn({ allinfo }, times) {
      allinfo.cjg = { score: long(900_000 * times) };
    },
    list: trials.cjgRank,
  },
  bounties: {
    letter: 'MT_BOUNTY_WEEKLY',
    earn({ Bounty }, times) {
      Bounty.Score = 9000 * times;
    },
    list: bounties.bountyRank,
  },
  duels: {
    letter: 'MT_BOUNTY_PERSON_WEEKLY',
    // Two players earn one after the other, so the event is entered only if it is not open yet.
    // With `times` 1 there are ten fights, all in area 3; with 2 there are twenty, in areas 3 and
    // 4.
    earn(player, times) {
      events(player.world).bounty.isOpen || events(player.world).bounty.enter(1, 2 * hour);
      const strength = ['P_Attack', 'P_Defend', 'P_Hp', 'P_Speed'] as const;
      player.allinfo.playerProps = strength.map((type) => ({ type, val: long(1_000_000) }));
      for (const lsId of [3, 4].slice(0, times))
        for (let rank = 1; rank <= 10; rank++) bounties.bountyAreaRankAtk(player, { lsId, rank });
    },
    list(player) {
      const { rankList: datas, rank } = bounties.bountyPersonFightRank(player);
      // The places tell the same as the ranking.
      const holders = bounties.bountyAreaRank(player).data.flatMap(({ data = [] }) => data);
      // Somebody ranked without holding a place gives undefined here, which fails the match as
      // well.
      for (const { id, rank, score } of datas)
        expect(holders.find(({ info }) => info!.id === id)).toMatchObject({
          personRank: rank,
          personScore: number(score),
        });
      return { datas, rank };
    },
  },
  cave: {
    letter: 'MT_MOLI_AWARD',
    earn(player, times) {
      events(player.world).moLi.isOpen || events(player.world).moLi.enter(1, 2 * hour);
      player.allinfo.skill.skills = [art, ...others].map(({ id }) => ({ tplId: id, rank: 5 }));
      for (let i = 0; i < times; i++) cave.moLiAttack(player, { index: i, kungFuList: [others[i].id] });
    },
    list(player) {
      const { rankList: datas, rank } = cave.moLiInfo(player);
      return { datas, rank };
    },
  },
  schools: {
    letter: 'MT_ZHAOSHI_AWARD',
    // The order matters: the items pay for the position, unlocking it gives the `index` at which
    // the skill is put, and `zhaoShiScore` comes after the command has run with 1000 or 2000.
    earn(player, times) {
      events(player.world).zhaoShi.isOpen || events(player.world).zhaoShi.enter(1, 2 * hour);
      player.allinfo.skill.skills = [{ tplId: art.id }];
      player.allinfo.items.push({ tplId: Config.Data.ZhaoShiSchoolPosition[0].cost[0][0], count: long(100_000) });
      const { index } = schools.zhaoShiUnlockSchoolPosition(player, { school: 1 });
      schools.zhaoShiAddSkill(player, { skillId: art.id, index });
      player.world.commands.get('GmLessons')!.run(player, `${1000 * times}`);
      schools.zhaoShiScore(player);
    },
    list(player) {
      const { rankList: datas, rank } = schools.zhaoShiInfo(player);
      return { datas, rank };
    },
  },
};

// The second one earns first, so the order of the list has to come from the scores and not from
// who came earlier. The third player earns nothing, and must have neither a place nor a letter.
test.each(Object.entries(rankings))('%s: all who play have one ranking, and are paid as it says', (_, ranking) => {
  const [best, second] = players;
  ranking.earn(second, 1);
  ranking.earn(best, 2);
  const lists = players.map((player) => ranking.list(player));
  const [{ datas }] = lists;
  expect(lists.map((list) => list.datas)).toEqual([datas, datas, datas]);
  const places = players.map(({ id }) => datas.find((entry) => entry.id === id)?.rank);
  expect(lists.map(({ rank }) => rank)).toEqual(places);
  // Only tells who has a place at all: others in the ranking may stand before or between the two,
  // so 1 and 2 become "some number".
  expect(places).toEqual([1, 2, undefined].map((place) => place && expect.any(Number)));
  expect(places[0]).toBeLessThan(places[1]!);
  const scores = datas.map(({ score }) => number(score));
  // Equal scores may stand side by side; a higher one below a lower one fails.
  expect(scores).toEqual(scores.toSorted((a, b) => b - a));
  // Their cards can be opened.
  for (const { id, info } of datas) expect(roles.getUserInfo(best, { queryId: id }).info.base.name).toBe(info!.name);

  // Until the next week has begun.
  for (let i = 0; i < 3; i++) server.passTime(day);
  // The first parameter of the letter is compared as the place, so it must be smaller for the
  // better player.
  const paid = players.map(
    (player) => letters.mailList(player).mails.find(({ type }) => type === ranking.letter)?.params,
  );
  expect(paid.map(Boolean)).toEqual([true, true, false]);
  expect(Number(paid[0]![0])).toBeLessThan(Number(paid[1]![0]));
});

test.each<[EventName, number, (player: Player) => (readonly { score?: RankDataDTO['score'] }[])[]]>([
  ['tongRenXiang', 7, (player) => [alley.tongRenXiangRank(player).members, alley.tongRenXiangRank(player).team]],
  ['cricketGambling', 3, (player) => [crickets.cricketGamblingRank(player).members]],
  ['chessWar', 7, (player) => [chess.chessWarRank(player).members, chess.chessWarRank(player).gangs]],
  ['lionKing', 7, (player) => [lions.lionKingPersonRank(player).members, lions.lionKingGangRankInfo(player).gangs]],
  ['bounty', 1, (player) => [bounties.bountyPersonFightRank(player).rankList]],
  ['openServer', 1, (player) => [race.stageRank(player).datas]],
  ['southGate', 3, (player) => [gate.cricketSouthGateRankInfo(player).groupMembers]],
])('%s: nobody is overtaken when he can do nothing about it any more', (name, lastFight, lists) => {
  const { world } = server;
  const event = events(world)[name];
  event.enter(lastFight, day);
  // Read before the clock moves, so that all three looks are measured from the same moment.
  const end = event.stageEnd;
  const scores = () => lists(players[0]).map((list) => list.map(({ score }) => number(score)));
  const before = scores();
  // Looks 60 seconds and 1 second before the end, and 1 second after it. The first must differ
  // from `before`, or a ranking that never moves would pass; the other two must equal the first.
  const [last, ...later] = [60, 1, -1].map((left) => {
    world.setClock(end - left);
    return scores();
  });
  expect(last).not.toEqual(before);
  expect(later).toEqual([last, last]);
});

interface Row {
  id?: number;
  teamId?: number;
  score?: RankDataDTO['score'];
}

/** Contests of guilds or teams: the last fight, the rankings, and how a neighbour who was in none joins one. */
test.each<[EventName, number, (player: Player) => (readonly Row[])[], (one: Player) => void]>([
  [
    'tongRenXiang',
    7,
    (player) => [alley.tongRenXiangRank(player).members, alley.tongRenXiangRank(player).team],
    (one) => [...teams(one.world).values()].find(({ members }) => members.length < teamSize)!.join(one),
  ],
  [
    'cricketGambling',
    3,
    (player) => [crickets.cricketGamblingRank(player).members, crickets.cricketGamblingRank(player).gangs],
    joinGuild,
  ],
  ['chessWar', 7, (player) => [chess.chessWarRank(player).members, chess.chessWarRank(player).gangs], joinGuild],
])(
  '%s: who comes late brings nothing along, and the places are those of the end of the last fight',
  (name, lastFight, lists, join) => {
    const { world } = server;
    const event = events(world)[name];
    event.enter(lastFight, day);
    world.followClock();
    const end = event.stageEnd;
    // Keeps the order of the lists, and knows a team by `teamId` and everybody else by `id`.
    const places = () =>
      lists(players[0]).map((list) => list.map(({ id, teamId, score }) => [teamId ?? id, number(score)]));
    const free = [...neighbours(world).values()].filter((one) => !one.allinfo.gangdata.gang && !teamOf(one));
    // Both lists must have more than one entry, since an empty or single one could hardly show a
    // change of places.
    const stays = (change: () => void) => {
      const before = places();
      expect(before.map(({ length }) => length > 1)).toEqual([true, true]);
      change();
      expect(places()).toEqual(before);
    };
    // The three steps share one state: somebody joins a minute before the end, the end passes,
    // then another joins and strength is turned around.
    world.setClock(end - 60);
    stays(() => join(free[0]));
    stays(() => world.setClock(end + 1));
    stays(() => {
      join(free[1]);
      // The weak have become the strong ones.
      for (const { role } of neighbours(world).values()) role.base.power = long(1e9 - number(role.base.power));
      for (const guild of guilds(world).values()) guild.count();
    });
  },
);

test('in the fights of the servers players meet each other', () => {
  const [one, two] = players;
  events(server.world).bounty.enter(1);
  server.world.followClock();
  // Finds a player in the areas as somebody else is shown them, so what one does must be visible
  // to the other.
  const placeOf = (player: Player, seenBy: Player) => {
    const { data } = bounties.bountyAreaRank(seenBy);
    return data.flatMap((area) => area.data ?? []).find(({ info }) => info!.id === player.id)!;
  };
  const { lsId, rank } = placeOf(two, one);
  expect([lsId, rank]).toEqual([two.main.lsid, two.Bounty.rank]);
  const { battle } = bounties.bountyAreaRankAtk(one, { lsId, rank });
  expect(battle?.defender?.name).toBe(two.role.base.name);
  // The attacker's score is read through the other player's eyes: 3 for a won fight, 0 for a lost
  // one.
  expect(placeOf(one, two).personScore).toBe(battle.win ? 3 : 0);
});

test('others challenge a player by the clock: whether he looks in the evening changes neither his places nor his prizes', async () => {
  // Lives through two days, and differs between runs only in whether the player looks a minute
  // before each day ends. It reads `server` and `players` when called, because `begin` replaces
  // both between the runs.
  const daysOf = async (looks: boolean) => {
    const { world } = server;
    const [player] = players;
    const run = (name: string, part: string) => world.commands.get(name)!.run(player, part);
    const look = () => [
      arena.arenaRank(player).rank,
      ring.heroRank(player).rank,
      ring.heroTargets(player, {}).targets.length,
      gate.cricketSouthGateInfo(player).cricketSouthGateMatchInfo!.myScore,
    ];
    run('GmSetLevel', '40');
    run('GmCrickets', '30');
    events(world).southGate.enter(3, 25 * hour);
    look();
    for (const [name, part] of Object.entries({ GmArenaScore: '3060', GmHeroRank: '3', GmSouthGate: '50' }))
      run(name, part);
    for (let i = 0; i < 2; i++) {
      // `today` is read anew in each round, so the second round ends one day after the first.
      world.setClock(world.today + day - 60);
      if (looks) look();
      world.setClock(world.today + day);
    }
    // Counted before the closing `look()` in the result, so that this look cannot add to the
    // attacks.
    const attacks = [arena.arenaLog(player).logs, ring.heroLog(player).logs, careers(player).log].map(
      (log) => log.length,
    );
    return { attacks, prizes: letters.mailList(player).mails.map(({ type, params }) => [type, params]), now: look() };
  };
  const unseen = await daysOf(false);
  // Without enough attacks in each log, two runs in which nothing happened would be equal too.
  expect(unseen.attacks.every((count) => count > 3)).toBe(true);
  await server.close();
  await begin();
  expect(await daysOf(true)).toEqual(unseen);
});
