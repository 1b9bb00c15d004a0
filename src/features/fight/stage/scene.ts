/*
 * Picks the background and the music for a battle from its type, and for stage battles also from
 * whether it was won. `sceneOf` looks up the row in `stages` and only then reads the tables.
 */
import { Config } from '../../../config';
import { ConfigTools } from '../../../data';
import type { BattleResultDTO } from '../../../proto';

type BattleType = NonNullable<BattleResultDTO['type']>;
/**
 * Limits the table to keys that `Config.Data.Sound` really has, so a misspelt one does not
 * compile.
 */
type Music = Extract<keyof typeof Config.Data.Sound, `Fight${string}` | 'gangFightBg'>;

/**
 * The record type demands a row for every battle type. Scenes are functions because some depend on
 * `win`.
 */
const stages: Record<BattleType, [scene: (win: boolean) => string, music: Music]> = {
  BT_STAGE: [(win) => ConfigTools.getBgConf_Level(win).fight, 'FightLevelBg'],
  BT_STAGE_JY: [(win) => ConfigTools.getBgConf_LevelJingYing(win).fight, 'FightLevelBg'],
  BT_ARENA: [() => Config.Data.NormalBg.ywtFight, 'FightYwt'],
  BT_CJG: [() => Config.Data.NormalBg.cjgFight, 'FightCjg'],
  BT_PickStar: [() => ConfigTools.getBgConf_Zxl().fight, 'FightZxl'],
  BT_Taoist: [() => ConfigTools.getBgConf_Nyg().fight, 'FightNyg'],
  BT_HERO: [() => Config.Data.NormalBg.yxlFight, 'FightYxl'],
  BT_GANG_BOSS: [() => Config.Data.NormalBg.gangTzFight, 'gangFightBg'],
  BT_BOUNTY: [() => Config.Data.NormalBg.tjlFight, 'FightTjl'],
  BT_CHESS_WAR: [() => ConfigTools.getBgConf_chess().fight, 'FightLevelBg'],
  BT_SWORD_WAR: [() => Config.Data.NormalBg.lunJianFengFight, 'FightYwt'],
  BT_TONG_REN_XIANG: [() => Config.Data.NormalBg.cjgFight, 'FightCjg'],
  BT_TEST: [() => ConfigTools.getBgConf_Level(false).fight, 'FightLevelBg'],
  BT_YUE_YA_SPRING: [() => Config.Data.NormalBg.fightYueyq, 'FightCjg'],
};

/** Where a battle takes place, and what is played there. */
export function sceneOf({ type = 'BT_STAGE', win = false }: BattleResultDTO) {
  // A type without a row at run time is shown as `BT_STAGE`, as is a report that names none.
  const [scene, music] = stages[type] ?? stages.BT_STAGE;
  return { scene: scene(win), music: Config.Data.Sound[music] };
}
