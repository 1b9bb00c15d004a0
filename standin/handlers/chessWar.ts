/** Guilds fight for the places of one board, in three rounds; before each they choose who stands where. */
import type { GamerChessWarBattleS2C, RankDataDTO } from '../../src/proto/server';
import { duel, fighterOf } from '../battle';
import { Board, badPlace, deeds, guildRecord, rowOf } from '../chessBoard';
import { type EventName, events } from '../events';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  long,
  number,
  type Player,
  prizeFor,
  push,
  rewardsOf,
  store,
  sum,
  type World,
} from '../game';
import { type Guild, guilds, leaders, personOf, type Seats, seatOf, seatsNow } from '../guilds';
import { doneBetween, neighbours } from '../neighbours';
import { sendOn } from './mail';

const notPreparing = 835;
const noRight = 837;
const isPut = 839;
const noGuild = 840;
const hasLeft = 842;
const cannotAttack = 843;
const noHands = 844;
const notFighting = 846;

/** Attacks that each player has, and after how many seconds they are back. */
const hands = 10;
const rest = 1800;
/** Somebody of another guild moves every so many seconds while a player is there. */
const pace = 12;
/** Less than so many points a neighbour wins in a round while nobody looks. */
const quietPoints = 60;

const rounds = [3, 5, 7];
/** Before each of them. */
const pauses = rounds.map((round) => round - 1);

interface Deeds {
  /** By round, for each guild that he has fought for: it keeps them when he goes. */
  score: Map<number, number[]>;
  beaten: number[];
  /** What a whole round brings a neighbour while nobody looks. */
  quiet: number[];
  /** For which guild, and how much of each round was over when he came to it. */
  home: number;
  since: readonly number[];
  hands: number;
  hasPersonal?: boolean;
  hasGuild?: boolean;
}

class War {
  stage = 0;
  /** Tells this contest from the one before, which may have been left in the same stage. */
  private run = '';
  boards: Board[] = [];
  nextReset = 0;
  /** When the last round was over: prizes are paid by that, whoever comes, goes or grows meanwhile. */
  private closing?: { seats: Seats; fighters: War['fighters']; guilds: readonly Guild[] };
  /** How much of each round neighbours have behind them, from 0 to 1. */
  private passed: readonly number[] = rounds.map(() => 0);
  private readonly deeds = new Map<Player, Deeds>();

  constructor(private readonly world: World) {}

  get event() {
    const { chessWar, chessWarFirst } = events(this.world);
    return chessWar.isOpen ? chessWar : chessWarFirst;
  }

  get round() {
    return Math.floor((this.stage - 3) / 2);
  }

  deedsOf(player: Player) {
    if (!this.deeds.has(player)) {
      const quiet = rounds.map(() => (isNeighbour(player) ? this.world.random() * quietPoints : 0));
      this.deeds.set(player, { score: new Map(), beaten: [0, 0, 0], quiet, ...this.startOf(player), hands });
    }
    return this.deeds.get(player)!;
  }

  /** He stands for the guild of this moment from now on. */
  private startOf(player: Player) {
    const guild = guildNow(player);
    return { home: guild && this.boardOf(guild) ? guild.id : 0, since: this.passed };
  }

  /** By round. */
  private quietOf({ quiet, home, since }: Deeds) {
    return quiet.map((points, i) => (home ? Math.floor(points * (this.passed[i] - since[i])) : 0));
  }

  /** What he has won stays with the guild that he leaves, and he brings nothing along to the next one. */
  changeHome(player: Player) {
    const own = this.deedsOf(player);
    const { score, home } = own;
    const won = this.quietOf(own);
    if (sum(won))
      score.set(
        home,
        (score.get(home) ?? [0, 0, 0]).map((points, i) => points + won[i]),
      );
    Object.assign(own, this.startOf(player));
  }

  /** In one round, or in all of them; for one guild, or for whichever. */
  scoreOf(player: Player, round?: number, guild?: number) {
    const own = this.deedsOf(player);
    const { score, home } = own;
    const won = guild === undefined ? [...score.values()] : [score.get(guild) ?? []];
    if (guild === undefined || guild === home) won.push(this.quietOf(own));
    return sum(won.map((points) => (round === undefined ? sum(points) : (points[round] ?? 0))));
  }

  guildScore({ members, id }: Guild, round?: number) {
    const fighters = new Set([...members, ...this.deeds.keys()]);
    return sum([...fighters].map((fighter) => this.scoreOf(fighter, round, id)));
  }

  /** Everybody who has won something, the best first; the stronger one first among equals. */
  get fighters(): readonly { player: Player; score: number }[] {
    if (this.closing) return this.closing.fighters;
    const power = ({ role }: Player) => number(role.base.power);
    return [...new Set([...this.guilds.flatMap(({ members }) => members), ...this.deeds.keys()])]
      .map((player) => ({ player, score: this.scoreOf(player) }))
      .filter(({ score }) => score > 0)
      .sort((a, b) => b.score - a.score || power(b.player) - power(a.player));
  }

  /** Until the names are taken, all guilds are on the list. */
  get guilds(): readonly Guild[] {
    if (this.closing) return this.closing.guilds;
    const seated = this.boards.flatMap((board) => board.guilds);
    const all = seated.length ? seated.filter(({ members }) => members.length) : [...guilds(this.world).values()];
    return all.toSorted((a, b) => this.guildScore(b) - this.guildScore(a) || number(b.power) - number(a.power));
  }

  /** For which guild he stands in it. */
  standsFor(player: Player) {
    return this.closing ? this.closing.seats.get(player) : seatOf(player);
  }

  /** His guild is in it, or a prize for his own place waits for him. */
  isJoinedBy(player: Player) {
    return !!this.boardOf(this.standsFor(player)?.guild) || (!!this.closing && this.scoreOf(player) > 0);
  }

  boardOf(guild?: Guild) {
    return this.boards.find((board) => guild && board.guilds.includes(guild));
  }

  /** Follows the event, also when somebody has led it back. */
  follow() {
    const { stage, ends, name, run } = this.event;
    const isNew = this.run !== `${name} ${run}`;
    this.run = `${name} ${run}`;
    const done = doneBetween(this.world, ends[stage - 1], ends[stage]);
    this.passed = rounds.map((round) => (round === stage ? done : Number(round < stage)));
    if (stage === this.stage && !isNew) return;
    const isAnew = isNew || stage < this.stage;
    if (isAnew || stage < 2) {
      this.boards = [];
      this.closing = undefined;
      this.deeds.clear();
      for (const player of this.world.players.values())
        Object.assign(recordOf(player), { isJoin: false, personalRecord: false, gangRecord: false, fightCount: 0 });
    }
    const before = isAnew ? 1 : this.stage;
    this.stage = stage;
    if (stage < 2) return;
    if (!this.boards.length) this.seat();
    if (stage === 8) this.closing = { seats: seatsNow(this.world), fighters: this.fighters, guilds: this.guilds };
    for (const player of this.world.players.values()) recordOf(player).isJoin = this.isJoinedBy(player);
    for (const [round, at] of rounds.entries()) if (at >= before && at < stage) this.end(round);
    // Also after a pause in which nobody was there.
    if (pauses.some((pause) => pause > before && pause <= stage)) for (const board of this.boards) board.begin();
    if (rounds.includes(stage)) this.giveHands();
  }

  /**
   * Guilds of players come first; four of them share a board. Nobody sits there alone: the last guild is not admitted, or
   * gets company when there are players in it.
   */
  private seat() {
    const isPlayed = ({ members }: Guild) => !members.every(isNeighbour);
    const left = this.guilds.toSorted((a, b) => Number(isPlayed(b)) - Number(isPlayed(a)));
    for (let level = 3; left.length > 1; level--) {
      const size = left.length === 5 && isPlayed(left[4]) ? 3 : 4;
      this.boards.push(new Board(this.world, left.splice(0, size), Math.max(level, 1)));
    }
    // Whoever is not admitted wins nothing; the others have been there from the start.
    this.deeds.clear();
    for (const { members } of this.boards.flatMap(({ guilds }) => guilds))
      for (const member of members) this.deedsOf(member).since = rounds.map(() => 0);
  }

  /** The players hear how it was. */
  private end(round: number) {
    for (const player of this.players)
      push(player, { chessWarNotifyStageScoreInfo: { stage: round + 1, info: this.resultOf(player, round) } });
  }

  resultOf(player: Player, round: number) {
    const { beaten } = this.deedsOf(player);
    return {
      num: beaten[round],
      personScore: this.scoreOf(player, round),
      gangScore: this.guildScore(guildNow(player)!, round),
    };
  }

  giveHands() {
    this.nextReset = this.world.now() + rest;
    for (const player of this.players) {
      this.deedsOf(player).hands = hands;
      recordOf(player).fightCount = hands;
      push(player, { chessWarNotifyFightCount: { fightCount: hands, nextResetTime: long(this.nextReset) } });
    }
  }

  /** Who plays, in the guilds that take part. */
  get players() {
    return [...this.world.players.values()].filter((player) => this.boardOf(guildNow(player)));
  }

  win(player: Player, deed: number) {
    const { value } = rowOf(deed);
    this.add(player, value);
    if (deed !== deeds.lost) this.deedsOf(player).beaten[this.round]++;
    return value;
  }

  add(player: Player, points: number) {
    const { score } = this.deedsOf(player);
    const { id } = guildNow(player)!;
    const own = score.get(id) ?? [0, 0, 0];
    own[this.round] += points;
    score.set(id, own);
  }
}

/** What his client knows of it from the login on. */
function recordOf({ allinfo }: Player) {
  allinfo.chessWarInfo ??= {};
  return allinfo.chessWarInfo;
}

function isNeighbour({ world, id }: Player) {
  return neighbours(world).has(id);
}

function guildNow({ world, allinfo }: Player) {
  const { gang } = allinfo.gangdata;
  return gang && guilds(world).get(number(gang.id));
}

const wars = store((world: World) => new War(world));

function warOf({ world }: Player) {
  const war = wars(world);
  war.follow();
  return war;
}

/** Refuses who does not take part, or comes at the wrong time. */
function entrance(player: Player, isOpen: (stage: number) => boolean, reason: number) {
  const war = warOf(player);
  const guild = guildNow(player) ?? fail(noGuild);
  const board = war.boardOf(guild) ?? fail('ErrChessWarNotEnough');
  if (!isOpen(war.stage)) fail(reason);
  return { war, guild, board, team: board.teamOf(guild) };
}
const atBoard = (player: Player) => entrance(player, (stage) => rounds.includes(stage), notFighting);
const atArraying = (player: Player) =>
  entrance(player, (stage) => stage > 1 && stage < 8 && !rounds.includes(stage), notPreparing);

const scoresOf = (war: War, board: Board) =>
  board.guilds.map((guild, i) => ({
    id: guild.gang.id,
    score: war.guildScore(guild),
    name: guild.gang.name,
    teamId: i + 1,
    surplusNum: board.left(i + 1),
    serverName: guild.serverName,
  }));

/** What the player sees once he, or somebody else, has moved. */
function newsFor(
  war: War,
  board: Board,
  team: number,
  before: ReturnType<Board['preyOf']>,
  moved?: ReturnType<Board['at']>,
) {
  return {
    info: board.viewOf(team, before, moved),
    scores: scoresOf(war, board),
    isAllClear: board.isCleared(team),
  };
}

/** Tells the players at the board what becomes of a place; gives what each guild could attack before. */
function change(war: War, board: Board, place: ReturnType<Board['at']>, act: () => void, mover?: Player) {
  const before = board.guilds.map((_, i) => board.preyOf(i + 1));
  act();
  for (const [i, guild] of board.guilds.entries())
    for (const player of guild.members)
      if (player !== mover && player.isInGame)
        push(player, { chessWarNotifyBattle: newsFor(war, board, i + 1, before[i], place) });
  return before;
}

/** The same for a move; gives the news for one who has made it. */
function move(war: War, board: Board, place: ReturnType<Board['at']>, mover: Player, act: () => void) {
  const before = change(war, board, place, act, mover);
  const team = board.teamOf(guildNow(mover)!);
  return newsFor(war, board, team, before[team - 1], place);
}

/** Who has left his guild stands for it no more. */
function stepDown(war: War, player: Player) {
  for (const board of war.boards)
    for (const place of board.placesOf()) {
      if (place.holder !== player || board.teamOf(guildNow(player)!) === place.team) continue;
      const leave = () => {
        place.holder = undefined;
      };
      if (rounds.includes(war.stage)) change(war, board, place, leave);
      else leave();
    }
}

function countsOf(war: War, player: Player): GamerChessWarBattleS2C {
  const { hands: fightCount } = war.deedsOf(player);
  recordOf(player).fightCount = fightCount;
  return {
    gangScore: war.guildScore(guildNow(player)!),
    personalScore: war.scoreOf(player),
    fightCount,
    nextResetTime: long(war.nextReset),
  };
}

const masterOf = ({ members, gang }: Guild) => members.find(({ id }) => id === gang.masterid);

const placeIn = <T>(list: readonly T[], one: T | undefined) => (one ? list.indexOf(one) + 1 : 0);

function ranking(war: War) {
  return war.fighters.map(
    ({ player, score }, i): RankDataDTO => ({
      id: player.id,
      rank: i + 1,
      score: long(score),
      info: personOf(player),
      serverName: (guildNow(player) ?? player).serverName,
    }),
  );
}

const guildRanking = (war: War) =>
  war.guilds.map((guild, i) => ({
    id: guild.id,
    rank: i + 1,
    score: long(war.guildScore(guild)),
    serverName: guild.serverName,
    gangName: guild.gang.name,
    flag: guild.gang.flag,
    battlefieldType: war.boardOf(guild)?.level,
  }));

function ranksOf(player: Player, war = warOf(player)) {
  const [members, gangs] = [ranking(war), guildRanking(war)];
  const guild = war.standsFor(player)?.guild;
  const myGangRank = gangs.find(({ id }) => id === guild?.id);
  return { members, gangs, myRank: members.find(({ id }) => id === player.id), myGangRank };
}

/** What his own place is worth, or that of his guild; once. */
function claim(player: Player, war: War, isPersonal: boolean): Items {
  const own = war.deedsOf(player);
  const { myRank, myGangRank } = ranksOf(player, war);
  const rank = (isPersonal ? myRank : myGangRank)?.rank;
  if (!rank || (isPersonal ? own.hasPersonal : own.hasGuild)) return fail('ErrTaskNotFinished');
  const seat = war.standsFor(player);
  const row = prizeFor(Config.Data.WeiQiReward, isPersonal ? 1 : seat?.duty === 'GT_Master' ? 3 : 2, rank);
  if (!isPersonal) seat?.guild.winFlags(row.rewards as Items);
  own[isPersonal ? 'hasPersonal' : 'hasGuild'] = true;
  recordOf(player)[isPersonal ? 'personalRecord' : 'gangRecord'] = true;
  return row.rewards as Items;
}

/** The cells and the members whom a change concerns. The others of the guild, who array the same board, see it at once. */
function arrayed(
  mover: Player,
  { board, guild }: ReturnType<typeof atArraying>,
  cells: readonly ReturnType<Board['at']>[],
  people: readonly (Player | undefined)[],
) {
  const news = {
    chessboardInfo: cells.map((cell) => board.cellOf(cell)),
    roleInfo: people.flatMap((one) => (one ? [memberOf(board, one)] : [])),
  };
  for (const member of guild.members) if (member !== mover && member.isInGame) push(member, { chessWarArraying: news });
  return news;
}

const memberOf = (board: Board, player: Player) => ({
  roleInfo: personOf(player),
  isPut: board.placesOf(board.teamOf(guildNow(player)!)).some(({ holder }) => holder === player),
});

/** Everybody chooses for himself, the leaders for all. */
function mayPlace(player: Player, ...people: (Player | undefined)[]) {
  if (leaders.includes(player.allinfo.gangdata.role!.type!)) return;
  if (people.some((one) => one && one !== player)) fail(noRight);
}

export const handlers = {
  chessWarInfo(player) {
    const war = warOf(player);
    const { event, stage } = war;
    const guild = war.standsFor(player)?.guild;
    const { hasPersonal, hasGuild } = war.deedsOf(player);
    const { members, gangs } = stage === 8 ? ranksOf(player) : { members: [], gangs: [] };
    return {
      stage,
      startTime: long(event.start),
      endTime: long(event.end),
      applicationEndTime: long(event.stageEnd),
      rank: placeIn(war.guilds, guild),
      isJoin: stage < 2 ? !!guild : war.isJoinedBy(player),
      personalRecord: hasPersonal,
      gangRecord: hasGuild,
      members: members[0],
      gangs: gangs.slice(0, 3),
      serverName: [...new Set(war.guilds.map(({ serverName }) => serverName))],
      gangNum: war.guilds.length,
    };
  },

  chessWarGangList: (player) => ({ list: warOf(player).guilds.map(guildRecord) }),

  chessWarStageTimeInfo(player) {
    const { ends } = warOf(player).event;
    const [stage3, stage5, stage7] = rounds.map((stageId) => ({
      stageId,
      startTime: long(ends[stageId - 1]),
      endTime: long(ends[stageId]),
    }));
    return { stage3, stage5, stage7 };
  },

  chessWarStageScoreInfo(player) {
    const war = warOf(player);
    if (!war.boardOf(guildNow(player))) fail('ErrChessWarNotEnough');
    const [stage3, stage5, stage7] = rounds.map((stage, i) =>
      stage < war.stage ? war.resultOf(player, i) : undefined,
    );
    return { stage3, stage5, stage7 };
  },

  chessWarArrayingInfo(player) {
    const { guild, board, team } = atArraying(player);
    const roleInfo = guild.members.map((member) => memberOf(board, member));
    const chessboardInfo = board.placesOf(team).map((place) => board.cellOf(place));
    return { info: { roleInfo, chessboardInfo, gangName: guild.gang.name, gangId: guild.gang.id, teamId: team } };
  },

  chessWarArraying(player, { x, y, userId, operationType }) {
    const arraying = atArraying(player);
    const { guild, board, team } = arraying;
    const place = board.at(x, y);
    if (place.team !== team || place.isHome) fail(badPlace);
    const before = place.holder;
    const member = operationType === 1 ? guild.members.find(({ id }) => id === userId) : undefined;
    if (operationType === 1 && !member) fail(hasLeft);
    mayPlace(player, before, member);
    if (member && memberOf(board, member).isPut) fail(isPut);
    place.holder = member;
    return arrayed(player, arraying, [place], [before, member]);
  },

  chessWarArrayingExchange(player, { startX, startY, endX, endY }) {
    const arraying = atArraying(player);
    const { board, team } = arraying;
    const [from, to] = [board.at(startX, startY), board.at(endX, endY)];
    if (from.team !== team || to.team !== team || from.isHome || to.isHome) fail(badPlace);
    mayPlace(player, from.holder, to.holder);
    [from.holder, to.holder] = [to.holder, from.holder];
    return arrayed(player, arraying, [from, to], []);
  },

  chessWarFightInfo(player) {
    const { war, guild, board, team } = atBoard(player);
    return {
      ...countsOf(war, player),
      info: board.viewOf(team),
      scores: scoresOf(war, board),
      serverName: guild.serverName,
      gangId: guild.gang.id,
      gangName: guild.gang.name,
      flag: guild.gang.flag,
      battlefieldType: board.level,
      isAllClear: board.isCleared(team),
    };
  },

  /** Places that nobody holds fall at once, a flag is defended by the leader of its guild. */
  chessWarBattle(player, { x, y }) {
    const { war, board, team } = atBoard(player);
    const place = board.at(x, y);
    const own = war.deedsOf(player);
    if (!own.hands) fail(noHands);
    if (!board.preyOf(team).has(place)) fail(cannotAttack);
    own.hands--;
    const defender = place.isHome ? masterOf(board.guilds[place.team - 1]) : place.holder;
    const battle = defender && duel(player.world, fighterOf(player), fighterOf(defender), 'BT_CHESS_WAR');
    const isWin = !battle || !!battle.win;
    const deed = !isWin ? deeds.lost : place.isHome ? deeds.flag : defender ? deeds.held : deeds.free;
    const winScore = war.win(player, deed);
    const news = move(war, board, place, player, () => {
      place.isBeaten = isWin;
    });
    const rewards = rewardsOf(player, rowOf(deed).rewards);
    return { battle, isWin, winScore, gainScore: winScore, rewards, ...countsOf(war, player), ...news };
  },

  chessWarEmptyBattle(player) {
    const { war, board, team } = atBoard(player);
    const own = war.deedsOf(player);
    if (!own.hands) fail(noHands);
    if (!board.isCleared(team)) fail(cannotAttack);
    own.hands--;
    const winScore = war.win(player, deeds.box);
    const rewards = rewardsOf(player, rowOf(deeds.box).rewards);
    const news = { scores: scoresOf(war, board), isAllClear: true };
    return { isWin: true, winScore, gainScore: winScore, rewards, ...countsOf(war, player), ...news };
  },

  chessWarRank: (player) => ranksOf(player),

  chessWarMyRankInfo(player) {
    const { myRank, myGangRank } = ranksOf(player);
    const duties = ['Nil', 'GT_None', 'GT_Elite', 'GT_Assistant', 'GT_Master'];
    return { myRank, myGangRank, duty: duties.indexOf(warOf(player).standsFor(player)?.duty ?? 'Nil') };
  },

  /** Once each for the player's own place and for that of his guild. */
  chessWarAward(player, { awardType = 0 }) {
    const war = warOf(player);
    if (war.stage !== 8) fail(notFighting);
    return { awardType, rewards: rewardsOf(player, claim(player, war, awardType === 1)) };
  },
} satisfies Handlers;

export function over(player: Player, event: EventName, isLast: boolean) {
  const war = wars(player.world);
  if (!isLast || !['chessWar', 'chessWarFirst'].includes(event) || !war.boards.length) return;
  const letter = { subject: '珍珑棋局之赏', context: '棋局已散，你没来得及领的赏物，都在这里。' };
  sendOn(player, letter, ...[true, false].map((isPersonal) => () => claim(player, war, isPersonal)));
}

/** Who comes in the middle of a round hears what he can do in it. */
export function enter(player: Player) {
  const war = warOf(player);
  if (!rounds.includes(war.stage) || !war.boardOf(guildNow(player))) return;
  recordOf(player).isJoin = true;
  const { fightCount, nextResetTime } = countsOf(war, player);
  push(player, { chessWarNotifyFightCount: { fightCount, nextResetTime } });
}

/** The guild of this moment counts, until the last round is over. */
export function changedGuild(player: Player) {
  const war = warOf(player);
  if (war.stage < 2) return;
  war.changeHome(player);
  stepDown(war, player);
  recordOf(player).isJoin = war.isJoinedBy(player);
  push(player, { chessWarInfo: handlers.chessWarInfo(player) });
  enter(player);
}

/** While somebody is there he sees the others move. What they win comes by the clock, whether or not anybody looks. */
export function live(world: World) {
  const war = wars(world);
  war.follow();
  if (!rounds.includes(war.stage)) return;
  if (world.now() >= war.nextReset) war.giveHands();
  if (world.now() % pace) return;
  for (const board of war.boards)
    if (board.guilds.some(({ members }) => members.some(({ isInGame }) => isInGame))) moveSomebody(war, board, world);
}

function moveSomebody(war: War, board: Board, world: World) {
  const guild = world.oneOf(board.guilds);
  const movers = guild.members.filter(isNeighbour);
  const prey = [...board.preyOf(board.teamOf(guild))].filter(({ isHome }) => !isHome);
  if (!movers.length || !prey.length) return;
  const mover = world.oneOf(movers);
  const place = world.oneOf(prey);
  const isWin = !place.holder || world.random() < 0.6;
  move(war, board, place, mover, () => {
    place.isBeaten = isWin;
  });
}

/** A round goes on, and the player's guild is in it. */
function bringToBoard(player: Player) {
  const { world } = player;
  const { event } = wars(world);
  if (!guildNow(player)) [...guilds(world).values()].find(({ isFull }) => !isFull)?.join(player);
  if (!rounds.includes(event.stage)) event.enter(3);
  // A guild that came late waits for the next contest.
  if (!warOf(player).boardOf(guildNow(player))) {
    event.enter(0);
    warOf(player);
    event.enter(3);
  }
  return atBoard(player);
}

const choices: Record<string, (player: Player, at: ReturnType<typeof atBoard>) => void> = {
  hands(player, { war }) {
    war.deedsOf(player).hands = hands;
    const { fightCount, nextResetTime } = countsOf(war, player);
    push(player, { chessWarNotifyFightCount: { fightCount, nextResetTime } });
  },
  score(player, { war }) {
    war.add(player, 200);
  },
  clear(_, { board, team }) {
    for (const place of board.placesOf()) if (place.team !== team) place.isBeaten = true;
  },
  crowd({ world }, { war, board }) {
    for (let i = 0; i < 20; i++) moveSomebody(war, board, world);
  },
  full(_, { board }) {
    board.fill();
  },
};

export const commands: Record<string, Command> = {
  GmChessWar: {
    page: '活动',
    rows: () => [
      {
        name: '棋局',
        tips: '改后重进棋盘',
        choices: [
          ['再来十手', 'hands'],
          ['加二百分', 'score'],
          ['清空别家', 'clear'],
          ['众人落子', 'crowd'],
          ['处处有人', 'full'],
        ],
      },
    ],
    run: (player, what) => known(choices[what])(player, bringToBoard(player)),
  },
};
