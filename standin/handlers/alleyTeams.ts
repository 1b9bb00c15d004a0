/** Teams of the bronze-men alley: who leads, who wants to join, and whom the team has marked. */
import type { TongRenXiangBattleDTO } from '../../src/proto/server';
import {
  countTokens,
  fights,
  infoOf,
  memberOf,
  mustBeStage,
  mustHaveTeam,
  mustLead,
  placeOf,
  recordOf,
  stageOf,
  Team,
  teamById,
  teamOf,
  teamRanking,
  teamSize,
  teams,
  tell,
  tokensOf,
} from '../alley';
import { guardOf, lootOf, rob, strike } from '../alleyFights';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  long,
  nameFor,
  number,
  type Player,
  push,
  spend,
  type World,
} from '../game';
import { neighbours } from '../neighbours';

const refusals = {
  inTeam: 866,
  isFull: 869,
  noApplicant: 871,
  cannotDisband: 872,
  cannotLeave: 873,
  leaderStays: 874,
  noMark: 880,
  noHelpLeft: 881,
  isBeaten: 882,
  isStanding: 883,
};
const ingots = 4010020;
const nextTeamPrice = 4;
/** Teams form in the first stage; later nobody leaves his own. */
const forming = 1;
const joining = [1, 2, 3, 4, 5, 6, 7];
/** The type of masters in `BronzeMenEvent`. */
const boss = 2;
const take = 1;
const turnAway = 3;
const [isDone, isElsewhere] = [1, 2];
/** Until the same friend can help again, and between two deeds of neighbours, in seconds. */
const rest = 600;
const pause = 20;
const consideration = 3000;
/** Seconds from one robbery to the next, and from one call for help to the next. */
const raids = 1200;
const calls = 900;

/** Later the teams stay as they are. */
const mustBeForming = ({ world }: Player, refusal: number) => stageOf(world) === forming || fail(refusal);

const own = (player: Player) => {
  const team = mustHaveTeam(player);
  const rank = placeOf(teamRanking(player.world), team);
  return { teamInfo: team.infoFor(player), rank, tongRenLing: long(team.tokens) };
};

/** Teams that nobody leads who plays let in whom they like: everybody, after a while. */
function knock(player: Player, team: Team) {
  team.applicants.push(player);
  team.isAsked = true;
  if (!team.isMinded) return push(team.leader, { tongRenXiangNotifyApplyTeam: {} });
  const isFree = () => team.applicants.includes(player) && !teamOf(player);
  const answer = () => isFree() && team.members.length < teamSize && team.join(player);
  setTimeout(answer, consideration).unref();
}

const markOf = (team: Team, owner?: number) => team.marks.find(({ baseRole }) => baseRole!.id === owner);

/** He has helped against this one a moment ago. */
const isTired = ({ id, world }: Player, { helpInfo }: TongRenXiangBattleDTO) =>
  helpInfo!.some((each) => each.id === id && !world.isReached(number(each.num)));

/** Fights for a friend, with whose strength it may be: the helper gets the prize, the friend his own on the board. */
function help(player: Player, team: Team, mark: TongRenXiangBattleDTO, strength = player) {
  const battle = strike(strength, mark);
  mark.helpInfo = mark.helpInfo!.filter(({ id }) => id !== player.id);
  mark.helpInfo.push({ id: player.id, num: long(player.world.now() + rest) });
  const rewards = mark.isKill ? lootOf(player, mark) : [];
  team.tellMarks();
  return { battle, rewards };
}

export const handlers = {
  tongRenXiangCreateTeam(player, { teamName = '' }) {
    mustBeStage(player, ...joining);
    const others = [...teams(player.world).values()].map((team) => team.name);
    const name = nameFor(teamName, 6, others);
    if (teamOf(player)) fail(refusals.inTeam);
    const record = recordOf(player);
    if (record.createStatus) spend(player, [[ingots, Config.getBronzeMenConst(nextTeamPrice)!.value]]);
    record.createStatus = true;
    new Team(player, name);
    return { playerInfo: infoOf(player), ...own(player) };
  },

  tongRenXiangTeamList: (player) => ({
    teams: [...teams(player.world).values()].map((team) => team.infoFor(player)),
  }),
  tongRenXiangTeamInfo: (player, { teamId }) => ({ teamInfo: teamById(player.world, teamId).infoFor(player) }),
  tongRenXiangMyTeamInfo: own,

  tongRenXiangApplyJoinTeam(player, { teamId }) {
    mustBeStage(player, ...joining);
    const team = teamById(player.world, teamId);
    if (teamOf(player)) fail(refusals.inTeam);
    if (team.members.length >= teamSize) fail(refusals.isFull);
    if (!team.applicants.includes(player)) knock(player, team);
    return {};
  },

  tongRenXiangApplyJoinTeamList(player) {
    const team = mustLead(player);
    team.isAsked = false;
    return { roles: team.applicants.map(memberOf) };
  },

  tongRenXiangTeamOperation(player, { gid, operationType }) {
    const team = mustLead(player);
    const { applicants } = team;
    if (operationType === turnAway) applicants.length = 0;
    if (operationType !== take) return { roles: applicants.map(memberOf) };
    const applicant = applicants.find(({ id }) => id === gid) ?? fail(refusals.noApplicant);
    const isFree = !teamOf(applicant);
    if (isFree) team.join(applicant);
    else applicants.splice(applicants.indexOf(applicant), 1);
    return { roles: applicants.map(memberOf), status: isFree ? isDone : isElsewhere };
  },

  tongRenXiangKickTeam(player, { gid }) {
    const team = mustLead(player);
    mustBeForming(player, refusals.cannotLeave);
    const member = team.members.find(({ id }) => id === gid && id !== player.id) ?? fail('ErrParam');
    team.leave(member);
    return { playerInfo: infoOf(player) };
  },

  tongRenXiangQuitTeam(player) {
    const team = mustHaveTeam(player);
    if (team.leader === player) fail(refusals.leaderStays);
    mustBeForming(player, refusals.cannotLeave);
    team.leave(player);
    return { playerInfo: infoOf(player) };
  },

  tongRenXiangDisbandTeam(player) {
    const team = mustLead(player);
    mustBeForming(player, refusals.cannotDisband);
    team.disband();
    return {};
  },

  tongRenXiangMarkList: (player) => ({ marks: teamOf(player)?.marks }),

  tongRenXiangHelpBattle(player, { gid }) {
    mustBeStage(player, ...fights);
    const team = mustHaveTeam(player);
    const record = recordOf(player);
    const mark = markOf(team, gid) ?? fail(refusals.noMark);
    if (mark.isKill) fail(refusals.isBeaten);
    if (!record.helpNum || isTired(player, mark)) fail(refusals.noHelpLeft);
    record.helpNum!--;
    const { battle, rewards } = help(player, team, mark);
    return { playerInfo: infoOf(player), battle, rewards, marks: team.marks };
  },

  tongRenXiangMarkAwardReceive(player) {
    const team = mustHaveTeam(player);
    const mark = markOf(team, player.id) ?? fail(refusals.noMark);
    if (!mark.isKill) fail(refusals.isStanding);
    if (mark.isAward) fail('ErrRewardDrawn');
    mark.isAward = true;
    const rewards = lootOf(player, mark, true);
    team.tellMarks();
    return { playerInfo: infoOf(player), marks: team.marks, rewards };
  },
} satisfies Handlers;

/** Whoever has asked while the leader was away still waits for him. */
export function enter(player: Player) {
  const team = teamOf(player);
  if (team?.leader === player && team.isAsked && team.applicants.length)
    push(player, { tongRenXiangNotifyApplyTeam: {} });
}

/** Neighbours knock at teams that players lead, and help where they are called. */
export function live(world: World) {
  const time = world.now();
  if (time % pause || !joining.includes(stageOf(world))) return;
  for (const team of teams(world).values()) {
    const friends = team.members.filter(({ id }) => neighbours(world).has(id));
    if (friends.length === team.members.length) continue;
    if (fights.includes(stageOf(world))) {
      const players = team.members.filter((member) => !friends.includes(member));
      helpPlayers(team, friends, time / pause);
      if (!(time % raids)) raid(inTurn(players.filter(tokensOf), time / raids));
      if (!(time % calls)) callForHelp(team, friends, inTurn(players, time / calls)!);
    }
    if (!team.isMinded && team.members.length + team.applicants.length < teamSize) {
      const free = [...neighbours(world).values()].filter((one) => !teamOf(one) && !team.applicants.includes(one));
      knock(free[(team.id * 31 + team.members.length * 7) % free.length], team);
    }
  }
}

const inTurn = <T>(all: readonly T[], turn: number): T | undefined => all[turn % all.length];

/** Neighbours are as strong as whom they help: he never waits in vain. */
function helpPlayers(team: Team, friends: readonly Player[], turn: number) {
  const { players } = team.leader.world;
  const waiting = team.marks.filter(({ isKill, baseRole }) => !isKill && players.has(baseRole!.id!));
  const mark = inTurn(waiting, turn);
  const helper = mark && friends.find((friend) => !isTired(friend, mark));
  if (helper) help(helper, team, mark, players.get(mark.baseRole!.id!));
}

/** A neighbour has met a master who is too strong for him, where the player is just now. */
function callForHelp(team: Team, friends: readonly Player[], player: Player) {
  const isWaiting = ({ id }: Player) => team.marks.some(({ baseRole, isKill }) => baseRole!.id === id && !isKill);
  const friend = friends.find((each) => !isWaiting(each));
  const { realmId, configId } = recordOf(player);
  const master = Config.Data.BronzeMenEvent.find(
    (event) => event.type === boss && event.realmId === realmId && event.levelId === configId,
  );
  if (friend && master) team.mark(friend, guardOf(master.id));
}

/** Somebody of another team takes some of what a player has won. */
function raid(victim?: Player) {
  const robber = victim && [...teams(victim.world).values()].find(({ isMinded }) => isMinded)!.leader;
  if (robber) rob(victim, robber, Math.ceil(tokensOf(victim) / 10));
}

export const commands: Record<string, Command> = {
  /** Somebody in the team asks for help against the master of the first court. */
  GmAlleyMark: {
    page: '活动',
    rows: () => [
      {
        name: '铜人巷求援',
        tips: '队友、自己各标一名镇关',
        choices: [
          ['队友求援', 'friend'],
          ['自己求援', 'own'],
          ['已击败', 'won'],
        ],
      },
    ],
    run(player, whose) {
      const team = teamOf(player) ?? new Team(player, '试炉队');
      const free = () => [...neighbours(player.world).values()].find((one) => !teamOf(one))!;
      if (whose === 'friend' && team.members.length < 2) team.join(free());
      const owner = whose === 'friend' ? team.members.find((member) => member !== player)! : player;
      const { id } = Config.Data.BronzeMenEvent.find(
        ({ type, realmId }) => type === boss && realmId === recordOf(player).realmId,
      )!;
      team.mark(owner, { ...guardOf(id), isKill: whose === 'won' });
      tell(player);
    },
  },
  /** Another team robs the player's. */
  GmAlleyRaid: {
    page: '活动',
    rows: () => [{ name: '铜人巷遇劫', choices: [['被劫一回', '1']] }],
    run(player) {
      if (!teamOf(player)) new Team(player, '试炉队');
      if (!tokensOf(player)) countTokens(player, 30);
      raid(player);
    },
  },
};
