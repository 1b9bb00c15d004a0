/** The springs in the desert: each is won once; when enough have been there, everybody gets something. */
import { duel, fighterOf, monster } from '../battle';
import { reachedAt, reachOf } from '../climbers';
import {
  type Command,
  Config,
  fail,
  type Handlers,
  type Items,
  known,
  numberIn,
  type Player,
  push,
  rewardsOf,
  store,
  type World,
} from '../game';
import { neighbours } from '../neighbours';
import { placed, rankingOf } from '../standings';
import { stageAfter } from './stage';

/**
 * Puts the rows into the shape that `reachOf` and `reachedAt` take.
 */
const steps = () => Config.Data.YueYaQuanLevel.map(({ id, monsterId }) => ({ id, monster: monsterId }));

/** The last spring that somebody has won. */
function wonBy(world: World) {
  // Worked out once for the world; the function returned is then called for each player. For
  // neighbours the spring is calculated, for others it is read from their own record, with 0 for
  // none.
  const reach = reachOf(world, steps());
  return (player: Player) =>
    neighbours(world).has(player.id) ? reach(player) : (player.allinfo.yueYaSpringGamerInfo.stageId ?? 0);
}

/** When a player has won each spring. */
const arrivals = store(() => new Map<number, number>());

function arrive(player: Player, last: number) {
  const times = arrivals(player);
  // Fills in every spring up to `last` that has no time yet and leaves known times alone. With 1
  // and 2 known and `last` 4, springs 3 and 4 both get the present moment.
  for (const { id } of steps()) if (id <= last && !times.has(id)) times.set(id, player.world.now());
}

/**
 * Whoever has won a later spring counts as a visitor of all earlier ones.
 */
const visitors = (world: World, stage: number) => placed(world, wonBy(world)).filter(({ score }) => score >= stage);

const countAll = (world: World) => {
  // The list is made once and counted for each spring: scores 5, 3 and 1 give 3 visitors for
  // spring 1, 2 for spring 3 and 1 for spring 4.
  const all = placed(world, wonBy(world));
  return steps().map(({ id }) => ({ configId: id, count: all.filter(({ score }) => score >= id).length }));
};

export function start(player: Player) {
  // The starting point for `tell`, which sends only what differs from these numbers.
  player.allinfo.yueYaSpringStageMemberCount = countAll(player.world);
}

/** Tells the player how many have been at each spring, where that has changed. */
function tell(player: Player, counts = countAll(player.world)) {
  // Taken before the next line replaces it; otherwise nothing would ever seem changed.
  const before = player.allinfo.yueYaSpringStageMemberCount;
  // Each count is copied, because `tellAll` passes the same objects to all players and their
  // records must not share them.
  player.allinfo.yueYaSpringStageMemberCount = counts.map((count) => ({ ...count }));
  for (const [i, count] of counts.entries())
    if (count.count !== before[i]?.count) push(player, { notifyYueYaSpringStageMemberCount: count });
}

function tellAll(world: World) {
  // Counted once for all, as the numbers are the same for everyone.
  const counts = countAll(world);
  for (const player of world.players.values()) tell(player, counts);
}

/** The others have come farther. */
export const newDay = (player: Player) => tell(player);

export const handlers = {
  yueYaSpringFight(player) {
    const { world, allinfo } = player;
    const gamerInfo = allinfo.yueYaSpringGamerInfo;
    // Fails after the last spring, when there is no next row to go to.
    const stage = stageAfter(Config.Data.YueYaQuanLevel, gamerInfo.stageId);
    const battle = duel(world, fighterOf(player), monster(stage.monsterId), 'BT_YUE_YA_SPRING');
    // A defeat changes nothing, and the same spring can be tried again.
    if (!battle.win) return { gamerInfo, battle };
    // Must be set before `tellAll`, since the counts read `stageId`; otherwise this victory would
    // be missing from them.
    gamerInfo.stageId = stage.id;
    arrive(player, stage.id);
    tellAll(world);
    return { gamerInfo, battle, rewards: rewardsOf(player, stage.levelReward as Items) };
  },

  yueYaSpringAward(player, { configId = 0, awardType }) {
    const row = Config.getYueYaQuanLevelReward(configId) ?? fail('ErrParam');
    const gamerInfo = player.allinfo.yueYaSpringGamerInfo;
    const isOwn = awardType === 1;
    // The array itself, not a copy: the push further down marks the reward as drawn in the
    // player's record. The two kinds of reward are kept in separate lists, so one spring can give
    // both.
    const claimed = isOwn ? gamerInfo.stagePersonRank : gamerInfo.stageServerRank;
    if (claimed.includes(configId)) fail('ErrStageRewardDrawn');
    // His own reward needs the spring won by himself; the common one needs `row.limit` visitors,
    // whether or not he is among them.
    const isReached = isOwn
      ? configId <= (gamerInfo.stageId ?? 0)
      : visitors(player.world, configId).length >= row.limit;
    if (!isReached) fail('ErrChapterNotCleared');
    claimed.push(configId);
    const items = (isOwn ? row.stageReward : row.achievementReward) as Items;
    return { gamerInfo, rewards: rewardsOf(player, items) };
  },

  yueYaSpringStageRank({ world }, { configId = 0 }) {
    const row = Config.getYueYaQuanLevelReward(configId) ?? fail('ErrParam');
    const since = reachedAt(world, steps());
    // The noted time is used where there is one; for the rest it is worked out from the climb.
    const timeOf = (player: Player) => arrivals(player).get(configId) ?? since(player, configId);
    // Earliest first, cut at `row.limit`, the same number of visitors that opens the common
    // reward. `visitors` returns a new array, so sorting in place disturbs nobody.
    const first = visitors(world, configId)
      .sort((one, other) => timeOf(one.player) - timeOf(other.player))
      .slice(0, row.limit);
    const userList = first.map(({ player: { role, allinfo } }) => {
      const { id, name, level, realmId, power } = role.base;
      return { id, name, level, realmId, power, skin: allinfo.skin };
    });
    return { userList };
  },

  yueYaSpringRank: (player) => rankingOf(player, wonBy(player.world)),
} satisfies Handlers;

export const commands: Record<string, Command> = {
  GmSetSpring: {
    page: '江湖',
    rows: ({ allinfo }) => {
      const now = `${allinfo.yueYaSpringGamerInfo.stageId ?? 0}`;
      const last = Config.Data.YueYaQuanLevel.at(-1)!.id;
      return [
        {
          name: '月牙泉',
          tips: '饮过第几泉',
          param: now,
          choices: [
            ['未到', '0'],
            ['第四泉', '4'],
            ['只剩一泉', `${last - 1}`],
            ['走遍', `${last}`],
          ],
          now,
        },
      ];
    },
    run(player, stage) {
      // 0 passes without a lookup and means no spring; any other number must be in the table.
      const stageId = numberIn(stage) && known(Config.getYueYaQuanLevel(numberIn(stage))).id;
      // Old times must go first, as `arrive` does not overwrite them. Afterwards all springs up to
      // the chosen one carry the present moment, and both kinds of reward can be drawn again.
      arrivals(player).clear();
      arrive(player, stageId);
      player.allinfo.yueYaSpringGamerInfo = { stageId, stagePersonRank: [], stageServerRank: [] };
    },
  },
};
