/** What players do in the gambling of the crickets. */
import { arrange } from '../cricketLineup';
import type { EventName } from '../events';
import {
  challenge,
  challengeToken,
  changedGuild,
  fight,
  infoOf,
  live,
  logOf,
  match,
  mustBeAt,
  mustBeIn,
  ownOf,
  raise,
  ranking,
  refusals,
  reports,
  score,
  stages,
  standsFor,
  teamsNow,
  tell,
} from '../gambling';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  long,
  noPlace,
  number,
  numberIn,
  type Player,
  prizeFor,
  rewardsOf,
  spend,
} from '../game';
import { sendOn } from './mail';

/**
 * Answers the requests of the cricket gambling and pays out its prizes. Requests that change
 * something work on the record that ownOf gives and send it back as playerInfo. The three claim
 * functions mark prizes as drawn in that record and only return the items: the handlers turn them
 * into rewards through rewardsOf, while over hands the same functions to sendOn when the event
 * closes. Since both ways share the marks, nothing drawn by hand comes again by letter.
 */
export { changedGuild, live };

const pass = 12430;
const famous = 10_000;
/**
 * These select the prize rows by type; personal is also the awardType by which a request asks for
 * the player's own prize, and other values mean the guild's.
 */
const [personal, ofLeaders, ofMembers] = [1, 3, 2];

/** What his own place is worth, or that of his guild; once. */
function claimPlace(player: Player, isPersonal: boolean): Items {
  const own = ownOf(player);
  const record = isPersonal ? 'personalRecord' : 'gangRecord';
  const rank = (isPersonal ? own.personRank : own.gangRank) ?? fail(noPlace);
  // The mark sits in the player's own record, so members of one guild draw the guild prize
  // separately, each of them once.
  if (own[record]) fail('ErrRewardDrawn');
  const type = isPersonal ? personal : own.isLeader ? ofLeaders : ofMembers;
  const row = prizeFor(Config.Data.CricketFightReward, type, rank);
  // Set only after the row has been looked up, so a lookup that throws leaves the prize to be
  // claimed later.
  own[record] = true;
  if (!isPersonal) standsFor(player)?.guild.winFlags(row.rewards as Items);
  return row.rewards as Items;
}

/** All tasks that are done. */
function claimTasks(player: Player): Items {
  // The filter copies the list but not the tasks in it, so setting drawed below changes the
  // player's record itself. A task without progress counts as 0.
  const done = (ownOf(player).task ?? []).filter(
    ({ taskId, progress = 0, drawed }) => !drawed && progress >= Config.getCricketFightTask(taskId!)!.needNum,
  );
  if (!done.length) fail('ErrTaskNotFinished');
  for (const task of done) task.drawed = true;
  return done.flatMap(({ taskId }) => Config.getCricketFightTask(taskId!)!.award) as Items;
}

/** All steps that the points have reached, on both sides. */
function claimSteps(player: Player): Items {
  const own = ownOf(player);
  const reached = Config.Data.CricketFightBP.filter(({ score }) => score <= number(own.score));
  // Free and paid steps have separate marks. With steps 1 to 5 reached, a free mark of 3 and no
  // paid mark, a payer gets the free awards of 4 and 5 and the paid ones of 1 to 5.
  const free = reached.filter(({ id }) => id > (own.baseMaxAwardId ?? 0));
  const paid = own.isPay ? reached.filter(({ id }) => id > (own.superMaxAwardId ?? 0)) : [];
  if (!free.length && !paid.length) fail('ErrRewardDrawn');
  // There is at least one reached step here, or the line above would have refused. Taking the last
  // as the new mark needs a table in ascending order of id.
  own.baseMaxAwardId = reached.at(-1)!.id;
  // Without the pass the paid mark stays where it is, so buying it later still brings the paid
  // awards of steps passed before.
  if (own.isPay) own.superMaxAwardId = own.baseMaxAwardId;
  return [...free.flatMap(({ baseAwards }) => baseAwards), ...paid.flatMap(({ superAwards }) => superAwards)] as Items;
}

export const handlers = {
  cricketGamblingInfo: (player) => ({ playerInfo: ownOf(player), serverInfo: infoOf(player) }),

  cricketGamblingArraying(player, { cricketId, position }) {
    mustBeIn(player);
    const own = ownOf(player);
    if (own.matchInfo?.length) fail(refusals.begun);
    own.cricketArrayingList = arrange(player, own.cricketArrayingList, cricketId, position);
    return { playerInfo: own };
  },

  cricketGamblingJoinGang: ({ world }) => ({
    gangList: teamsNow(world).map(({ id, gang, serverName }) => ({
      gangId: long(id),
      gangName: gang.name,
      serverName,
    })),
  }),

  cricketGamblingMatch(player) {
    match(player);
    return { playerInfo: ownOf(player) };
  },

  cricketGamblingChallenge(player, { battleIndexId }) {
    challenge(player, battleIndexId);
    spend(player, [[challengeToken, 1]]);
    return { playerInfo: ownOf(player) };
  },

  cricketGamblingMatchRaise(player, { configId = 0 }) {
    const { id, cost, cricketAbility } = known(Config.getCricketFightRaise(configId));
    mustBeIn(player, stages.fight);
    // A raise needs a running match and is refused once matchRaiseLevel is set; these checks stand
    // before spend so that a refusal costs nothing.
    if (!ownOf(player).matchInfo?.length) fail(refusals.over);
    if (ownOf(player).matchRaiseLevel) fail('ErrParam');
    spend(player, cost as Items);
    raise(player, cricketAbility, id);
    return { playerInfo: ownOf(player) };
  },

  cricketGamblingFight(player, { userId = 0 }) {
    mustBeIn(player, stages.fight);
    const { report, score, end } = fight(player, userId);
    return { fightInfo: report, isFight: true, fightScore: score, isEnd: !!end, ...end, playerInfo: ownOf(player) };
  },

  /** Whoever is famous lets his handler fight on, until the crickets or the others are beaten. */
  cricketGamblingAutoFight(player) {
    mustBeIn(player, stages.fight);
    if (number(ownOf(player).score) < famous) fail('ErrParam');
    // Nothing here counts the rounds: the loop ends when fight reports an end, or by the refusal
    // when no foe is left at the head of matchInfo. Reports of single fights are dropped.
    for (;;) {
      const foe = ownOf(player).matchInfo?.[0]?.info?.id ?? fail(refusals.over);
      const { end } = fight(player, foe);
      if (end) return { ...end, playerInfo: ownOf(player) };
    }
  },

  cricketGamblingFightReport: (player, { reportType }) => ({
    record: { recordList: reports(player, reportType === 1) },
  }),
  cricketGamblingFightRecord: (player) => ({ recordList: logOf(player) }),
  cricketGamblingRank: (player) => ranking(player),

  cricketGamblingRankReceive(player, { awardType }) {
    mustBeAt(player, stages.prizes);
    const items = claimPlace(player, awardType === personal);
    return { playerInfo: ownOf(player), rewards: rewardsOf(player, items) };
  },

  cricketGamblingTaskReceive(player) {
    const items = claimTasks(player);
    return { playerInfo: ownOf(player), rewards: rewardsOf(player, items) };
  },

  cricketGamblingBPLaunch(player) {
    const items = claimSteps(player);
    return { playerInfo: ownOf(player), rewards: rewardsOf(player, items) };
  },
} satisfies Handlers;

export function over(player: Player, event: EventName, isLast: boolean) {
  if (event !== 'cricketGambling' || !isLast) return;
  if (!infoOf(player).isJoin && !number(ownOf(player).score)) return;
  const letter = { subject: '促织博戏之赏', context: '斗盆已收，你没来得及领的赏物，都在这里。' };
  // Wrapped as functions because claimPlace throws when there is no place or the prize is drawn;
  // the claims for tasks and steps are passed on unrun for the same reason.
  const places = [true, false].map((isPersonal) => () => claimPlace(player, isPersonal));
  sendOn(
    player,
    letter,
    ...places,
    () => claimTasks(player),
    () => claimSteps(player),
  );
}

export function sold(player: Player, product: number) {
  if (product !== pass) return;
  ownOf(player).isPay = true;
  tell(player);
}

export const commands: Record<string, Command> = {
  GmGambling: {
    page: '促织',
    rows: (player) => [
      {
        name: '博戏积分',
        tips: '一万分起可由人代斗',
        param: `${number(ownOf(player).score)}`,
        choices: [
          ['从头来', '0'],
          ['名手', `${famous}`],
        ],
      },
    ],
    run(player, points) {
      // score takes a difference, not a total: from 4000 points, the choice of 10000 passes 6000,
      // and 0 passes -4000.
      score(player, numberIn(points) - number(ownOf(player).score));
      tell(player);
    },
  },
};
