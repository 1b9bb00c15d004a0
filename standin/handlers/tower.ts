/** The tower: every day begins at its foot, but whoever has outgrown the lower floors passes them at once. */
import { decodePropType } from '../../src/proto/server';
import { duel, fighterOf, monster } from '../battle';
import { reachOf } from '../climbers';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  known,
  long,
  merge,
  numberIn,
  type Player,
  store,
  type World,
} from '../game';
import { neighbours } from '../neighbours';
import { placed, rankingOf } from '../standings';
import { Deed, reached } from './tasks';

const steps = () => Config.Data.ZxlLevels.map(({ id, enemyId }) => ({ id, monster: enemyId }));

/**
 * Neighbours have no climb of their own on record, so theirs is worked out by reachOf; the others
 * are read from maxStageId. The reach is prepared once and used for every player asked about.
 */
function highestOf(world: World) {
  const reach = reachOf(world, steps());
  return (player: Player) =>
    neighbours(world).has(player.id) ? reach(player) : player.allinfo.pickStarInfo.maxStageId!;
}

const floorsBelow = (realmId: number) => Config.Data.ZxlLevels.filter(({ Realm }) => Realm < realmId);

/** He has to pass these floors before he may fight. */
const toSweep = ({ allinfo, role }: Player) => (allinfo.pickStarInfo.stageId ? [] : floorsBelow(role.base.realmId!));

/** Fights of players, by weekday and level. */
const fights = store((_: World) => new Map<string, { tries: number; wins: number }>());

function count(world: World, level: number, win: boolean) {
  // The key holds the weekday and not the date, in the form in which pickStarMonsterRank looks it
  // up.
  const key = `${world.weekday}-${level}`;
  const { tries, wins } = fights(world).get(key) ?? { tries: 0, wins: 0 };
  fights(world).set(key, { tries: tries + 1, wins: wins + Number(win) });
}

function climbTo({ allinfo }: Player, id: number) {
  const { maxStageId } = allinfo.pickStarInfo;
  // stageId is today's place, maxStageId the best ever, which never falls here. Climbing to 12
  // with a best of 40 leaves 12 and 40.
  Object.assign(allinfo.pickStarInfo, { stageId: id, maxStageId: Math.max(id, maxStageId!) });
}

export const handlers = {
  pickStarInfo: ({ allinfo }, { tag }) => ({ info: allinfo.pickStarInfo, tag }),

  pickStarAttack(player) {
    const { world, allinfo } = player;
    if (toSweep(player).length) fail('ErrPickStarNotSweep');
    const { stageId, maxStageId } = allinfo.pickStarInfo;
    const rows = Config.Data.ZxlLevels;
    // A stageId of 0 means the foot, so the first row is next. Above the top level no row is found
    // and the fight is refused.
    const next = stageId ? rows.find(({ id }) => id === stageId)?.nextLevel : rows[0].id;
    const level = rows.find(({ id }) => id === next) ?? fail('ErrStageNotFound');
    // The stars of the day help the guest.
    const guest = fighterOf(player);
    const stars = Config.getPickingStarTxBuff(world.weekday)!.starTxBuffs;
    // The buffs go into a new list for this duel alone; the guest's own list is not changed.
    const props = [...guest.props, ...stars.map(([id, value]) => ({ type: decodePropType[id], val: long(value) }))];
    const battle = duel(world, { ...guest, props }, monster(level.enemyId), 'BT_PickStar');
    // Counted before the return below, so that defeats enter the ranking of levels too.
    count(world, level.id, !!battle.win);
    if (!battle.win) return { battle };
    climbTo(player, level.id);
    reached(player, Deed.tower, level.id);
    // Compares with the best as it was read before climbTo raised it. Read afterwards, no level
    // would ever be a first one.
    const isFirst = level.id > maxStageId!;
    const won = isFirst ? [...level.firstRewards, ...level.normalRewards] : level.normalRewards;
    return { battle, items: give(player, won as Items) };
  },

  pickStarSweep(player) {
    const levels = toSweep(player);
    const last = levels.at(-1) ?? fail('ErrParam');
    const { maxStageId } = player.allinfo.pickStarInfo;
    // First rewards are due only for floors above the old best: with floors 1 to 20 and a best of
    // 15, those of 16 to 20. climbTo must come later, since it raises that best.
    const first = levels.filter(({ id }) => id > maxStageId!).flatMap(({ firstRewards }) => firstRewards);
    climbTo(player, last.id);
    reached(player, Deed.tower, last.id);
    // The quick reward is that of the last floor alone, not the sum of all floors passed.
    const items = give(player, merge([...last.quickPassReward, ...first] as Items));
    return { items, info: player.allinfo.pickStarInfo };
  },

  pickStarRank: (player) => rankingOf(player, highestOf(player.world)),

  /** Whoever gets stuck somewhere tries more than once; the hardest level stands first. */
  pickStarMonsterRank({ world }, { day = world.weekday }) {
    const all = placed(world, highestOf(world));
    const rows = steps().map(({ id }, i) => {
      const { tries, wins } = fights(world).get(`${day}-${id}`) ?? { tries: 0, wins: 0 };
      const passed = all.filter(({ score }) => score >= id).length + wins;
      // Whoever stands exactly one id lower is stuck at this level, which relies on ids without
      // gaps. The first level has nobody below it and takes a fixed 9.
      const stuck = i ? all.filter(({ score }) => score === id - 1).length : 9;
      const unlucky = Math.round((passed * ((7 * id + 13 * day) % 40)) / 100);
      // Depends only on id, day and the counts, so asking again gives the same figures. For id 10,
      // day 3, 100 passed, 4 stuck, 6 tries and 2 wins: 4 * 2 + 29 + 4 = 41 failed, 141 tried.
      const failed = stuck * (2 + ((id * day) % 5)) + unlucky + tries - wins;
      return { id, passed, tried: passed + failed };
    });
    // Levels that nobody tried are dropped first, which also keeps the division from 0 / 0.
    const tried = rows.filter((row) => row.tried).sort((a, b) => a.passed / a.tried - b.passed / b.tried);
    const rankData = tried.map(({ id, passed, tried: challenges }, i) => ({
      id,
      rank: i + 1,
      passRate: Math.round((100_000 * passed) / challenges),
      passNum: long(passed),
      challengeNum: long(challenges),
    }));
    return { day, rankData };
  },
} satisfies Handlers;

export function newDay({ allinfo }: Player) {
  // maxStageId stays, so first rewards are not paid again. A stageId of 0 also makes toSweep ask
  // for the lower floors anew.
  allinfo.pickStarInfo.stageId = 0;
}

export const commands: Record<string, Command> = {
  GmSetTower: {
    page: '江湖',
    rows: ({ allinfo }) => {
      const { stageId } = allinfo.pickStarInfo;
      // Keeps the last row of each floor: the one whose successor has another floor or does not
      // exist.
      const floors = Config.Data.ZxlLevels.filter(({ floor }, i, rows) => rows[i + 1]?.floor !== floor);
      return [
        {
          name: '摘星楼',
          tips: '今日登到哪里，可填编号',
          param: `${stageId}`,
          choices: [['楼下', '0'], ...floors.map(({ floorName, id }) => [floorName.slice(0, 3), `${id}`] as const)],
          now: `${stageId}`,
        },
      ];
    },
    run(player, level) {
      const id = numberIn(level);
      // Both fields are cleared first, because climbTo alone could never lower maxStageId.
      player.allinfo.pickStarInfo = { stageId: 0, maxStageId: 0 };
      if (id) climbTo(player, known(Config.getZxlLevels(id)).id);
    },
  },
};
