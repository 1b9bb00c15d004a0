/*
 * Plays a fight report event by event and then opens its result. setFightInfo resets both sides
 * and calls play, which hands the event at position to its entry in events; that entry calls next
 * when its animations are through, and next moves on to the following event. play, showResults and
 * onDestroy raise turn, so that callbacks wrapped by live for an earlier step do nothing. The end
 * of roundList, a skip or the watchdog leads to showResults.
 */
import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { hostEvents, log, stopTweens, timer, tween } from '../../engine';
import { type PlayEnd, playOnce } from '../../kit';
import type {
  CricketBattleType,
  GamerCricketBattleReportDTO,
  GamerCricketBattleRoundDTO,
  GamerCricketBattleSkillDTO,
} from '../../proto';
import { BasePanel, SpineResLoad, shownPanel } from '../../ui';
import type { UI_ComSpineFrameScale } from '../../ui/views/Common';
import type { UI_PanelFightCuZhi } from '../../ui/views/CuZhi';
import { CuZhiMove } from './CuZhiMove';
import { together } from './flow';
import { isCurse, Side } from './Side';
import { showResult } from './showResult';
import { words } from './words';

type Round = GamerCricketBattleRoundDTO;
type Done = () => void;

/** No event takes so long, in ms: then the player sees how the fight ends. */
const longestEvent = 10_000;
/** So long, in ms, one sees who has fallen before it is told. */
const lastLook = 700;
/**
 * Applies to the effects and, through CuZhiMove._speed, to the runs: at 2, a run of 0.5 s takes
 * 0.25 s.
 */
const pace = { timeScale: 2 };
/**
 * Who has played for long need not watch a long fight: his level, or the highest there is, and the seconds after which he
 * may leave it.
 */
const [veteran, longFight] = [136, 10];
/**
 * Names of the pages of c_time, found by round - 1.
 */
const bouts = ['one', 'two', 'three', 'four', 'five'] as const;

/** A fight of crickets as the server has decided it, event by event, and then its result. */
export class PanelFightCuZhi extends BasePanel<UI_PanelFightCuZhi> {
  /** Runs once when the player is back. */
  onClose?: Done;
  /** Each screen shows one fight. */
  hasFight = false;
  private report: GamerCricketBattleReportDTO = {};
  private score = 0;
  private position = 0;
  /** Whatever an earlier turn still waits for does not matter any more. */
  private turn = 0;
  /**
   * Keeps the result from being opened twice, since several paths lead to showResults.
   */
  private isOver = false;
  private isSkipped = false;
  private startedAt = 0;
  /**
   * One timer serves two ends: during the fight it limits an event, afterwards the wait for the
   * result.
   */
  private watchdog = 0;
  private left!: Side;
  private right!: Side;

  protected override onInit() {
    const { panel } = this;
    this.left = new Side({
      fighter: panel.comAtkCuzhi,
      label: panel.comAtkLab,
      health: panel.barHpLeft,
      name: panel.tfNameLeft,
      level: panel.tfLvLeft,
      buffList: panel.listDown,
      icons: [panel.comIcon1, panel.comIcon2, panel.comIcon3],
      gate: panel.pos_ready_atk,
      stand: panel.pos_battle_atk,
      rotation: 0,
    });
    this.right = new Side({
      fighter: panel.comDefCuzhi,
      label: panel.comDefLab,
      health: panel.barHpRight,
      name: panel.tfNameRight,
      level: panel.tfLvRight,
      buffList: panel.listUp,
      icons: [panel.comIcon4, panel.comIcon5, panel.comIcon6],
      gate: panel.pos_ready_def,
      stand: panel.pos_battle_def,
      rotation: 180,
    });
    // The speed is static, so it also sets how fast the labels of ComTf rise.
    CuZhiMove._speed = pace.timeScale;
    panel.comAniBoCaoup.rotation = 180;
    panel.btnPlaySpeed.visible = false;
    panel.barMoment.bar_ctrl.ani.play(undefined, -1);
    // Just sets a flag, which play reads before the next event; the event on screen is still
    // played to its end.
    this.addStageClick(panel.btnShowRst, () => {
      this.isSkipped = true;
    });
  }

  protected override onShown() {
    super.onShown();
    SoundPlayer.inst.play(App.getSoundPath(Config.Data.Sound.cuzhiFightBg));
  }

  /** A fight is not gone back to. */
  override hide() {
    PanelFightCuZhi.dispose();
  }

  protected override onHide() {
    super.onHide();
    SoundPlayer.playBg();
  }

  protected override onDestroy() {
    super.onDestroy();
    // Timers and animations may still call back after this; with turn raised, whatever live has
    // wrapped does nothing on a panel that is gone.
    this.turn++;
    timer.cancel(this.watchdog);
    const { onClose } = this;
    // Cleared before the call, so that the callback runs once even if it leads back here.
    this.onClose = undefined;
    onClose?.();
  }

  setFightInfo(report: GamerCricketBattleReportDTO, score = 0) {
    const { panel } = this;
    this.hasFight = true;
    // position, isOver and isSkipped must be reset together with the report, or play would start
    // in the middle or go straight to the result.
    Object.assign(this, { report, score, position: 0, isOver: false, isSkipped: false });
    this.startedAt = ServerTime.getServerTime();
    panel.btnShowRst.visible = false;
    panel.comAniAtkEffect.visible = false;
    // Drops callbacks of a fight that was shown before. Anything wrapped by live for the new fight
    // has to be made after this.
    this.turn++;
    panel.c_ani_to_no();
    panel.c_win_to_empty();
    panel.tfWords.text = '两虫入盆，胜负将分';
    this.left.begin(report.atkList);
    this.right.begin(report.defList);
    // The runs work with these measures of the ring, so they are taken before play starts the
    // first event.
    CuZhiMove.measure(panel);
    this.watch();
    this.load(App.resCuZhiSpinePath, 'Fx_cuzhi_atk', panel.comAniAtkEffect);
    this.load(App.spineEffectPath, 'Fx_ui_ququbocao', panel.comAniBoCaoDown, panel.comAniBoCaoup);
    this.play();
  }

  /** Effects that come late, or not at all, are left out. */
  private load(folder: string, name: string, ...holders: UI_ComSpineFrameScale[]) {
    // The fight does not wait for these effects: play goes on while they load.
    SpineResLoad.loadSpine(folder, name, (data) => {
      for (const { comAni } of holders) comAni.component.setData(data);
    });
  }

  /** The same function, which does nothing once the fight has gone on without it. */
  private live(fn: Done): Done {
    // turn is read when the wrapper is made, not when it is called: made at turn 4, it does
    // nothing once play has raised turn to 5.
    const { turn } = this;
    return () => turn === this.turn && fn();
  }

  /** The end of the fight comes also when an event does not end. */
  private watch() {
    timer.cancel(this.watchdog);
    // While the player is away the wait starts anew, so that a paused app does not cut the fight
    // short.
    this.watchdog = timer.once(longestEvent, () => (hostEvents.isAway ? this.watch() : this.showResults()));
  }

  /** Plays the event at the current position, then the next ones. */
  private play() {
    const event = this.report.roundList?.[this.position];
    // A report without roundList also ends here, at its result.
    if (this.isSkipped || !event) return this.showResults();
    // Raised before next is made below, so next belongs to this event and the callbacks of the
    // last one are void.
    this.turn++;
    this.watch();
    const { battleType = 'BT_BEGIN', atkBuffList = [], defBuffList = [] } = event;
    // Checked between events, so the button can appear somewhat later than the tenth second. Once
    // visible it stays until another fight is set.
    const isLong = ServerTime.getServerTime() - this.startedAt >= longFight;
    if (isLong && Datas.hasLevel(veteran)) this.panel.btnShowRst.visible = true;
    this.left.setBuffs(atkBuffList);
    this.right.setBuffs(defBuffList);
    // A second call does nothing: the first has led to play or showResults, and either one raises
    // turn. So position cannot skip an event.
    const next = this.live(() => {
      this.position++;
      this.play();
    });
    // An event without a type is taken as BT_BEGIN, which passes on at once.
    this.events[battleType](event, next);
  }

  private readonly events: Record<CricketBattleType, (event: Round, next: Done) => void> = {
    BT_BEGIN: (_, next) => next(),

    BT_ROUND_START: (event, next) => {
      const { atk = {}, def = {} } = event;
      const { barMoment } = this.panel;
      // A tween of the last bout that still runs would move the bar away from 50 again.
      stopTweens(barMoment);
      barMoment.value = 50;
      const { tfNumberBelow, tfNumberUp, c_state } = barMoment.bar_ctrl;
      for (const share of [tfNumberBelow, tfNumberUp]) share.text = '50%';
      c_state.page = 'no';
      const introduce = this.live(() => this.introduce(event, next));
      together([(done) => this.left.enter(atk, done), (done) => this.right.enter(def, done)], introduce);
    },

    BT_TRIGGER_SKILL: (event, next) => {
      const { left, right } = this;
      const show = (side: Side, foe: Side, skill?: GamerCricketBattleSkillDTO) => (done: Done) => {
        // A side without a skill reports done at once, so it does not hold up the event.
        if (!skill?.skillId) return done();
        const { skillId, buffList = [] } = skill;
        if (!buffList.length) log.warn(`${side === left ? '攻击' : '防守'}方触发技能buff列表为空`, skillId);
        const work = this.live(() => {
          this.draw(event);
          // A curse lands on the opponent, another buff on the side whose skill it is.
          for (const buff of buffList) (isCurse(buff) ? foe : side).takeBuff(buff);
        });
        side.showOff(work, buffList.length, done);
      };
      this.tell(event);
      together([show(left, right, event.atkTriggerSkill), show(right, left, event.defTriggerSkill)], next);
    },

    BT_ATTACK: (event, next) => {
      const { left, right } = this;
      const [attacker, defender] = [left.views.fighter, right.views.fighter];
      for (const side of [left, right]) side.loop('move');
      const clash = this.live(() => this.clash(event, next));
      // The first cricket passed is the one that runs away, hence the swapped order in the next
      // case. If both were marked as fleeing, the attacker would be the one to run.
      if (event.AtkIsFlee) CuZhiMove.fleeMove(attacker, defender, true, clash);
      else if (event.DefIsFlee) CuZhiMove.fleeMove(defender, attacker, true, clash);
      else CuZhiMove.atkMove(defender, attacker, clash);
    },

    BT_ROUND_END: (event, next) => {
      const { atk = {}, def = {} } = event;
      const { c_win, ani_win } = this.panel;
      this.draw(event);
      // The negations make a missing isDead equal to false. Both fallen or both standing is a
      // draw.
      const isDraw = !atk.isDead === !def.isDead;
      this.left.endBout(isDraw ? 'dogfall' : def.isDead ? 'yes' : 'no', atk.isDead);
      this.right.endBout(isDraw ? 'dogfall' : atk.isDead ? 'yes' : 'no', def.isDead);
      const tell = this.live(() => {
        // Seen from the left side: yes means that the defender on the right has fallen.
        c_win.page = isDraw ? 'dogfall' : def.isDead ? 'yes' : 'no';
        ani_win.play(
          this.live(() => {
            c_win.page = 'empty';
            next();
          }),
        );
      });
      // Not cancelled when the panel closes; tell is wrapped by live and does nothing then.
      timer.once(lastLook, tell);
    },
  };

  /** Which bout it is; then both are tickled with grass, and come forward. */
  private introduce(event: Round, next: Done) {
    const { panel, left, right } = this;
    const { c_time, comAniBoCaoDown, comAniBoCaoup, ani } = panel;
    // When both sides are at their last cricket it is the fifth page, whatever the round says.
    // Otherwise round 1 gives one; a round that is missing or above 5 finds no name and leaves the
    // page as it is.
    const bout = left.isLast && right.isLast ? 'five' : bouts[(event.round ?? 0) - 1];
    if (bout) c_time.page = bout;
    panel.c_win_to_empty();
    panel.c_ani_to_yes();
    const tickle = this.live(() => {
      panel.c_ani_to_no();
      this.draw(event, 0.3);
      const come = this.live(() => {
        SoundPlayer.playEffect('cuzhiJiao');
        together([(done) => left.comeForward(done), (done) => right.comeForward(done)], next);
      });
      playOnce(comAniBoCaoup.comAni, 'start', () => {}, pace);
      // The lower effect alone leads on. If both did, the crickets would be sent forward twice.
      playOnce(comAniBoCaoDown.comAni, 'start', come, pace);
    });
    SoundPlayer.inst.playOneShot(App.getSoundPath('wardrum.mp3'));
    ani.play(tickle);
  }

  /** They have met: whoever was hurt shows who has bitten. */
  private clash(event: Round, next: Done) {
    const { left, right, panel } = this;
    const [{ fighter: one }, { fighter: other }] = [left.views, right.views];
    const { comAniAtkEffect: flash } = panel;
    for (const side of [left, right]) {
      side.loop('idle_fight');
      side.placeLabel();
    }
    // Halfway between the two: crickets at x 100 and 300 put the flash at 200.
    flash.setXY((one.x + other.x) / 2, (one.y + other.y) / 2);
    // The other one may bite before the light has faded.
    const fade = (how: PlayEnd) => {
      if (how === 'end') flash.visible = false;
    };
    const spark = () => {
      flash.visible = true;
      playOnce(flash.comAni, 'start', fade, pace);
    };
    // A change in atkAttrList is harm to the left side, so the right one is the biter. The order
    // also picks the sound: index 0 when the right side bites, 1 when the left does.
    const hits = [
      { biter: right, bitten: left, change: event.atkAttrList },
      { biter: left, bitten: right, change: event.defAttrList },
    ];
    const bite =
      ({ biter, bitten, change }: (typeof hits)[number], i: number) =>
      (done: Done) => {
        // No loss of endurance means no bite, and the step is done at once.
        if (change?.attributeType !== 'ATTR_ENDURANCE') return done();
        const land = this.live(() => {
          spark();
          SoundPlayer.inst.playOneShot(App.getSoundPath(Config.Data.Sound.cuzhiYao[i]));
          bitten.suffer(change.changeValue ?? 0);
          this.draw(event);
        });
        biter.bite(land, done);
      };
    together(hits.map(bite), next);
  }

  private tell(event: Round) {
    // An event without words of its own empties the line, so the text of the last one does not
    // linger.
    this.panel.tfWords.text = words[event.battleType ?? '']?.(event) ?? '';
  }

  /** Health and spirit as they are after the event, and what has happened in words. Spirit may take seconds to get there. */
  private draw(event: Round, seconds = 0) {
    const { atk = {}, def = {} } = event;
    const { barMoment } = this.panel;
    const { bar_ctrl } = barMoment;
    this.left.views.health.component.setValues(atk.endurance, atk.enduranceInit);
    this.right.views.health.component.setValues(def.endurance, def.enduranceInit);
    const [mine = 0, his = 0] = [atk.momentum, def.momentum];
    // 30 against 10 gives 75 and 25. Shares are rounded down, and with no momentum on either side
    // both are 50, which avoids dividing by zero.
    const share = (part: number) => (mine + his > 0 ? Math.floor((part / (mine + his)) * 100) : 50);
    // A tween still under way would overwrite the value that is set below.
    stopTweens(barMoment);
    if (seconds)
      tween(barMoment)
        .to(seconds, { value: share(mine) })
        .start();
    else barMoment.value = share(mine);
    bar_ctrl.tfNumberBelow.text = `${share(mine)}%`;
    bar_ctrl.tfNumberUp.text = `${share(his)}%`;
    bar_ctrl.c_state.page = mine === his ? 'no' : 'yes';
    // With equal momentum neither side leads, so the tab keeps its page and c_state says no.
    if (mine !== his) bar_ctrl.c_tab.page = mine > his ? 'up' : 'down';
    this.tell(event);
  }

  private showResults() {
    if (this.isOver) return;
    this.isOver = true;
    // Voids whatever the current event still waits for. leave is made after this, and therefore
    // stays valid until the panel is destroyed or gets another fight.
    this.turn++;
    for (const { views } of [this.left, this.right]) views.label.component.cleanShowList();
    const leave = this.live(() => this.hide());
    showResult(this.report, this.score, leave);
    // Nobody stays in a ring whose result does not come.
    timer.cancel(this.watchdog);
    // After ten seconds with neither the panel for a win nor the one for a defeat open, the ring
    // closes by itself, and onDestroy then runs onClose.
    this.watchdog = timer.once(longestEvent, () => {
      if (!shownPanel('PanelFightWinItemGet') && !shownPanel('PanelFightResFailGet')) leave();
    });
  }
}
