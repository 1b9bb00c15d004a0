/*
 * Takes a battle from its report to the moment when the player sees the fighters. One handler
 * draws the curtain and builds the panel behind it, one fills the panel and loads the figures, one
 * waits for the curtain and opens it, and one starts the glow of the full gauges. They share the
 * runner's `data` and hand over through `passTo(this.outComplete)`. `data.panel` has to be set by
 * the first before the others run, since they read it at once. A failed package or a report
 * without both fighters ends in `FightRunnerCtrl.skip()`.
 */
import { App, all, type BaseFlowHandler, HostTools, type Load, LongTools, SoundPlayer } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { log } from '../../../engine';
import { playOnce, root } from '../../../kit';
import type { BattleGroupDTO } from '../../../proto';
import { PanelManager, SpineData, UIPackages } from '../../../ui';
import type { UI_ComSkillJueState } from '../../../ui/views/Fight';
import { PanelAniNormal } from '../../../widgets/spine/PanelAniNormal';
import { FightHandler } from '../core/FightHandler';
import { FightRunnerCtrl } from '../FightRunnerCtrl';
import type { Effect } from '../FightRunnerData';
import { PanelFightMain } from '../PanelFightMain';
import type { ComFightRole } from './ComFightRole';
import { bringSounds, effect, figure, longestLoad } from './loads';
import { lookOf, looksOf, skillEffect } from './looks';
import { sceneOf } from './scene';

/** The screen that the curtain was drawn for. */
const drawn = { width: 750, height: 1334 };

/** Draws the curtain, and puts up the stage behind it. */
export class Hd_fightInitUi extends FightHandler {
  static override readonly HName = '战斗初始化UI';
  outComplete?: BaseFlowHandler;
  /**
   * Does nothing until `run` replaces it, so `onBreak` may call it even in a story, where no
   * waiting sign was put up.
   */
  private endWait = () => {};

  override run() {
    const { data } = this;
    // Started with the long limit because loading comes next; Hd_FightStartHander calls it again
    // without an argument.
    data.startTimeOutShowRst(longestLoad);
    // A story goes on without a curtain.
    if (data.isGuide) return this.loadScreen();
    this.endWait = PanelManager.showWait();
    // `effect` only prepares the load. It begins when `curtain` is called below, and this callback
    // receives the art.
    const curtain = effect(SpineData.instance.Fx_ui_zhandouzi, (banner) => {
      this.endWait();
      const { ani, width, height } = PanelAniNormal.show().panel;
      // The larger ratio wins, so that no strip of the panel stays uncovered. On a panel of 750 by
      // 1624 the ratios are 1 and about 1.22; 1.22 is used and the sides hang over.
      const scale = Math.max(width / drawn.width, height / drawn.height);
      ani.setScale(scale, scale);
      ani.component.setData(banner);
      // `waitForCurtain` looks for 'idle' to know that 'begin' is over, so this name ties the two
      // handlers together. Nothing more is played on an animation that is gone.
      playOnce(ani, 'begin', (how) => how !== 'gone' && ani.component.play('idle', true));
    });
    // Goes on as soon as the curtain is loaded, not when 'begin' has ended; the screen loads while
    // the curtain is still closing.
    curtain(() => this.loadScreen());
  }

  /**
   * A battle broken off before the banner arrives would otherwise leave the waiting sign up.
   */
  protected override onBreak() {
    this.endWait();
  }

  /** The package goes with each battle screen. */
  private loadScreen() {
    const { battle } = this.data;
    UIPackages.Fight.loadFromBundle(
      PanelManager.fguiBundle!,
      battle.live((error?: Error) => (error ? FightRunnerCtrl.skip() : this.runNext())),
    );
  }

  /**
   * Builds the panel without showing it; `waitForCurtain` does that later.
   */
  private runNext() {
    const { data } = this;
    const { battle } = data;
    const { type } = data.fightData!;
    const panel = PanelFightMain.createInstance().panel;
    data.panel = panel;
    // A hidden trace of how far the start has come. Run in the order of the classes here, with a
    // curtain and the third layer arriving last, it reads '14679cdfg'.
    panel.tfInfo.visible = false;
    panel.tfInfo.text = '1';
    panel.c_guide.page = data.isGuide ? 'yes' : 'no';
    panel.c_fightType.page = type === 'BT_CJG' ? 'cjg' : 'default';
    panel.tfCjgBox.setVars(0);
    if (type === 'BT_GANG_BOSS') data.gangLevel = Datas.allData.gangdata.gang?.level ?? 1;
    data.resetFlyTf();

    const { scene, music } = sceneOf(data.fightData!);
    const playMusic = () => SoundPlayer.inst.play(App.getSoundPath(music));
    // A newcomer waits for his first fight: what he sees of it comes first.
    if (data.isGuide) battle.atFirstBlow(playMusic);
    else playMusic();
    const { comBg01, comBg03, comRoleFight } = panel.comFightScene;
    let last = 0;
    // Layer i takes the file with the suffix i + 1, so comBg01 gets `_01`. The middle one sits
    // inside comRoleFight, together with the fighters.
    const layers = [comBg01, comRoleFight.comBg02, comBg03].map((holder, i) =>
      figure(App.spineFightScenePath, `${scene}_0${i + 1}`, (layer) => {
        holder.component.setData(layer);
        holder.component.play('idle', true);
        // Holds 2, 3 or 4 for the layer that came last, and stays 0 if none came.
        last = i + 2;
      }),
    );
    all(layers, () => {
      panel.tfInfo.text += last;
      this.passTo(this.outComplete);
    });
  }
}

/** Brings both fighters, and all that the report will show. */
export class Hd_fightInit extends FightHandler {
  static override readonly HName = '战斗初始化';
  outComplete?: BaseFlowHandler;

  override run() {
    const { data } = this;
    const { panel } = data;
    const { attacker, defender, type } = data.fightData!;
    panel.tfInfo.text += '6';
    if (!attacker || !defender) {
      log.error('战斗数据有误, 没有攻击方或者防御方');
      return FightRunnerCtrl.skip();
    }
    if (Datas.isDeveloper) Object.assign(globalThis, { copyFightData: () => copy(data.fightData) });
    // A speed below 1 counts as not chosen yet. It is settled before the loads, because the glow
    // further down is played at this speed.
    if (data.speed < 1) data.speed = Config.Data.ConstClient.fightPlaySpeed[0];
    const { comRoleFight } = panel.comFightScene;
    const left = comRoleFight.comLeftRole.component;
    const right = comRoleFight.comRightRole.component;
    Object.assign(data, { leftRole: left, rightRole: right });
    const { pLeftAtk, pLeftDef, pLeftMid, pLeftSkill, pRightAtk, pRightDef, pRightMid, pRightSkill } = comRoleFight;
    // The marks must be given in the order attack, defence, middle, skill, since they are assigned
    // by position. A fighter starts on its defence mark.
    const stand = (role: ComFightRole, group: BattleGroupDTO, isLeft: boolean, ...marks: { x: number }[]) => {
      role.isLeft = isLeft;
      [role.atkPosX, role.defPosX, role.midPosX, role.skillPosX] = marks.map(({ x }) => x);
      role.ui.x = role.defPosX;
      role.init(group.id ?? 0);
    };
    stand(left, attacker, true, pLeftAtk, pLeftDef, pLeftMid, pLeftSkill);
    stand(right, defender, false, pRightAtk, pRightDef, pRightMid, pRightSkill);
    this.reset(attacker, defender);

    // The looks of a blow are crossed: what the left fighter hits with is kept as what is seen
    // when the right one is struck, and the other way round.
    const loads: Load[] = [
      ...this.dress(left, attacker, data.rightBeAtkAniRes),
      ...this.dress(right, defender, data.leftBeAtkAniRes),
      ...looksOf(data.fightData!),
      effect(SpineData.instance.Fx_buff_zi, (texts) => {
        data.headTxtAni = texts;
      }),
      effect(SpineData.instance.Fx_ui_zhandoushuzi, (numbers) => {
        data.aniNumber = numbers;
      }),
    ];
    // Joins the same list, so the battle does not begin before this glow is there.
    if (type === 'BT_YUE_YA_SPRING') {
      const around = effect(SpineData.instance.Fx_ui_yueyaquanguaiwu, (glow) => {
        right.effect.setData(glow);
        right.effect.play('start', true, data.speed);
      });
      loads.push(around);
    }
    // Large, and wanted only when the first art is announced.
    const names = effect(SpineData.instance.Fx_hanzhao, (names) => panel.comSkillName.component.setData(names));
    // The art names start to load only now, and nobody waits for them: their callback is empty and
    // the next handler follows at once.
    all(loads, () => {
      names(() => {});
      this.passTo(this.outComplete);
    });
  }

  private reset(attacker: BattleGroupDTO, defender: BattleGroupDTO) {
    const { data } = this;
    const { panel } = data;
    panel.comSkillName.visible = false;
    // Players greet each other; whoever else stands there is told of.
    const { desc } = Config.getMonster(defender.monsterId ?? 0) ?? {};
    // For a defender without a description the words of the panel stay as they are.
    if (desc) panel.tfWords.plainText = desc;
    panel.tfRound.setVars(1);
    for (const list of [panel.listBuffLeft, panel.listBuffRight]) for (const icon of list.rows()) list.giveBack(icon);
    // Sets the counters to the beginning. The health maxima become 0 here, so the two
    // `updateHpMax` calls have to come after this.
    Object.assign(data, {
      midSceneBreaked: false,
      leftHpBar: panel.barHpLeft,
      rightHpBar: panel.barHpRight,
      leftHuDun: 0,
      rightHuDun: 0,
      leftHpMax: 0,
      rightHpMax: 0,
      leftHpNow: LongTools.toNumber(attacker.currHp),
      rightHpNow: LongTools.toNumber(defender.currHp),
      cjgBoxIdx: 0,
      curRoundIdx: 0,
      curTurnIdx: 0,
      curSkillIdx: 0,
      curEffectIdx: 0,
    });
    // Kind 1 is the sword gauge, kind 2 the ultimate one; `prepare` returns the page that shows or
    // hides it.
    panel.c_leftHasSword.page = prepare(panel.comSkillSwordProgressLeft, attacker, 1);
    panel.c_leftHasJueji.page = prepare(panel.comSkillJueProgressLeft, attacker, 2);
    panel.c_rightHasSword.page = prepare(panel.comSkillSwordProgressRight, defender, 1);
    panel.c_rightHasJueji.page = prepare(panel.comSkillJueProgressRight, defender, 2);
    data.updateHpMax(LongTools.toNumber(attacker.maxHp1), attacker.id);
    data.updateHpMax(LongTools.toNumber(defender.maxHp1), defender.id);
  }

  /** Face, name and figure of a fighter; nobody sees the figure before it enters. */
  private dress(role: ComFightRole, group: BattleGroupDTO, blow: Effect): Load[] {
    // Sets what needs no loading at once and returns the loads unstarted; `run` passes them to
    // `all` with the rest.
    const { panel, roleSlotColorIdx } = this.data;
    const { ani, ui, isLeft } = role;
    const { skin, realm, row } = lookOf(group);
    const [name, head] = isLeft ? [panel.comNameLeft, panel.comHeadLeft] : [panel.comNameRight, panel.comHeadRight];
    name.tf.plainText = group.name ?? '';
    head.component.setData(skin, realm, group.monsterId);
    log.info(group.monsterId ? `和npc对战, 怪物id:${group.monsterId}` : '和玩家对战', '战斗资源:', row.f_res);
    ani.stop();
    ani.setResConf(row);
    const [x, y] = isLeft ? row.f_s_l : row.f_s_r;
    ani.setScale(x, y);
    ui.visible = ui.comAniScaleEffect.visible = false;
    // `skinHit` holds the art first and the animation name second. The name is stored here, the
    // art goes to `skillEffect` below.
    [, blow.ani] = row.skinHit;
    return [
      figure(App.resRolePath, row.f_res, (figure) => {
        ani.setData(figure);
        bringSounds(figure);
        for (const [i, [red, green, blue]] of (role.getSlotColor(roleSlotColorIdx) ?? []).entries())
          ani.changeSlotColor(['maincolor', 'othercolor'][i], red, green, blue, 1);
      }),
      skillEffect(row.skinHit[0], blow),
    ];
  }
}

/** Opens the curtain. */
export class Hd_FightStartHander extends FightHandler {
  static override readonly HName = '战斗开始额外处理';
  outComplete?: BaseFlowHandler;

  override run() {
    this.data.startTimeOutShowRst();
    this.data.panel.tfInfo.text += '7';
    this.waitForCurtain();
  }

  /** The stage comes when the curtain hides it. */
  private waitForCurtain() {
    // Looks again every 50 ms while the curtain still plays something other than 'idle'. With no
    // curtain on the stage, as in a story, it goes straight on.
    const { panel, battle } = this.data;
    const curtain = PanelAniNormal.instance();
    const ani = curtain?.onStage ? curtain.panel.ani : undefined;
    if (ani && ani.component.skeleton.animation !== 'idle') return battle.after(50, () => this.waitForCurtain());
    // The panel is shown first and the curtain lifted above it afterwards; the other way round the
    // stage would cover the curtain.
    PanelFightMain.show();
    curtain?.setToTop();
    // Whoever asked for the battle has locked all taps until something is to be seen.
    root.unlockClick();
    panel.tfInfo.text += '9';
    // The mark 'e' stands for a start without a curtain, 'd' for one whose curtain has played to
    // its end.
    if (!ani) return this.begin('e');
    playOnce(
      ani,
      'start',
      battle.live(() => {
        PanelAniNormal.dispose();
        this.begin('d');
      }),
    );
  }

  private begin(mark: string) {
    const { panel } = this.data;
    panel.tfInfo.text += `c${mark}`;
    panel.c_fightSceneState_to_init();
    this.passTo(this.outComplete);
  }
}

/** The force for a sword art is there from the beginning, that for an ultimate one has to gather. */
export class Hd_initFightSkill extends FightHandler {
  static override readonly HName = '初始技能';
  outComplete?: BaseFlowHandler;

  override run() {
    const { panel } = this.data;
    panel.tfInfo.text += 'fg';
    // Only the sword gauges, because `prepare` fills those from the start and leaves the ultimate
    // ones at 0.
    for (const { aniFull } of [panel.comSkillSwordProgressLeft, panel.comSkillSwordProgressRight])
      aniFull.component.playIdx(1);
    this.passTo(this.outComplete);
  }
}

/** For the console of developers, who keep the report of a battle. */
function copy(report: unknown) {
  log.info('战斗数据', report);
  HostTools.copyTxt(JSON.stringify(report));
}

/** Shows the gauge of the last art of this kind, if there is one. */
function prepare({ bar, listSplit, c_isFull }: UI_ComSkillJueState, { skills = [] }: BattleGroupDTO, kind: 1 | 2) {
  // Arts without a row in the config drop out, and of several of one kind the last counts.
  const art = skills.map(({ tplId }) => Config.getKungFu(tplId ?? 0)).findLast((row) => row?.type === kind);
  if (!art) return 'no';
  const isFull = kind === 1;
  // One segment for each point of power: with a `powMax` of 4 and a list 200 wide, four marks of
  // 50 fill the bar.
  listSplit.numItems = bar.max = art.powMax;
  for (const mark of listSplit.rows()) mark.width = listSplit.width / art.powMax;
  bar.value = isFull ? art.powMax : 0;
  c_isFull.page = isFull ? 'yes' : 'no';
  return 'yes';
}
