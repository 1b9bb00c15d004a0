/** The stages of the story, the elite ones beside them, and the rewards of their chapters. */
import { duel, fighterOf, monster } from '../battle';
import {
  type Command,
  Config,
  fail,
  give,
  type Handlers,
  type Items,
  known,
  numberIn,
  onlyDevelopers,
  type Player,
  rewardsOf,
} from '../game';
import { Deed, reached } from './tasks';

/** Elite stages that can be swept a day. */
const sweeps = 3;

/**
 * All that `stageAfter` needs of a row, so that it serves the story, the elite stages and the
 * springs alike.
 */
interface Stage {
  id: number;
  nextId: number;
}

/** The stage after the last one that was cleared. */
export function stageAfter<Row extends Stage>(rows: readonly Row[], cleared = 0) {
  // Follows `nextId`, not the position in the table; only the very first stage is taken by
  // position. If stage 5 names 6 as next, 6 is returned.
  const wanted = cleared ? rows.find(({ id }) => id === cleared)?.nextId : rows[0].id;
  // Also fails when the last stage is cleared, as no row answers to its `nextId`.
  return rows.find(({ id }) => id === wanted) ?? fail('ErrStageNotFound');
}

/** Hands out the reward of a chapter whose stage is cleared, once. */
function draw(
  player: Player,
  rows: readonly (Stage & { chapterReward: unknown })[],
  id = 0,
  cleared = 0,
  drawn: number[] = [],
) {
  // Only some rows carry a chapter reward; an id without one is refused like an unknown id.
  const items = rows.find((row) => row.id === id)?.chapterReward as Items | undefined;
  if (!items?.length) return fail('ErrParam');
  // Compares ids as numbers, so it relies on them rising along the way: with 20 cleared, 20 passes
  // and 21 does not.
  if (id > cleared) fail('ErrChapterNotCleared');
  if (drawn.includes(id)) fail('ErrStageRewardDrawn');
  // Writes into the array that was passed in, so the caller has to hand over the one in the
  // player's record for the mark to last.
  drawn.push(id);
  return { items: give(player, items) };
}

export const handlers = {
  attackStage(player) {
    const { stage } = player.allinfo;
    const { id, monsterId, levelReward } = stageAfter(Config.Data.Level, stage.stageId);
    const battle = duel(player.world, fighterOf(player), monster(monsterId), 'BT_STAGE');
    // Progress, reward and task move only with a win; after a defeat the next call meets the same
    // stage.
    if (battle.win) {
      stage.stageId = id;
      give(player, levelReward as Items);
      reached(player, Deed.stage, id);
    }
    return { battle };
  },

  attackHardStage(player) {
    const { stage } = player.allinfo;
    const { id, monsterId, levelReward } = stageAfter(Config.Data.LevelJingYing, stage.hardStageId);
    // The story stage last cleared says how far the elite ones are open. With `quickLevelId` 12,
    // elite stage 12 may be fought and 13 not; without a cleared story stage the bound is 0.
    if (id > (Config.getLevel(stage.stageId ?? 0)?.quickLevelId ?? 0)) fail('ErrChapterNotCleared');
    const battle = duel(player.world, fighterOf(player), monster(monsterId), 'BT_STAGE_JY');
    if (battle.win) {
      stage.hardStageId = id;
      give(player, levelReward as Items);
      reached(player, Deed.eliteStage, id);
    }
    return { battle };
  },

  testAttack(player, { tplid = 0 }) {
    onlyDevelopers(player);
    if (!Config.getMonster(tplid)) fail('ErrStageNotFound');
    // Only the battle is returned: neither progress nor rewards depend on it.
    return { battle: duel(player.world, fighterOf(player), monster(tplid), 'BT_TEST') };
  },

  hardStageSweep(player) {
    const { stage } = player.allinfo;
    // What is swept is the last elite stage cleared; there is no choice of an earlier one.
    const cleared = Config.getLevelJingYing(stage.hardStageId ?? 0) ?? fail('ErrStageNotFound');
    // Counts 0, 1 and 2 pass and 3 is refused, until `newDay` sets the number back to 0.
    if (stage.hardSweepTimes! >= sweeps) fail('ErrTimesUsedUp');
    stage.hardSweepTimes!++;
    return { rewards: rewardsOf(player, cleared.levelReward as Items) };
  },

  stageChepterReward(player, { stageId }) {
    const { stage } = player.allinfo;
    // Created on the record before the call, so that the mark `draw` pushes is kept.
    stage.chepterRewards ??= [];
    const reward = draw(player, Config.Data.Level, stageId, stage.stageId, stage.chepterRewards);
    return { reward, tplId: stageId };
  },

  hardStageChapterReward(player, { hardStageId }) {
    const { stage } = player.allinfo;
    const { hardStageId: cleared, hardChapterRewards: drawn } = stage;
    return { reward: draw(player, Config.Data.LevelJingYing, hardStageId, cleared, drawn), hardStageId };
  },
} satisfies Handlers;

export function newDay({ allinfo }: Player) {
  allinfo.stage.hardSweepTimes = 0;
}

/** Who has come far has two chapters behind him. */
export function start(player: Player) {
  if (!player.isRich) return;
  // The last row of chapter 2 in the order of the table. The task is told as well, as if the stage
  // had been won in battle.
  const { id } = Config.Data.Level.filter(({ chapter }) => chapter === 2).at(-1)!;
  player.allinfo.stage.stageId = id;
  reached(player, Deed.stage, id);
}

/** Chapters with their last stage; the row says already that they are hard ones. */
const chapters = (rows: readonly { id: number; chapterName: string }[]) =>
  Array.from(new Map(rows.map(({ chapterName, id }) => [chapterName.replace('险径', ''), `${id}`])));
const nothing = ['未过', '0'] as const;

export const commands: Record<string, Command> = {
  GmSetStage: {
    page: '角色',
    // The choices are one for each chapter name. A later row with the same name overwrites the id
    // but keeps the place: rows 1 and 2 of chapter A and 3 of B give A with 2 and B with 3.
    rows: ({ allinfo: { stage } }) => [
      {
        name: '关卡',
        tips: '打过了哪一关，可填编号',
        param: `${stage.stageId}`,
        choices: [nothing, ...chapters(Config.Data.Level)],
        now: `${stage.stageId}`,
      },
    ],
    run(player, id) {
      // 0 is kept without a lookup and stands for nothing cleared; other ids must exist. Rewards
      // already drawn are left as they are.
      player.allinfo.stage.stageId = numberIn(id) && known(Config.getLevel(numberIn(id))).id;
      reached(player, Deed.stage, player.allinfo.stage.stageId);
    },
  },
  GmSetHardStage: {
    page: '角色',
    rows: ({ allinfo: { stage } }) => [
      {
        name: '险径',
        tips: '打过了哪一关，可填编号',
        param: `${stage.hardStageId}`,
        choices: [nothing, ...chapters(Config.Data.LevelJingYing)],
        now: `${stage.hardStageId}`,
      },
    ],
    run(player, id) {
      // Set without regard to the story stage, which only `attackHardStage` compares.
      player.allinfo.stage.hardStageId = numberIn(id) && known(Config.getLevelJingYing(numberIn(id))).id;
      reached(player, Deed.eliteStage, player.allinfo.stage.hardStageId);
    },
  },
};
