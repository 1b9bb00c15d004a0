import { CnTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ease, log, type SkeletonData, stopTweens, tween } from '../../engine';
import { type BattleActionResultDTO, type BattleResultDTO, type BattleSkillDTO, encodeBattleType } from '../../proto';
import { PanelManager, PanelNames, SpineResLoad } from '../../ui';
import type {
  UI_BarHp,
  UI_ComTfHpAdd,
  UI_ComTfHpCut,
  UI_ComTfHpCutCrit,
  UI_ComTfHpCutSub,
  UI_PanelFightMain,
} from '../../ui/views/Fight';
import { Battle } from './core/Battle';
import { fly } from './core/flyNumbers';
import { FightRunnerCtrl } from './FightRunnerCtrl';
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
  /** Waits in the time of the battle: a pause, or a device that is slow, is not a battle that got stuck. */
  private readonly timeOutShowRst = {};

  /** What waits for something in this replay; it ends before the result comes. */
  battle = new Battle();

  constructor() {
    FightRunnerData.instance = this;
  }

  // From one battle to the next

  /** Nobody's callbacks but those of this battle may run at its end. */
  begin() {
    this.battle = new Battle();
    this.isPlayComplete = false;
    this.isInFightScene = true;
    this.onWin = this.onLose = undefined;
    this.leftRole = this.rightRole = undefined;
  }

  /** Nothing moves any more; the screen stays as it is. */
  endPlay() {
    this.isPlayComplete = true;
    this.battle.end();
    this.stopTimeOutShowRst();
    PanelManager.disposePanelByKey(PanelNames.PanelAniNormal);
    for (const role of [this.leftRole, this.rightRole]) {
      role?.removeAllDelayBuffAni();
      if (role) stopTweens(role.ui);
    }
    this.resetFlyTf();
    this.headTxtAni = null;
    this.aniNumber = undefined;
    this.skillIdWeaponTypeAniDataMap.clear();
    this.buffAniMap.clear();
    this.leftBeAtkAniRes = { ani: '' };
    this.rightBeAtkAniRes = { ani: '' };
  }

  /** The screen has closed. The guide tells its story again when it has to. */
  leave() {
    SpineResLoad.releaseRecordRes();
    this.isInFightScene = false;
    if (!this.isGuide) this.fightData = null;
    FightRunnerCtrl.next();
  }

  // The report at the place that is shown. Who is not the attacker is the defender.

  isLeft(id?: number) {
    return !!id && id === this.fightData?.attacker?.id;
  }

  isRight(id?: number) {
    return !this.isLeft(id);
  }

  getCurRoundData() {
    return this.fightData?.rounds?.[this.curRoundIdx];
  }

  getCurTurnData() {
    return this.getCurRoundData()?.turns?.[this.curTurnIdx];
  }

  getCurTurnActorId() {
    return this.getCurTurnData()?.actorId;
  }

  /** The turn after this one in the same round. */
  getNextTurnData(offset = 0): BattleActionResultDTO | null {
    return this.getCurRoundData()?.turns?.[this.curTurnIdx + 1 + offset] ?? null;
  }

  getCurSkillData(): BattleSkillDTO | null {
    return this.getCurTurnData()?.skill?.[this.curSkillIdx] ?? null;
  }

  getCurSkillEffect() {
    return this.getCurSkillData()?.effects?.[this.curEffectIdx];
  }

  /** The other one parries the plain blow that is shown, and strikes back. */
  get isParried() {
    return !this.getCurSkillData()?.skillId && !!this.getNextTurnData()?.fightBack;
  }

  /** Nothing comes after the blow that is shown. */
  get isLastBlow() {
    const next = this.getCurTurnData()?.skill?.[this.curSkillIdx + 1] ?? this.getNextTurnData();
    return !next && !this.fightData?.rounds?.[this.curRoundIdx + 1];
  }

  getCurTurnRole() {
    return this.getRoleById(this.getCurTurnActorId());
  }

  getCurTurnOtherRole() {
    if (!this.getCurRoundData()?.turns) return null;
    return this.isLeft(this.getCurTurnActorId()) ? this.rightRole : this.leftRole;
  }

  getRoleById(id?: number) {
    if (!id) log.error('战报出错,角色id为空,注意排查战报');
    return this.isLeft(id) ? this.leftRole : this.rightRole;
  }

  getBuffListById(id?: number) {
    return this.isLeft(id) ? this.panel.listBuffLeft : this.panel.listBuffRight;
  }

  getSwordProgressById(id?: number) {
    const { comSkillSwordProgressLeft, comSkillSwordProgressRight } = this.panel;
    return this.isLeft(id) ? comSkillSwordProgressLeft : comSkillSwordProgressRight;
  }

  getJuejiProgressById(id?: number) {
    const { comSkillJueProgressLeft, comSkillJueProgressRight } = this.panel;
    return this.isLeft(id) ? comSkillJueProgressLeft : comSkillJueProgressRight;
  }

  // What both have left

  updateHpMax(max: number, id?: number) {
    if (this.isLeft(id)) {
      this.leftHpMax = max;
      this.leftHpNow ||= max;
      this.updateLeftHpBar();
    } else {
      this.rightHpMax = max;
      this.rightHpNow ||= max;
      this.updateRightHpBar();
    }
  }

  updateHpNow(hp: number, shield: number, id?: number) {
    if (this.isLeft(id)) this.leftHpNow = hp;
    else this.rightHpNow = hp;
    this.updateHuDun(shield, id);
  }

  updateHuDun(shield: number, id?: number) {
    if (this.isLeft(id)) {
      this.leftHuDun = shield;
      this.updateLeftHpBar();
    } else {
      this.rightHuDun = shield;
      this.updateRightHpBar();
    }
  }

  updateLeftHpBar() {
    const { leftHpBar, leftHpMax, leftHpNow, leftHuDun } = this;
    if (leftHpMax > 0) showHp(leftHpBar, { max: leftHpMax, value: leftHpNow }, leftHpNow, leftHuDun);
  }

  updateRightHpBar() {
    const { rightHpBar, rightHpMax, rightHpNow, rightHuDun } = this;
    if (rightHpMax <= 0) return;
    const isWholeShown = rightHuDun > 0 && rightHpNow + rightHuDun > rightHpMax;
    const { max, value } = this.stretch ?? { max: rightHpMax, value: rightHpNow };
    showHp(rightHpBar, { max: isWholeShown ? rightHpMax : max, value }, rightHpNow, rightHuDun);
  }

  /** Where rewards lie on the way, the bar shows how much damage there is to the next one. */
  private get stretch() {
    const { type } = this.fightData ?? {};
    const damage = this.rightHpMax - this.rightHpNow;
    if (type === 'BT_GANG_BOSS') {
      const rows = Config.Data.GuildChallengeAccuRewards.filter(({ level }) => level === this.gangLevel);
      // Each row names the damage from the start on.
      return stretchAt(
        damage,
        rows.map((row, i) => row.damage - (rows[i - 1]?.damage ?? 0)),
      );
    }
    if (type !== 'BT_CJG') return undefined;
    const stretch = stretchAt(
      damage,
      Config.Data.CjgDrop.map(({ hp }) => hp),
    );
    this.cjgBoxIdx = stretch?.index ?? 0;
    this.panel.tfCjgBox.setVars(this.cjgBoxIdx);
    return stretch;
  }

  // Numbers that fly off a fighter

  playFlyTfAdd(value: number, role: ComFightRole) {
    fly(this, 'add', value, role);
  }

  playFlyTfCut(value: number, role: ComFightRole) {
    fly(this, 'cut', value, role);
  }

  playFlyTfCutCrit(value: number, role: ComFightRole) {
    fly(this, 'cutCrit', value, role);
  }

  playFlyTfCutSub(value: number, role: ComFightRole) {
    fly(this, 'cutSub', value, role);
  }

  resetFlyTf() {
    for (const views of Object.values(this.flyTfMap)) for (const view of views.splice(0)) view.dispose();
  }

  // The watchdog: whatever gets stuck, the player comes to his result

  startTimeOutShowRst(ms = 10_000) {
    if (this.isPlayComplete) return;
    this.stopTimeOutShowRst();
    const end = () => {
      const { tfInfo } = this.panel ?? {};
      const { leftRole } = this;
      FightRunnerCtrl.skip();
      if (!tfInfo || tfInfo.isDisposed) return;
      tfInfo.text += leftRole?.ui.visible ? 'L+' : 'L-';
      tfInfo.visible = true;
    };
    tween(this.timeOutShowRst)
      .wait(ms / 1000)
      .call(end)
      .start();
  }

  stopTimeOutShowRst() {
    stopTweens(this.timeOutShowRst);
  }

  /** From which round on the player may skip the rest. */
  getSkipFightNeedRound() {
    const { type } = this.fightData ?? {};
    const { fightSkip, PassFightNeedRound } = Config.Data.ConstClient;
    const { level } = Datas.role.base;
    const row = fightSkip.find(([battle, least]) => type && battle === encodeBattleType[type] && least <= level);
    return row?.[2] ?? PassFightNeedRound;
  }

  /** @contract */
  dispose() {}
}

/** The stretch of damage that has been reached: how long it is, how much of it is left, and its number from 0. */
function stretchAt(damage: number, lengths: readonly number[]) {
  let rest = damage;
  for (const [index, max] of lengths.entries()) {
    if (rest < max) return { max, value: max - rest, index };
    rest -= max;
  }
  return lengths.length ? { max: lengths.at(-1)!, value: 0, index: lengths.length } : undefined;
}

/** With less than this share of his health a fighter is about to fall. */
const danger = 0.25;

function showHp(bar: UI_BarHp, { max, value }: { max: number; value: number }, hp: number, shield: number) {
  const { barLost, barHuDun } = bar;
  const share = value / max;
  bar.max = max;
  for (const moving of [bar, barLost]) stopTweens(moving);
  tween(bar).to(0.15, { value }, ease.sineOut).start();
  // What a blow has cost stays long enough to be seen.
  if (barLost.fillAmount > share) tween(barLost).wait(0.5).to(0.4, { fillAmount: share }, ease.sineInOut).start();
  else barLost.fillAmount = share;
  bar.title = `${CnTools.formatNum(value)}/${CnTools.formatNum(max)}`;
  bar.c_low.page = hp < max * danger ? 'yes' : 'no';
  barHuDun.visible = shield > 0;
  barHuDun.fillAmount = (hp + shield) / max;
}
