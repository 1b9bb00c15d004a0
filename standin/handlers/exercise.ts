/** The exercise at the anvil, levels and realms. */
import type { IntKvDTO } from '../../src/proto/server';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  known,
  long,
  numberIn,
  type Player,
  push,
  rewardsOf,
  spend,
} from '../game';
import { announce, gossip } from '../gossip';
import { countPower } from '../power';
import { forgeFirst } from '../smith';
import { start as meetOthers } from './adventures';
import { Deed, did, finishTasks, newTask, reached } from './tasks';
import { study } from './tracks';

const exerciseItem = 4020030;
const insight = 4010040;
/** After so many exercises something rare falls into the player's hand at once. */
const untilLuck = 100;

/**
 * Changes the list in place and keeps one entry for each key. New keys go to the end, which keeps
 * the first kind of the box in front.
 */
const add = (counts: IntKvDTO[], key: number, more: number) => {
  const known = counts.find((each) => each.key === key);
  if (known) known.val = (known.val ?? 0) + more;
  else counts.push({ key, val: more });
};

/**
 * The flags and the row are a snapshot, while base is the live object: after a change of level
 * they still describe the old one.
 */
const stand = ({ role: { base } }: Player) => {
  const row = Config.getRoleExp(base.level)!;
  const realm = Config.getRealmTable(base.realmId)!;
  return { base, row, realm, isFull: base.exp >= row.toNextNeed, isAtLimit: base.level >= realm.levelLimit };
};

/** One of the finds, by their weights; the rest of a hundred goes to none. */
function find(player: Player, finds: readonly (readonly number[])[]) {
  // Each weight is taken off the draw until it is used up. With weights 30 and 20, a draw of 45
  // goes to 15 and then -5, so the second is found; a draw of 75 ends at 25 and finds nothing.
  let left = player.world.random() * 100;
  return finds.find(([, , weight]) => {
    left -= weight;
    return left <= 0;
  });
}

export const handlers = {
  exercise(player) {
    const { base, row, realm, isFull, isAtLimit } = stand(player);
    const box = player.Exercise.GainItemCount;
    // All three must hold to refuse. In a realm without this limit the exercise goes on at full
    // experience and still fills the box.
    if (isFull && isAtLimit && realm.practiceLimit === 1) fail('ErrRealmLevelLimit');
    // Both refusals stand before spend, so a full box costs nothing.
    if ((box[0]?.val ?? 0) >= row.propNumWeightLimit[3]) fail('ErrExerciseIsFull');
    spend(player, [[exerciseItem, row.spendNum]]);
    const [exp, gained] = row.exercise;
    base.exp += exp + study(player, exp);
    // Only at the limit of the realm is experience capped; below it a surplus is kept for the next
    // level.
    if (isAtLimit) base.exp = Math.min(base.exp, row.toNextNeed);
    // The first kind in the box tells how full it is.
    add(box, insight, gained);
    // The rate is in ten-thousandths: 2500 would be one in four. find draws its own number, and
    // only if this one wins; it may still come back with nothing.
    const found = player.world.random() * 10_000 < row.propGetRate && find(player, row.propNumWeightList);
    if (found) add(box, found[0], found[1]);
    player.Exercise.Count++;
    add(player.Exercise.UseItemCount, exerciseItem, row.spendNum);
    did(player, Deed.exercise);
    // Working people hear what is going on.
    if (player.Exercise.Count % 8 === 0) gossip(player);
    const items = box.map(({ key, val }) => ({ tplId: key, count: long(val!) }));
    const { secretScriptureInfo } = player.allinfo;
    // Exercise 100, 200 and so on yields an empty remainder, and the last row of the list goes
    // straight to the player instead of into the box.
    const rewards = player.Exercise.Count % untilLuck ? [] : rewardsOf(player, row.propNumWeightList.slice(-1));
    return { exp: base.exp, totalExerciseNum: player.Exercise.Count, items, rewards, secretScriptureInfo };
  },

  receiveExerciseAward(player) {
    // splice empties the stored array and returns what was in it. On an empty box this changes
    // nothing, so the refusal can follow.
    const box = player.Exercise.GainItemCount.splice(0);
    if (!box.length) fail('ErrExerciseBoxEmpty');
    did(player, Deed.box);
    const found = box.map(({ key, val }) => [key!, val!]);
    return { rewards: rewardsOf(player, found) };
  },

  levelUp(player) {
    const { base, row, isFull, isAtLimit } = stand(player);
    if (isAtLimit) fail('ErrRealmLevelLimit');
    if (!isFull) fail('ErrExpLack');
    // The surplus stays: with 130 where 100 is needed, the new level begins at 30.
    base.exp -= row.toNextNeed;
    // The level is held in main and in base; both have to change together.
    player.main.level = ++base.level;
    // The row from stand belongs to the level just left, so the award of the new one is looked up
    // afresh.
    const { award } = Config.getRoleExp(base.level)!;
    const rewards = rewardsOf(player, award as number[][]);
    push(player, { notifyLevelUp: { level: base.level, exp: base.exp } });
    countPower(player);
    reached(player, Deed.level, base.level);
    meetOthers(player);
    return { rewards, realmId: base.realmId };
  },

  realmUp(player) {
    const { base, realm, isFull, isAtLimit } = stand(player);
    const { role, main } = player;
    if (!realm.nextId) fail('ErrRealmIsLast');
    if (!isFull || !isAtLimit) fail('ErrExpLack');
    if (role.realmTasks.some(({ drawed }) => !drawed)) fail('ErrRealmTaskNotFinished');
    // The new id must be stored before startRealm, which reads the tasks from it. Level and
    // experience stay as they are; levelUp then works again if the next realm has a higher limit.
    base.realmId = main.realmId = realm.nextId;
    startRealm(player);
    reached(player, Deed.realm, base.realmId);
    announce(player, 'realm');
    return { realmLevel: base.realmId, realmTasks: role.realmTasks };
  },
} satisfies Handlers;

function startRealm(player: Player) {
  const { tasks } = Config.getRealmTable(player.role.base.realmId)!;
  // The whole list is replaced, so tasks of the former realm do not carry over.
  player.role.realmTasks = (tasks as number[]).map((id) => newTask(player, id));
}

/** The master's apprentice has pills for the first days; his first sword he makes himself. */
export function start(player: Player) {
  if (player.isRich) forgeFirst(player).group = 1;
  give(player, [
    [exerciseItem, 30],
    [4010010, 500],
  ]);
  startRealm(player);
  countPower(player);
}

function setLevel(player: Player, level: number) {
  const { main, role } = player;
  // An unknown level is meant to stop here, before any field has changed.
  known(Config.getRoleExp(level));
  main.level = role.base.level = level;
  role.base.exp = 0;
  // Takes the last realm that begins at or below the level, which needs rows in rising order. With
  // beginnings at 1, 10 and 20, level 15 gives the second and level 20 already the third.
  const realm = Config.Data.RealmTable.findLast(({ minLevel }) => minLevel <= level)!;
  // Within the same realm its tasks keep their progress.
  if (realm.id !== role.base.realmId) {
    main.realmId = role.base.realmId = realm.id;
    startRealm(player);
    reached(player, Deed.realm, realm.id);
  }
  countPower(player);
  reached(player, Deed.level, level);
  meetOthers(player);
}

export const commands: Record<string, Command> = {
  GmSetLevel: {
    page: '角色',
    rows({ role: { base } }) {
      // Realms that begin at a level without a row are not offered, since setLevel looks that row
      // up.
      const choices = Config.Data.RealmTable.filter(({ minLevel }) => Config.getRoleExp(minLevel)).map(
        ({ name, minLevel }) => [name, `${minLevel}`] as const,
      );
      const now = `${Config.getRealmTable(base.realmId)!.minLevel}`;
      return [{ name: '等级', tips: '境界随等级而定', param: `${base.level}`, choices, now }];
    },
    run: (player, level) => setLevel(player, numberIn(level)),
  },
  GmReadyToBreak: {
    page: '角色',
    rows: () => [{ name: '突破', tips: '修为圆满，境界任务做完', choices: [['只差一步', '']] }],
    run(player) {
      const { base, realm } = stand(player);
      base.level = player.main.level = realm.levelLimit;
      // Reads the row of the level set just above. Level at the limit and experience at its need
      // are what realmUp asks for, besides finished tasks.
      base.exp = Config.getRoleExp(base.level)!.toNextNeed;
      countPower(player);
      reached(player, Deed.level, base.level);
      finishTasks(player);
    },
  },
};
