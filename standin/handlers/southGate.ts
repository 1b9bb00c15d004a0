/** The tournament of crickets at the South Gate, as its players meet it. */
import { arrange, lineupOf } from '../cricketLineup';
import { type Command, Config, fail, type Handlers, numberIn, type Player, push, rewardsOf, spend } from '../game';
import {
  advance,
  careers,
  dayOf,
  endDay,
  fight,
  leftOf,
  meet,
  offer,
  ownOf,
  ranking,
  recordsOf,
  rule,
  season,
  setGroup,
  setScore,
} from '../southGate';
import { leftBehind, sendOn } from './mail';
import { buy } from './shop';

/**
 * Item id of the token that stands for one more fight.
 */
const token = 4010260;
/**
 * Error number for a lineup without crickets.
 */
const noCrickets = 861;
/**
 * The grade of the third opponent on offer; beating him counts as a great victory.
 */
const strong = 3;
/** What tasks count. */
const [fights, victories, greatVictories] = [1, 2, 3];

/**
 * Without a record this is a new empty object, so anything written to it is lost. To change the
 * record, assign to `allinfo` as `GmSouthGate` does.
 */
const infoOf = ({ allinfo }: Player) => allinfo.cricketServerSouthGateInfo ?? {};

/** Only those who take part may do anything, and fight only in season. */
function mustFight(player: Player) {
  const { isOpen, isJoin, stage } = infoOf(player);
  if (!isOpen || !isJoin || stage !== season) fail('ErrCricketSouthGateNotOpen');
}

export const handlers = {
  cricketSouthGateInfo(player) {
    // Looking needs only an open tournament; those who do not take part, or come out of season,
    // get an answer as well.
    if (!infoOf(player).isOpen) fail('ErrCricketSouthGateNotOpen');
    return {
      ...recordsOf(player),
      cricketServerSouthGateInfo: infoOf(player),
      arrayingInfo: player.allinfo.cricketArrayingList,
    };
  },

  cricketSouthGateArraying(player, { cricketId, position }) {
    const { allinfo } = player;
    allinfo.cricketArrayingList = arrange(player, allinfo.cricketArrayingList, cricketId, position);
    return { arrayingInfo: allinfo.cricketArrayingList };
  },

  cricketSouthGateRefreshMatch(player) {
    mustFight(player);
    const own = ownOf(player);
    // Refuses at 0 and also when the number is not set, so the decrement cannot go below zero.
    if (!own.refreshTime) fail('ErrParam');
    own.refreshTime!--;
    offer(player);
    return recordsOf(player);
  },

  cricketSouthGateFight(player, { userId = 0 }) {
    mustFight(player);
    // The grade is the opponent's place among the offers, from 1. Somebody who is not on offer
    // gives -1 + 1 = 0 and is refused.
    const grade = careers(player).offers.indexOf(userId) + 1;
    if (!grade) fail('ErrParam');
    // Checked before a token is bought, so that nobody pays for a fight he cannot start.
    if (!lineupOf(player, player.allinfo.cricketArrayingList).length) fail(noCrickets);
    const own = ownOf(player);
    if (!own.fightTime) {
      // Buys a single token at the shop's price and under its limits. The decrement below counts
      // on `gained` having turned it into a fight on this same record.
      buy(player, Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === token)!, 1);
      push(player, { shopInfo: { logs: player.ShopInfo } });
    }
    own.fightTime!--;
    // Those of the day go first.
    const career = careers(player);
    // `bought` is the part of `fightTime` that came from tokens. With 2 fights of the day and 1
    // bought, the total goes 3, 2, 1, 0 while `bought` stays 1, 1, 1 and drops to 0 only with the
    // last fight.
    career.bought = Math.min(career.bought, own.fightTime!);
    const { report, atkIsWin, score } = fight(player.world, player.id, userId, rule('grades', grade));
    advance(player, fights);
    // Every fight counts for the tasks; a win counts once more, and a win over the third opponent
    // a third time. Only a win brings new opponents: after a defeat the same ones can be tried
    // again.
    if (atkIsWin) {
      advance(player, victories);
      if (grade === strong) advance(player, greatVictories);
      offer(player);
    }
    return { fightInfo: report, score, ...recordsOf(player) };
  },

  cricketSouthGateTask(player, { taskId = 0 }) {
    const { dailyTask = [], weeklyTask = [] } = ownOf(player);
    const task = [...dailyTask, ...weeklyTask].find((each) => each.taskId === taskId) ?? fail('ErrTaskNotFound');
    const { needNum, award } = Config.getSouthGateTask(taskId)!;
    if (task.drawed) fail('ErrTaskRewardDrawn');
    if (!((task.progress ?? 0) >= needNum)) fail('ErrTaskNotFinished');
    // Marked before the answer is put together, so the record sent with the rewards already shows
    // the task as drawn.
    task.drawed = true;
    return { cricketUserSouthGateInfo: ownOf(player), rewards: rewardsOf(player, award) };
  },

  cricketSouthGateRankInfo: (player) => ranking(player),
  cricketSouthGateTopRankInfo: (player) => ranking(player, 6),

  cricketSouthGateFightRecord: (player) => ({ recordList: careers(player).log }),
} satisfies Handlers;

export { meet };

/** A token that is bought is a fight more, until he has fought it. */
export function gained(player: Player, item: number, more: number) {
  // Other items and losses of tokens are ignored. While the tournament is closed, tokens stay in
  // the bag as they are.
  if (item !== token || !infoOf(player).isOpen || more <= 0) return;
  // The tokens are used up at once and live on as fights. Both numbers rise together: `fightTime`
  // is the total, `bought` the share in it that `cricketSouthGateFight` uses up last.
  spend(player, [[token, more]]);
  const own = ownOf(player);
  own.fightTime = (own.fightTime ?? 0) + more;
  careers(player).bought += more;
  push(player, { cricketSouthGateNotifyUserInfo: { cricketUserSouthGateInfo: own } });
}

export function newDay(player: Player) {
  const { isOpen, isJoin, stage } = infoOf(player);
  if (!isOpen || !isJoin) return;
  if (stage === season) endDay(player);
  // Must come before the assignment below: what is left over is read from the daily tasks of the
  // day that has ended.
  sendOn(player, leftBehind, () => leftOf(ownOf(player).dailyTask));
  // Written over the existing record, so fields that `dayOf` does not return keep their values.
  const cricketUserSouthGateInfo = Object.assign(ownOf(player), dayOf(player));
  push(player, { cricketSouthGateNotifyUserInfo: { cricketUserSouthGateInfo } });
}

export const commands: Record<string, Command> = {
  GmSouthGate: {
    page: '促织',
    rows: (player) => [
      {
        name: '南门积分',
        tips: '本季的积分；挑战、换对手、任务也都重新来过',
        param: '0',
        choices: [
          ['从头来', '0'],
          ['榜首', '999'],
        ],
      },
      {
        name: '南门等第',
        tips: '一是地字丙等，六是天字甲等；零是落选',
        param: `group&${infoOf(player).isJoin ? (ownOf(player).currentGroup ?? 1) : 0}`,
        choices: [
          ['落选', 'group&0'],
          ['地字丙等', 'group&1'],
          ['天字甲等', 'group&6'],
        ],
      },
    ],
    run(player, what, group) {
      const { allinfo } = player;
      if (what === 'group') {
        // Anything above 6 becomes 6. With 0 he no longer takes part, and his own record is
        // removed.
        const wanted = Math.min(numberIn(group), 6);
        allinfo.cricketServerSouthGateInfo = { ...infoOf(player), isJoin: !!wanted };
        if (wanted) setGroup(player, wanted);
        else allinfo.cricketUserSouthGateInfo = undefined;
      } else {
        setScore(player, numberIn(what));
        // Without this record, fights, refreshes and tasks start afresh, while the score has been
        // set separately above.
        allinfo.cricketUserSouthGateInfo = undefined;
      }
      recordsOf(player);
    },
  },
};
