/** The Martial Arena: whoever wins a duel takes points from the other. */
import type { ArenaLogDTO } from '../../src/proto/server';
import { duel, fighterOf } from '../battle';
import { challengers } from '../challengers';
import { contender, entryOf, residents, some } from '../contenders';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  push,
  spend,
  store,
  type World,
} from '../game';
import { reward } from './mail';
import { hasLifeCard, hasMonthCard } from './tracks';

const offered = 5;
/** Opponents are drawn from so many whose scores are closest. */
const near = 12;
const listed = 100;
/**
 * Older entries are cut off when the player opens the log, not when a new one is written.
 */
const kept = 20;
const [lowestScore, step] = [1000, 12];
/** Somebody steps up against the player after so many seconds. */
const peace = 4 * 3600;
const dailyTokens = 5;
const token = 4020220;

interface Score {
  now: number;
  /** With which the day began. */
  before: number;
}

/**
 * Residents get their scores by their order in the list, the last one 1000 and each before him 12
 * more: three of them start with 1024, 1012 and 1000.
 */
const scores = store((world: World) => {
  const all = residents(world);
  return new Map(
    all.map(({ id }, i): [number, Score] => {
      const now = lowestScore + step * (all.length - 1 - i);
      // The remainder less one is -1, 0 or 1, so some seem to have risen since yesterday and
      // others to have fallen: id 11 gives 77 % 3 - 1 = 1, began 12 points higher and shows a
      // fall.
      return [id, { now, before: now + step * (((id * 7) % 3) - 1) }];
    }),
  );
});

interface Career {
  offers: number[];
  log: ArenaLogDTO[];
}
const records = store((): Career => ({ offers: [], log: [] }));

/** Whoever comes for the first time stands beside those who are as strong. */
function scoreOf({ world, id, role }: Player) {
  // Looking up a score also enters the player: after the first call he is in the map, and from
  // then on he is ranked, can be attacked and gets daily prizes.
  const known = scores(world).get(id);
  if (known) return known;
  const power = number(role.base.power);
  // Takes the first resident in the list's order who is no stronger than the player and copies his
  // score. Whoever is weaker than all of them starts at 1000.
  const weaker = residents(world).find((each) => each.power <= power);
  const now = weaker ? scores(world).get(weaker.id)!.now : lowestScore;
  const score = { now, before: now };
  scores(world).set(id, score);
  return score;
}

function ranking(player: Player) {
  // Must come before the sorting: it enters a newcomer, who would otherwise be missing from the
  // order and get rank 0.
  const { now } = scoreOf(player);
  const order = [...scores(player.world)].sort(([, one], [, other]) => other.now - one.now);
  const datas = order
    .slice(0, listed)
    .map(([id, { now, before }], i) =>
      entryOf(player.world, id, { rank: i + 1, score: long(now), status: Math.sign(now - before) }),
    );
  // The rank comes from the whole order, not from the hundred listed: somebody in place 137 is
  // told 137 though he is not in datas.
  return { datas, score: long(now), rank: order.findIndex(([id]) => id === player.id) + 1 };
}

/** Draws opponents anew, the strongest first. */
function offer(player: Player) {
  const { world, id } = player;
  const { now } = scoreOf(player);
  const distance = ([, score]: [number, Score]) => Math.abs(score.now - now);
  // The twelve closest form the pool, from which five are drawn; so the opponents vary from draw
  // to draw but stay near the player's score.
  const close = [...scores(world)]
    .filter(([other]) => other !== id)
    .sort((one, other) => distance(one) - distance(other))
    .slice(0, near);
  records(player).offers = some(world, close, offered)
    .sort(([, one], [, other]) => other.now - one.now)
    .map(([other]) => other);
}

/**
 * Only ids are stored with the offers; the scores are read anew here, so they are right even after
 * a fight has changed them.
 */
const targets = (player: Player) =>
  records(player).offers.map((id) =>
    entryOf(player.world, id, { score: long(scores(player.world).get(id)!.now), rank: 0 }),
  );

/** What the winner gains and the loser loses: more, the higher the other one stood. */
function settle(winner: Score, loser: Score) {
  // Positive when the winner stood lower. With 1000 against 1100 the gap is 100, the gain 22 and
  // the loss 15. With 1300 against 1000 the gap is -300, the gain stops at 4 and the loss is 3.
  const gap = loser.now - winner.now;
  const gain = Math.round(Math.min(Math.max(12 + gap / 10, 4), 30));
  // Never more than the loser has, so no score falls below zero here.
  const loss = Math.min(Math.round(gain * 0.7), loser.now);
  winner.now += gain;
  loser.now -= loss;
  return { gain, loss };
}

/** The player challenges somebody, and both scores change. */
function fight(player: Player, targetId: number) {
  const { world } = player;
  // These are the stored objects themselves, not copies: settle changes them in place, and the
  // ranking sees it at once.
  const [own, target] = [scoreOf(player), scores(world).get(targetId)!];
  spend(player, [[token, 1]]);
  // Copied out before the duel, because settle overwrites both numbers.
  const before = { myScoreBefore: own.now, targetScoreBefore: target.now };
  const battle = duel(world, fighterOf(player), contender(world, targetId).fighter, 'BT_ARENA');
  const { gain, loss } = battle.win ? settle(own, target) : settle(target, own);
  // Both numbers are told from the player's side. A victory with gain 22 and loss 15 gives 22 and
  // 15; a defeat gives -15 and -22, as the target has gained.
  const [gainScore, targetReduceScore] = battle.win ? [gain, loss] : [-loss, -gain];
  const rival = world.players.get(targetId);
  // Only targets found among the world's players keep a log. A score of 0 there means that the
  // attack was beaten off.
  if (rival) remember(rival, player.id, battle.win ? loss : 0, world.now());
  const rewards = battle.win ? give(player, Config.Data.ConstServer.ywtFightReward as Items) : [];
  return { battle, gainScore, targetReduceScore, rewards, ...before };
}

/** Writes down who attacked the player, and what that cost. */
function remember(player: Player, attackerId: number, score: number, at: number) {
  const { info: attacker } = contender(player.world, attackerId);
  // The time comes in seconds and is stored in milliseconds.
  const log: ArenaLogDTO = { attacker, score, upTime: long(at * 1000), targetid: attackerId };
  records(player).log.push(log);
  push(player, { arenaNotify: { log } });
}

/** Somebody who stands close challenges the player. */
function attack(player: Player, at: number) {
  const { world } = player;
  const own = scoreOf(player);
  // Close means less than 12 * 12 = 144 points away. If nobody is, the attack does not take place.
  const close = residents(world).filter(({ id }) => Math.abs(scores(world).get(id)!.now - own.now) < near * step);
  const [rival] = some(world, close, 1);
  if (!rival) return;
  const { win } = duel(world, rival.fighter, fighterOf(player), 'BT_ARENA');
  // Only a victorious attacker moves points. If the player holds his ground, both scores stay as
  // they were, and the log says 0.
  const loss = win ? settle(scores(world).get(rival.id)!, own).loss : 0;
  remember(player, rival.id, loss, at);
}

/** Nobody knows of those who have never been there. */
export const meet = challengers(
  () => peace,
  (player, time) => scores(player.world).has(player.id) && attack(player, time),
);

export const handlers = {
  arenaRank: ranking,

  arenaTargets(player) {
    // Drawn only when there are none yet, so looking again shows the same opponents; others come
    // by paying for a refresh or after a fight.
    if (!records(player).offers.length) offer(player);
    return { targets: targets(player) };
  },

  arenaRefresh(player) {
    spend(player, [Config.Data.ConstServer.ywtRefreshNeed]);
    offer(player);
    return { targets: targets(player) };
  },

  arenaAttack(player, { targetId = 0 }) {
    // Only those offered can be challenged, which also makes sure that fight finds a score for the
    // target.
    if (!records(player).offers.includes(targetId)) fail('ErrArena_Target_Not_Found');
    const result = fight(player, targetId);
    // Drawn after the fight, so that the new opponents are close to the score the player has now.
    offer(player);
    return { ...result, targets: targets(player), ...ranking(player) };
  },

  arenaLog(player) {
    // Only now: revenge names a place in the list that the player has seen last.
    records(player).log = records(player).log.slice(-kept);
    return { logs: records(player).log };
  },

  arenaDuel(player, { index = 0 }) {
    const entry = records(player).log[index];
    // There is revenge only for an attack that cost points, and only until it succeeds: a lost
    // duel leaves the entry open, at the price of another token.
    if (!entry?.score || entry.dueled) return fail('ErrParam');
    const result = fight(player, entry.targetid!);
    if (result.battle.win) entry.dueled = true;
    return { ...result, index };
  },
} satisfies Handlers;

/** A day's share, as far as the player can hold it; cards let him hold more. */
function drawTokens(player: Player) {
  const cards = Number(hasMonthCard(player)) + 2 * Number(hasLifeCard(player));
  // The cards add up to 0 to 3: 1 for the month card, 2 for the life card. The limit is therefore
  // read from places 1 to 4 of the list.
  const most = Config.Data.ConstServer.ywlNumLimit[1 + cards];
  // With a limit of 10 and 8 in hand he gets 2 instead of 5. Whoever holds more than the limit
  // gets a negative number here, and nothing is given or taken.
  const missing = Math.min(dailyTokens, most - count(player, token));
  if (missing > 0) give(player, [[token, missing]]);
}

export function start(player: Player) {
  drawTokens(player);
}

export function newDay(player: Player) {
  const { world } = player;
  drawTokens(player);
  for (const score of scores(world).values()) score.before = score.now;
  // Asks the map directly, because ranking would enter the player and send a prize to somebody who
  // has never been there.
  if (!scores(world).has(player.id)) return;
  const { rank } = ranking(player);
  reward(player, 'MT_JJC_DAILY', rank, Config.getYwtReward_type(1));
  if (world.isNewWeek) reward(player, 'MT_JJC_WEEKLY', rank, Config.getYwtReward_type(7));
}

export const commands: Record<string, Command> = {
  GmArenaScore: {
    page: '比武',
    rows: (player) => [
      { name: '演武台积分', tips: '自己的积分', param: `${scoreOf(player).now}`, choices: [['榜首', '9999']] },
    ],
    run(player, score) {
      scoreOf(player).now = numberIn(score);
      // The old opponents were close to the old score, so they are drawn again.
      offer(player);
    },
  },
  GmArenaAttack: {
    page: '比武',
    rows: () => [
      {
        name: '演武台来敌',
        tips: '有人上台，向自己挑战',
        choices: [
          ['来一位', '1'],
          ['来三位', '3'],
        ],
      },
    ],
    run(player, times) {
      scoreOf(player);
      // Calls attack directly, without waiting for the hours of peace between challengers.
      for (let i = 0; i < numberIn(times); i++) attack(player, player.world.now());
    },
  },
};
