/** The trial in the cave: arts are tried on its guards, once a day each, for a token. */
import { type EventName, events, mustBeHeld } from '../events';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  type Items,
  long,
  type Player,
  push,
  rewardsOf,
  spend,
  store,
} from '../game';
import { contestFor, wonSoFar } from '../standings';
import { leftBehind, reward, sendOn } from './mail';
import { beginTasks, leftOf } from './tasks';

/**
 * Keeps a record for each player of score, targets, arts used and payments, and pays out what it
 * earns. Reads go through trials, which clears the record once a new run is open. An attack spends
 * a token, and its score feeds the contest with the neighbours. Tokens come back only when rested
 * runs, as moLiInfo makes it do. The rank is paid by newDay after the event has closed, unclaimed
 * payment rewards by over.
 */
const group = 10;
const activity = 30130;
const passed = 1;
/** A token comes back by itself, in seconds, up to so many. */
const rest = 3600;
const most = 5;
const targets = 3;
/** Of the best neighbour, and from one to the next. */
const [best, step] = [3040, 95];

const anew = (player: Player) => ({
  /** The beginning of the run that it belongs to. */
  run: 0,
  score: 0,
  info: newTargets(player),
  used: [] as number[],
  paid: 0,
  lastAccPayAwardId: 0,
  due: 0,
});
const records = store(anew);

/** Nothing is left of the run before. */
function trials(player: Player) {
  const record = records(player);
  const { isOpen, start: run } = events(player.world).moLi;
  // While the event is closed the old record stays, so that its prizes can still be paid. A new
  // run is written into the same object, because callers hold on to it, and run comes last to
  // replace the 0 from anew.
  return isOpen && record.run !== run ? Object.assign(record, anew(player), { run }) : record;
}

const contest = contestFor({
  own: (player) => trials(player).score,
  // With half of the run won, the rival at place 10 has 0.5 * (3040 - 950) = 1045 points.
  rival: (place, { world }, isOver) =>
    Math.round((isOver ? 1 : wonSoFar(world, events(world).moLi)) * (best - step * place)),
});

function newTargets({ world }: Player) {
  const draw = () => world.oneOf(Config.Data.MoLiAtkAward, ({ rate }) => rate);
  // Each draw is independent, so the same id can stand there twice.
  return Array.from({ length: targets }, () => ({ id: draw().id, status: 0 }));
}

const token = () => Config.Data.ConstItemId.MoLiTzl;

/** Tokens that have come back meanwhile. */
function rested(player: Player) {
  const trial = trials(player);
  const now = player.world.now();
  if (count(player, token()) >= most) trial.due = 0;
  else trial.due ||= now + rest;
  // The next token is due an hour after the last due time, not after now, so a long absence brings
  // several. With 3 tokens, due at 1000 and now 4700, one comes for 1000 and one for 4600; that
  // makes 5, and due becomes 0, which means no clock runs.
  while (trial.due && trial.due <= now && count(player, token()) < most) {
    give(player, [[token(), 1]]);
    trial.due = count(player, token()) < most ? trial.due + rest : 0;
  }
  return trial.due;
}

export function start(player: Player) {
  beginTasks(player, group);
  give(player, [[token(), most]]);
}

export function newDay(player: Player) {
  const trial = trials(player);
  trial.used = [];
  // The final place is taken before the score goes back to 0, since the contest reads that score;
  // the 0 also keeps the next day from paying again.
  if (trial.score && !events(player.world).moLi.isOpen) {
    reward(player, 'MT_MOLI_AWARD', contest.final(player), Config.Data.MoLiRankAward);
    trial.score = 0;
  }
  if (events(player.world).moLi.told) sendOn(player, leftBehind, () => leftOf(player, group, activity));
  beginTasks(player, group);
}

export function sold(player: Player, _: number, paid: number) {
  if (events(player.world).moLi.told) trials(player).paid += paid;
}

/** In cents, while the event is held. */
export const paidInTrial = (player: Player) => trials(player).paid;

/** All steps that payments have reached, once. */
function claimForPayments(player: Player): Items {
  const trial = trials(player);
  const open = Config.Data.MoLiLeiPayAward.filter(
    ({ id, recharge_cn }) => id > trial.lastAccPayAwardId && recharge_cn <= trial.paid,
  );
  if (!open.length) fail('ErrRewardDrawn');
  // Only the last id is remembered, so the rows must rise in both id and price. From id 2, a
  // payment that reaches steps 3 and 4 yields both and leaves 4 here.
  trial.lastAccPayAwardId = open.at(-1)!.id;
  return open.flatMap(({ rewards }) => rewards as Items);
}

export const handlers = {
  moLiInfo(player) {
    const { score, info, used, paid, lastAccPayAwardId } = trials(player);
    const { datas: rankList, rank } = contest.list(player);
    const resumeDeadline = rested(player);
    return {
      score: long(score),
      info,
      rank,
      rankList,
      paymentNum: paid,
      todayKungFuList: used,
      resumeDeadline,
      lastAccPayAwardId,
    };
  },

  moLiRefresh(player) {
    mustBeHeld(player, 'MOLI');
    spend(player, [Config.Data.MoLiConst.updateCost]);
    trials(player).info = newTargets(player);
    return { targets: trials(player).info };
  },

  moLiAttack(player, { index = 0, kungFuList = [] }) {
    mustBeHeld(player, 'MOLI');
    const trial = trials(player);
    const target = trial.info[index];
    const award = Config.getMoLiAtkAward(target?.id ?? 0) ?? fail('ErrParam');
    // An art sent twice counts once, also against maxKungfuNum.
    const arts = [...new Set(kungFuList)];
    const known = player.allinfo.skill.skills;
    if (target.status === passed || !arts.length || arts.length > award.maxKungfuNum) fail('ErrParam');
    if (arts.some((art) => trial.used.includes(art) || !known.some(({ tplId }) => tplId === art))) fail('ErrParam');
    // All checks on target and arts stand above, so a refusal by them costs no token.
    spend(player, [[token(), 1]]);
    const rows = arts.map((art) => {
      const { quality } = Config.getKungFu(art)!;
      const rank = known.find(({ tplId }) => tplId === art)?.rank ?? 0;
      return Config.Data.MoLiKungfuQualityRankScore.find((row) => row.quality === quality && row.rank === rank);
    });
    // One roll serves the target and all arts, so they are lucky together: at 0.5, ranges of 100
    // to 200 and 10 to 30 give 150 + 20 = 170. An art without a row adds 0.
    const roll = player.world.random();
    const score = [award, ...rows].reduce(
      (sum, row) => sum + Math.round((row?.scoreMin ?? 0) + roll * ((row?.scoreMax ?? 0) - (row?.scoreMin ?? 0))),
      0,
    );
    trial.used.push(...arts);
    trial.score += score;
    target.status = passed;
    if (trial.info.every(({ status }) => status === passed)) trial.info = newTargets(player);
    const items = give(player, [...(award.rewards as Items), [Config.Data.ConstItemId.MoLiJiF, score]]);
    // Listed after the score was added, so the rank includes this attack.
    const { rank: currRank } = contest.list(player);
    return { currRank, rewards: [{ items }], info: trial.info, attackId: award.id };
  },

  moLiAccPaymentAward(player) {
    const rewards = rewardsOf(player, claimForPayments(player));
    return { lastId: trials(player).lastAccPayAwardId, rewards };
  },
} satisfies Handlers;

export function over(player: Player, event: EventName) {
  const letter = { type: 'MT_ACC_PAY_OVER', context: '灵洞已闭，你还没领的累充之礼，都在这里。' } as const;
  if (event !== 'moLi') return;
  sendOn(player, letter, () => claimForPayments(player));
  sendOn(player, leftBehind, () => leftOf(player, group, activity));
}

export const commands: Record<string, Command> = {
  GmTrial: {
    page: '活动',
    rows: () => [{ name: '考验', tips: '武学都能再试，令牌补满', choices: [['再来', '']] }],
    run(player) {
      trials(player).used = [];
      give(player, [[token(), most]]);
      push(player, { moLiInfo: handlers.moLiInfo(player) });
    },
  },
};
