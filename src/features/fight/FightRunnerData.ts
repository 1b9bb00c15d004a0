import type { SkeletonData } from '../../engine';
import type { BattleResultDTO } from '../../proto';
import type {
  UI_BarHp,
  UI_ComTfHpAdd,
  UI_ComTfHpCut,
  UI_ComTfHpCutCrit,
  UI_ComTfHpCutSub,
  UI_PanelFightMain,
} from '../../ui/views/Fight';
import type { ComFightRole } from './stage/ComFightRole';

/** A loaded effect, and the clip to play of it. */
export interface Effect {
  data?: SkeletonData;
  ani: string;
}

/** One of the ways in which an art is seen. */
export interface SkillAni {
  /** `ani2` is the stronger one. */
  atk: Effect & { ani2?: string };
  hit: Effect;
}

/** What is seen of a buff. */
export interface BuffAni extends Effect {
  /** It flashes up instead of lasting. */
  once: boolean;
  file: string;
  aniStart?: string;
  aniEnd?: string;
}

/** The battle that is on screen. */
export class FightRunnerData {
  static instance: FightRunnerData;

  /** The guide shows the fight of a story. */
  isGuide = false;
  /** The result is out: whatever still moves has nothing more to say. */
  isPlayComplete = true;
  isInFightScene = false;
  /** One of them runs at the end, and no later than that. */
  onWin?: () => void;
  onLose?: () => void;
  /** By art and by the weapon of who is hit, "1011_2"; repeated casts take turns. */
  skillIdWeaponTypeAniDataMap = new Map<string, { useIdx: number; list: SkillAni[] }>();
  /** How the blows of the right one look, and those of the left one. */
  leftBeAtkAniRes: Effect = { ani: '' };
  rightBeAtkAniRes: Effect = { ani: '' };
  buffAniMap = new Map<number, BuffAni>();
  headTxtAni?: SkeletonData | null;
  aniNumber?: SkeletonData;
  speed = 1;
  /** The server's report; it stays until the battle screen has closed. */
  fightData?: BattleResultDTO | null;
  panel!: UI_PanelFightMain;
  leftHpBar!: UI_BarHp;
  rightHpBar!: UI_BarHp;
  leftHpMax = 0;
  leftHpNow = 0;
  rightHpMax = 0;
  rightHpNow = 0;
  leftHuDun = 0;
  rightHuDun = 0;
  cjgBoxIdx = 0;
  leftRole?: ComFightRole;
  rightRole?: ComFightRole;
  curRoundIdx = 0;
  curTurnIdx = 0;
  curSkillIdx = 0;
  curEffectIdx = 0;
  gangLevel = 0;
  /** Chooses the colours that the fighters wear. */
  roleSlotColorIdx = 0;
  /** Numbers that fly off: those at rest, and those on their way. */
  flyTfMap = {
    add: [] as UI_ComTfHpAdd[],
    adding: [] as UI_ComTfHpAdd[],
    cut: [] as UI_ComTfHpCut[],
    cuting: [] as UI_ComTfHpCut[],
    cutCrit: [] as UI_ComTfHpCutCrit[],
    cutCriting: [] as UI_ComTfHpCutCrit[],
    cutSub: [] as UI_ComTfHpCutSub[],
    cutSubing: [] as UI_ComTfHpCutSub[],
  };
  midSceneBreaked = false;
  timeOutShowRstId = 0;

  constructor() {
    FightRunnerData.instance = this;
  }
}
