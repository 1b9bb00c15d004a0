import { App, calls, SoundPlayer, toast } from '../../../app';
import { type CharacterResRow, Config, Const } from '../../../config';
import { boxCapacity, boxCount, ConfigTools, DataItem, Datas } from '../../../data';
import { log, stopTweens, timer, tween } from '../../../engine';
import { playOnce, root } from '../../../kit';
import { ask, ErrorCode, errorText, GameServerSenderNew } from '../../../net';
import { madePanel, SpineData, SpineResLoad } from '../../../ui';
import type { UI_PanelMain } from '../../../ui/views/Main';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { anvil, breakthrough, leadToPlace } from './leadTo';
import { PanelMainIns } from './PanelMainIns';

/** What the smith is doing. */
export enum RoleState {
  idle,
  idleToExercise,
  exercise,
  exerciseToIdle,
  None,
}

/** Where the exercise stands. */
export enum ExerciseFlowState {
  idle = 0,
  /** The smith gets ready. */
  idleToExercise = 3,
  /** The next beat asks for an exercise. */
  exerciseIdle = 4,
  /** Asked for, the answer is on its way. */
  exerciseIng = 5,
}

const exerciseItem = Const.ItemId.peiYuanDan;
const swordPart = 1;
/** When the hammer falls, as a share of its beat; a little earlier, for the way to the server and back. */
const blow = 0.54;
/** Who taps wants to see the hammer fall: so much faster is the first blow. */
const eager = 1.6;

/**
 * The smith at his anvil, and the exercise: one request at a time, in time with the hammer, until the player stops it, the
 * realm is full or nothing is left to eat.
 */
export class PanelMainRole {
  private static _allSwordIcon: string[] = [];

  state = RoleState.idle;
  flowState = ExerciseFlowState.idle;
  /** The figure of the look that is worn has come. */
  loaded = false;
  /** An answer is on its way, perhaps to an exercise that was stopped since. */
  private isAsked = false;
  /** The beat; 0 while nobody works. */
  private itvFlowId = 0;
  /** Counts starts and stops: what waits for a clip goes on only if it is still wanted. */
  private run = 0;
  private res?: CharacterResRow;

  constructor(readonly panel: UI_PanelMain) {
    const { comAni, tfNumber } = this.button;
    tfNumber.text = DataItem.getItemCountStr(exerciseItem);
    this.resetBar();
    playMusic('idle');
    this.button.on('click', this.onClickStart, this);
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_datie, (data) => {
      comAni.component.setData(data);
      // The button has a halo of its own; this one would hide how far the exercise is.
      comAni.component.setSlotVisible('halo', false);
      this.changeJianSpine();
      this.playAnvil(this.state === RoleState.exercise ? 'zidong' : 'idle');
    });
  }

  /** Every sword that figures know. */
  static get allSwordIcon(): readonly string[] {
    if (!PanelMainRole._allSwordIcon.length) {
      const swords = Config.Data.Equip.filter(({ part }) => part === swordPart);
      PanelMainRole._allSwordIcon = [...new Set(swords.map(({ showSpine }) => showSpine))];
    }
    return PanelMainRole._allSwordIcon;
  }

  private get button() {
    return this.panel.comTabs.btnDuanZao;
  }

  private get figure() {
    return this.panel.comScene.comRoleFrame.component;
  }

  // The exercise

  onClickStart() {
    if (!this.panel.c_exercise_is_idle) return this.stopExercise();
    if (!Datas.canExerciseByLevelExpRealm) this.showLimit();
    else if (DataItem.getItemCountNum(exerciseItem) <= 0) ComTipsCtrl.showItemLess(exerciseItem);
    else if (boxCount() >= boxCapacity()) {
      toast(errorText(ErrorCode.ErrExerciseIsFull));
      leadToPlace(anvil);
    } else this.startExercise();
  }

  /** The realm is full: on goes the way at its plaque. */
  private showLimit() {
    toast(Config.Data.Lang.tipLevelUpLimitByRealm);
    if (!calls.guide?.on('clickExerciseLimit')) leadToPlace(breakthrough);
  }

  startExercise() {
    const run = ++this.run;
    const next = (step: () => void) => () => void (run === this.run && step());
    this.flowState = ExerciseFlowState.idleToExercise;
    this.state = RoleState.idleToExercise;
    this.panel.c_exercise_to_exercise();
    playMusic('wu');
    if (!calls.guide?.isStrict()) root.lockClick(2);
    const work = () => {
      if (!calls.guide?.isStrict()) root.unlockClick();
      this.flowState = this.isAsked ? ExerciseFlowState.exerciseIng : ExerciseFlowState.exerciseIdle;
      this.hammer();
      this.startBeat();
    };
    playOnce(
      this.button.comAni,
      'start',
      next(() => {
        const { exercise = '', exercise_start = '' } = this.res ?? {};
        playOnce(this.panel.comScene.comRoleFrame, exercise_start, next(work), { timeScale: eager });
        // His first blow is the end of a beat, and so is that of the anvil.
        const skipped = this.figure.getAniDuration(exercise) - this.figure.getAniDuration(exercise_start);
        this.playAnvil('zidong', eager);
        this.button.comAni.component.skeleton.advance(Math.max(0, skipped) / eager);
      }),
    );
  }

  /** Smith and anvil strike together, once a beat. */
  private hammer() {
    const { exercise = '' } = this.res ?? {};
    const speed = (this.figure.getAniDuration(exercise) * 1000) / period() || 1;
    this.state = RoleState.exercise;
    this.figure.play(exercise, true, speed);
    this.playAnvil('zidong', speed);
  }

  /** What an exercise brings comes with the blow. */
  private startBeat() {
    const beat = () => {
      if (this.flowState === ExerciseFlowState.exerciseIdle) this.exerciseOnce();
    };
    timer.cancel(this.itvFlowId);
    this.itvFlowId = timer.once(blow * period(), () => {
      this.itvFlowId = timer.every(period(), beat);
      beat();
    });
  }

  exerciseOnce() {
    const { barDuanZao } = this.button;
    this.resetBar();
    tween(barDuanZao)
      .to(period() / 1000, { value: 100 })
      .call(() => this.resetBar())
      .start();
    if (!GameServerSenderNew.isInGame) return;
    const { isExpFull } = Datas;
    if (isExpFull && Datas.canLevelUp) ask('levelUp');
    else if (isExpFull && !Datas.canExerciseByLevelExpRealm) {
      this.stopExercise();
      PanelMainIns.updater?.updateTupoBtn();
      leadToPlace(breakthrough);
    } else if (DataItem.getItemCountNum(exerciseItem) <= 0) {
      // Who is busy elsewhere is not led away.
      ComTipsCtrl.showItemLess(exerciseItem, undefined, madePanel('PanelMain')?.onTop);
      this.stopExercise();
    } else {
      this.flowState = ExerciseFlowState.exerciseIng;
      this.isAsked = true;
      // Refused or lost: the next beat asks again.
      ask('exercise').then(() => this.onExerciseBack());
    }
  }

  /** The answer to an exercise has come, or none will. */
  onExerciseBack() {
    this.isAsked = false;
    if (this.flowState === ExerciseFlowState.exerciseIng) this.flowState = ExerciseFlowState.exerciseIdle;
  }

  stopExercise() {
    if (this.flowState === ExerciseFlowState.idle) return;
    const run = ++this.run;
    this.flowState = ExerciseFlowState.idle;
    timer.cancel(this.itvFlowId);
    this.itvFlowId = 0;
    this.resetBar();
    playMusic('idle');
    this.state = RoleState.exerciseToIdle;
    playOnce(this.panel.comScene.comRoleFrame, this.res?.exercise_stop ?? '', () => {
      if (run !== this.run) return;
      this.rest();
    });
    this.panel.c_exercise_to_idle();
  }

  /** Everything comes to rest at once. */
  stopAllAction() {
    this.stopExercise();
    this.run++;
    playMusic('idle');
    if (this.state !== RoleState.idle) this.rest();
    this.panel.c_exercise_to_idle();
  }

  /** The home screen goes for good. */
  leave() {
    this.run++;
    timer.cancel(this.itvFlowId);
  }

  private rest() {
    this.state = RoleState.idle;
    this.figure.playIdle();
    this.playAnvil('idle');
  }

  private resetBar() {
    stopTweens(this.button.barDuanZao);
    this.button.barDuanZao.value = 0;
  }

  // The figure

  /** Puts on the look that is worn now. */
  updateRole(done?: () => void) {
    const res = ConfigTools.getCharacterRes();
    this.res = res;
    this.loaded = false;
    SpineResLoad.loadToStay(App.resRolePath, res.h_res, (data) => {
      // A look that was chosen later has the place.
      if (this.res !== res) return;
      this.loaded = true;
      const { figure } = this;
      if (!figure.ui.isDisposed) {
        figure.setResConf(res);
        figure.setData(data);
        figure.setScale(res.h_s[0], res.h_s[1]);
        if (this.itvFlowId) this.hammer();
        else this.rest();
        // The hammer is put down.
        figure.addEventListener('palyer_moveEvent', () => this.playAnvil('idle'), false);
        this.changeJianSpine();
      }
      done?.();
    });
    if (this.panel.c_role.hasPage(res.h_res)) this.panel.c_role.page = res.h_res;
    this.changeJianSpine();
  }

  /** The worn sword shows on the figure and lies on the anvil. */
  changeJianSpine() {
    const sword = wornSword();
    const { skeleton } = this.figure;
    for (const name of skeleton.data ? PanelMainRole.allSwordIcon : []) {
      skeleton.setSlotVisible(name, name === sword);
      skeleton.setSlotVisible(`${name}_liangong`, name === sword);
    }
    const anvil = this.button.comAni.component;
    if (anvil.loaded) anvil.playInChan(1, sword, true);
  }

  private playAnvil(clip: 'idle' | 'zidong', speed = 1) {
    this.button.comAni.component.play(clip, true, speed);
  }
}

/** From one exercise to the next, in ms. */
const period = () => Config.Data.ConstServer.exerciseCd + 500;

function playMusic(state: 'idle' | 'wu') {
  SoundPlayer.exerciseState = state;
  const address = App.getSoundPath(calls.data?.soundFile(state === 'wu' ? 'ExerceseWu' : 'PanelMainBg') ?? '');
  if (SoundPlayer._bg !== address) SoundPlayer.setBg(address);
}

/** The sword that the player wears; without one the first there is. */
function wornSword() {
  const worn = Datas.allData.equips.filter(({ group }) => group).map(({ tplId }) => Config.getEquip(tplId ?? 0));
  const sword = worn.find((row) => row?.part === swordPart);
  if (!sword) log.warn('没有佩剑');
  return sword?.showSpine ?? PanelMainRole.allSwordIcon[0];
}
