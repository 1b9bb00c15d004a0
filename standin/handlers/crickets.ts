/** Crickets: made out of chips, fed, and raised star by star. */
import { cricketOf, grow, hatch, levelLimit } from '../crickets';
import {
  type Command,
  Config,
  count,
  fail,
  give,
  type Handlers,
  known,
  numberIn,
  type Player,
  push,
  spend,
} from '../game';
import { announce } from '../gossip';
import { countPower } from '../power';

const [powder, grass] = [4010250, 4020410];
/**
 * Error codes for refusals that have a message of their own; the others here use ErrParam.
 */
const [unknown, highestLevel, highestStar, tooFewChips] = [854, 855, 856, 857];

/** A cricket that the player has not had. */
export function addCricket(player: Player, id: number) {
  // The cricket itself goes into the player's list, while callers get a copy, so later growth does
  // not alter a reply already made. The push must come before countPower for the newcomer to
  // count.
  const cricket = hatch(id, () => player.world.random());
  player.allinfo.userCricketInfo.push(cricket);
  countPower(player);
  announce(player, 'cricket', id);
  return { ...cricket };
}

export const handlers = {
  cricketSynthesis(player, { cricketId = 0 }) {
    const { starStarUpNeedPropId: chip, composeNeedPropNum: need } = Config.getCricket(cricketId) ?? fail(unknown);
    if (cricketOf(player, cricketId)) fail('ErrParam');
    // Checked ahead of spend so that a shortage of chips is answered with its own code.
    if (count(player, chip) < need) fail(tooFewChips);
    spend(player, [[chip, need]]);
    return { cricketInfo: [addCricket(player, cricketId)] };
  },

  /** One level, or as many as its star allows and the powder is enough for. */
  cricketUpgrade(player, { cricketId, isOneKey }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    const [base, step] = Config.getCricket(cricketId!)!.levelUpNeed;
    const cap = levelLimit(cricket);
    let { level = 0 } = cricket;
    if (level >= cap) fail(highestLevel);
    // The first level goes straight to spend; only further ones, with isOneKey, are checked
    // against the powder first. The upgrade thus stops quietly where the powder runs out.
    do {
      // The price rises with the level being left: with base 10 and step 5, going from level 0 to
      // 2 costs 10 and then 15.
      spend(player, [[powder, base + step * level]]);
      level++;
    } while (isOneKey && level < cap && count(player, powder) >= base + step * level);
    cricket.level = level;
    // The new level must be set before grow, which works on the cricket as it stands.
    return { cricketInfo: { ...grow(cricket) } };
  },

  cricketStar(player, { cricketId }) {
    const cricket = cricketOf(player, cricketId) ?? fail(unknown);
    const { starLevelRange, starStarUpNeedPropId: chip, multiStarUpNeedPropNum } = Config.getCricket(cricketId!)!;
    const { star = 0 } = cricket;
    if (star >= starLevelRange) fail(highestStar);
    // The price is indexed by the star held now, so the first entry pays for the step from 0 to 1.
    if (count(player, chip) < multiStarUpNeedPropNum[star]) fail(tooFewChips);
    spend(player, [[chip, multiStarUpNeedPropNum[star]]]);
    cricket.star = star + 1;
    // Growth is worked out again after the star changes and before the power is counted.
    grow(cricket);
    countPower(player);
    return { cricketInfo: { ...cricket } };
  },
} satisfies Handlers;

/** Somebody has left the parts of a first cricket, and something to feed it. */
export function start(player: Player) {
  if (player.isRich) return;
  // The first row of the table decides which cricket it is; the chips are exactly what
  // cricketSynthesis asks for it.
  const [first] = Config.Data.Cricket;
  give(player, [
    [first.starStarUpNeedPropId, first.composeNeedPropNum],
    [powder, 200],
  ]);
}

const nobody = '';

export const commands: Record<string, Command> = {
  GmCrickets: {
    page: '促织',
    rows: () => [
      {
        name: '虫房',
        tips: '每一种都有，且都在这个星级、到顶的等级',
        param: '3',
        choices: [
          ['一只不剩', nobody],
          ['初得', '0'],
          ['九星', '9'],
          ['三十星', '30'],
        ],
      },
    ],
    run(player, star) {
      // The choice '0' is a non-empty text and so counts as true: it gives every cricket without
      // stars instead of none.
      const stars = star ? numberIn(star) : 0;
      const { Cricket } = Config.Data;
      // The level limit is taken from the first row and used for all kinds.
      const level = known(Cricket[0].multiStarLimitLevel[stars]);
      // The whole list is replaced, so crickets raised before are lost, along with any wash offers
      // on them.
      player.allinfo.userCricketInfo = star
        ? Cricket.map(({ id }) => hatch(id, () => player.world.random(), level, stars))
        : [];
      countPower(player);
      push(player, { addCricketInfo: { cricketInfo: player.allinfo.userCricketInfo } });
    },
  },
  GmCricketFood: {
    page: '促织',
    rows: () => [{ name: '虫粉拨草', tips: '虫粉、拨草，每种促织的碎片，各得这么多', param: '1000' }],
    run(player, much) {
      const more = numberIn(much);
      const chips = Config.Data.Cricket.map(({ starStarUpNeedPropId }) => starStarUpNeedPropId);
      give(
        player,
        [powder, grass, ...chips].map((item) => [item, more]),
      );
    },
  },
};
