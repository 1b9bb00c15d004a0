/** The bronze-men alley: its levels, its ranks, and what a place in them brings. */
import {
  changeOf,
  countTokens,
  fights,
  infoOf,
  memberOf,
  mustBeStage,
  mustHaveTeam,
  placeOf,
  ranking,
  recordOf,
  stageOf,
  Team,
  teamOf,
  teamRanking,
  teamSize,
  teams,
  tell,
} from '../alley';
import { score, token } from '../alleyFights';
import type { EventName } from '../events';
import {
  type Command,
  Config,
  count,
  fail,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  prizeFor,
  rewardsOf,
  spend,
} from '../game';
import { sendOn } from './mail';

/**
 * The refusal for a level that stays closed: one lower than the last level once he stands there,
 * one that does not follow the highest he has opened, or one whose master he has beaten too few
 * times.
 */
const noWay = 877;
const lastLevel = 100_003;
/**
 * The stage in which places are paid out. Points gained in it leave personScore as it is, so the
 * places being claimed do not shift.
 */
const rewards = 8;

const killsOf = (player: Player, tag: number) => number(recordOf(player).bossInfo!.find(({ id }) => id === tag)?.num);

/** Statues make stronger as long as the event lasts, and go with it. */
const isStatue = (item: number) => Config.Data.BronzeMenConst.some(({ type }) => type === item);

/** What he had before he first came does not count, nor what he opens when the places have prizes. */
export function gained(player: Player, item: number, more: number) {
  if (!player.isInGame && !player.main.session) return;
  if (item === token) countTokens(player, more);
  if (item === score && stageOf(player.world) !== rewards) recordOf(player).personScore! += more;
  if (!isStatue(item)) return;
  const { attributeInfo } = recordOf(player);
  const own = attributeInfo!.find(({ id }) => id === item);
  // The stored amount is a long and has to become a number before adding: 3 recorded and 2 more
  // are written back as long(5).
  if (own) own.num = long(number(own.num) + more);
  else attributeInfo!.push({ id: item, num: long(more) });
}

/** What his own place is worth, or with 2 that of his team; once. */
function claim(player: Player, awardType?: number): Items {
  // Both kinds of prize need a team, even the personal one. The check comes first, so a refusal
  // leaves the record untouched.
  mustHaveTeam(player);
  const record = infoOf(player);
  // Flag and place are picked as a pair, so a team prize cannot use up the personal one. Whatever
  // is not 2, undefined included, counts as personal.
  const [taken, place] =
    awardType === 2
      ? (['teamRankAward', record.teamRank!] as const)
      : (['personalRankAward', record.personRank!] as const);
  if (record[taken]) fail('ErrRewardDrawn');
  const row = prizeFor(Config.Data.BronzeMenReward, awardType, place);
  // Set only once the row is found: a refusal before this line leaves the prize open for another
  // try.
  record[taken] = true;
  return row.rewards;
}

/** What a friend has won for him from a master; points and tokens are no use any more. */
function claimMark(player: Player): Items {
  // Marks are found by their owner's id. Without a team there is no mark, and the next line
  // refuses just as it does for a master still standing or a prize already taken.
  const mark = teamOf(player)?.marks.find(({ baseRole }) => baseRole!.id === player.id);
  if (!mark?.isKill || mark.isAward) return fail('ErrRewardDrawn');
  mark.isAward = true;
  return (Config.getBronzeMenEvent(mark.configId!)!.eventAwards as Items).filter(([id]) => id !== token);
}

export const handlers = {
  tongRenXiangInfo: (player) => ({ serverInfo: player.allinfo.tongRenXiangServerInfo, playerInfo: infoOf(player) }),

  /** A level that is new to him has to be opened: by beating the master before it, or by what it costs. */
  tongRenXiangEnter(player, { isCostItem, configId = 0 }) {
    mustBeStage(player, ...fights);
    mustHaveTeam(player);
    const record = recordOf(player);
    // maxConfigId is the furthest level he has opened, configId the one he stands in. Both fall
    // back safely: a missing maxConfigId counts as 0.
    const { maxConfigId: highest = 0, configId: now } = record;
    const level = Config.getBronzeMenLevel(configId) ?? fail('ErrParam');
    // Whoever stands in 100003 cannot go back: asking for 100002 is refused here, though he opened
    // it long ago.
    if (now === lastLevel && configId < now) fail(noWay);
    // Only levels beyond the highest opened one are tested and paid for; those up to it can be
    // entered again at no cost.
    if (configId > highest) {
      const { open1, open2 } = level;
      if (Config.getBronzeMenLevel(highest)!.nextId !== configId) fail(noWay);
      // open2 is a single price, so it is wrapped in a list for spend. open1 is a pair of master
      // and count: with [7, 3], master 7 must have been beaten three times.
      if (isCostItem) spend(player, [open2]);
      else if (killsOf(player, open1[0]) < open1[1]) fail(noWay);
      // Reached only after the price is paid or the kills suffice, so a refused attempt opens
      // nothing.
      record.maxConfigId = configId;
    }
    // Who stood in his way stays behind.
    if (configId !== now) Object.assign(record, { configId, eventId: 0, battleInfo: undefined });
    return { playerInfo: infoOf(player) };
  },

  tongRenXiangRank(player) {
    const people = ranking(player.world);
    const groups = teamRanking(player.world);
    // Only the first fifty are sent, but the player's own place is looked up in the full ranking
    // below: somebody in place 73 still learns his rank.
    const members = people.slice(0, 50).map(({ each, score }, i) => {
      const info = memberOf(each);
      const { id, serverName } = info;
      return { id, rank: i + 1, score: long(score), info, serverName, status: changeOf(each, i + 1) };
    });
    const team = groups.map(({ each, score }, i) => ({
      teamId: each.id,
      rank: i + 1,
      score: long(score),
      teamName: each.name,
      info: memberOf(each.leader),
    }));
    const place = placeOf(people, player);
    const score = long(recordOf(player).personScore!);
    const myRank = place ? { id: player.id, rank: place, score, info: memberOf(player) } : undefined;
    return { members, team, myRank, myTeamRank: team.find(({ teamId }) => teamId === teamOf(player)?.id) };
  },

  tongRenXiangRankAwardReceive(player, { awardType }) {
    mustBeStage(player, rewards);
    // claim marks the prize as taken before rewardsOf hands anything out, so a second request ends
    // in a refusal.
    const items = claim(player, awardType);
    return { playerInfo: recordOf(player), rewards: rewardsOf(player, items) };
  },
} satisfies Handlers;

/**
 * Closes the event for one player: first what he has not claimed goes out by mail, then the
 * event's own items are taken from him.
 */
export function over(player: Player, event: EventName, isLast: boolean) {
  if (event !== 'tongRenXiang' || !isLast) return;
  const letter = { type: 'MT_TONG_REN_XIANG', context: '铜人收势，你没来得及领的赏物，都在这里。' } as const;
  // Wrapped in functions, so that no claim runs on this line, where a refusal for a prize already
  // drawn would stop the clearing up below.
  const places = [1, 2].map((awardType) => () => claim(player, awardType));
  sendOn(player, letter, ...places, () => claimMark(player));
  const record = recordOf(player);
  // Takes no more than the event brought and no more than is left: 5 recorded and 3 held take 3,
  // while 5 recorded and 9 held take 5.
  const statues = record.attributeInfo!.map(({ id = 0, num }) => [id, Math.min(number(num), count(player, id))]);
  spend(player, [...statues, [token, count(player, token)]]);
  // Emptied once the statues are gone, so the same amounts are not taken a second time.
  record.attributeInfo = [];
}

export const commands: Record<string, Command> = {
  GmAlleyTeam: {
    page: '活动',
    rows: (player) => [
      {
        name: '铜人巷队伍',
        tips: '自立一队，或投别人的队',
        choices: [
          ['立队', 'lead'],
          ['入队', 'join'],
          ['离队', 'leave'],
        ],
        now: teamOf(player) ? (teamOf(player)!.leader === player ? 'lead' : 'join') : 'leave',
      },
    ],
    run(player, wish) {
      const team = teamOf(player);
      // Every wish begins by leaving the present team, since a player is in one team at most. A
      // leader cannot simply leave; his team is dissolved.
      if (team?.leader === player) team.disband();
      else team?.leave(player);
      // If no such team has a free seat, room stays undefined and the wish to join leaves him
      // without a team.
      const room = [...teams(player.world).values()].find(
        ({ members, isMinded }) => isMinded && members.length < teamSize,
      );
      if (wish === 'lead') new Team(player, '试炉队').tell();
      if (wish === 'join') room?.join(player);
      tell(player);
    },
  },
  GmAlleyScore: {
    page: '活动',
    rows: (player) => [
      {
        name: '铜人巷积分',
        param: `${recordOf(player).personScore}`,
        choices: [
          ['五千', '5000'],
          ['归零', '0'],
        ],
      },
    ],
    run(player, score) {
      recordOf(player).personScore = numberIn(score);
      tell(player);
    },
  },
  /** The masters before the deeper levels are beaten as often as those ask for. */
  GmAlleyMasters: {
    page: '活动',
    rows: () => [
      {
        name: '铜人巷镇关',
        tips: '巷主已败够次数',
        choices: [
          ['打通', '1'],
          ['重来', '0'],
        ],
      },
    ],
    run(player, beaten) {
      // Levels with an empty open1 have no master before them and are left out.
      const masters = Config.Data.BronzeMenLevel.filter(({ open1 }) => open1.length);
      const record = recordOf(player);
      // The whole list is replaced, not added to: open1 of [7, 3] becomes three victories over
      // master 7, just what tongRenXiangEnter asks for.
      record.bossInfo = Number(beaten) ? masters.map(({ open1: [id, num] }) => ({ id, num: long(num) })) : [];
      // Starting over also closes the levels behind the first one; otherwise they could still be
      // entered without beating anybody.
      if (!Number(beaten))
        Object.assign(record, { maxConfigId: Config.Data.BronzeMenLevel[0].id, configId: 0, eventId: 0 });
      tell(player);
    },
  },
};
