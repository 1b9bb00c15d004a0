/*
 * Shows the player opposite the monster of the next spring and leads him on after a victory.
 * `update` draws everything from `Datas.allData` and remembers which monster stands there. After a
 * won battle `updateOnWin` compares that monster with the next one; if they differ, the fall, the
 * passing desert and the arrival follow one another through callbacks, and a last `update` writes
 * the new texts. Touches are locked from the start of this chain until the arrival or until the
 * time limit.
 */
import { App, CnTools, calls } from '../../app';
import { type CharacterResRow, Config, type MonsterRow } from '../../config';
import { ConfigTools, Count, DataArmor, Datas } from '../../data';
import { stopTweens, timer, tween } from '../../engine';
import { playOnce, root } from '../../kit';
import { ask } from '../../net';
import { BasePanel, ListRender, openPanel, PanelEvents, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComSpineFrameScale } from '../../ui/views/Common';
import type { UI_PanelYyq } from '../../ui/views/FightYyq';
import { openAfter } from '../../widgets/present';
import { PanelAni } from '../../widgets/spine/PanelAni';
import { PanelYyqComplete } from './PanelYyqComplete';
import { YyqUtil } from './YyqUtil';

/** Seconds in which the desert passes by, and those after which touches count again whatever has happened. */
const [wayTime, longestWay] = [0.75, 8];
const arrivalSpeed = 1.8;

/** The springs: the player, and who drinks at the next one. */
export class PanelYyq extends BasePanel<UI_PanelYyq> {
  static readonly landscape = () => 'yyq';
  roleResConf?: CharacterResRow;
  /**
   * The monster on the screen, which after a victory is still the defeated one until `update`
   * runs. `updateOnWin` relies on this difference.
   */
  monsterConf?: MonsterRow | null;
  /**
   * Keys of the two figures as `stand` gave them, kept so that `keepFigures` can name them.
   */
  role1SpineKey = '';
  role2SpineKey = '';

  protected override onInit() {
    super.onInit();
    const { bg, btnBack, btnFight, btnAward, btnNeiJia, BtnOrd, btnComplete, btnShowMontstProp } = this.panel;
    // All three stretches bear the same picture, so the ground looks alike at the end of the way
    // and when `updateOnWin` puts it back to 0.
    for (const stretch of [bg.bg1, bg.bg2, bg.bg3]) stretch.url = App.getBgPath(PanelYyq.landscape());
    btnFight.clickItv = 1500;
    this.addStageClick(btnBack, () => PanelYyq.dispose());
    this.addStageClick(btnFight, () => ask(btnFight, 'yueYaSpringFight'));
    this.addStageClick(btnNeiJia, () => calls.neijia?.enter());
    this.addStageClick(BtnOrd, () => ask(BtnOrd, 'yueYaSpringRank'));
    this.addStageClick(btnAward, () => openPanel('PanelYyqReward'));
    this.addStageClick(btnComplete, () => {
      // Set before asking, because the answer refreshes `PanelYyqComplete`, whose `update` reads
      // this id.
      PanelYyqComplete.nowShowId = stageToClaim();
      const visitors = ask(btnComplete, 'yueYaSpringStageRank', PanelYyqComplete.nowShowId);
      // The player may have left the springs before the answer came; then nothing opens over
      // another screen.
      openAfter(visitors, () => btnComplete.onStage && openPanel('PanelYyqComplete'));
    });
    this.addStageClick(btnShowMontstProp, () =>
      openPanel('PanelLjfMonsterInfo', (panel) => panel.setNormalMonster(this.monsterConf!.id)),
    );
  }

  protected override onShown() {
    super.onShown();
    // Claiming in either dialog changes what the dots have to tell, so they are counted again when
    // it closes. `onHide` takes off the same method with the same `this`.
    for (const rewards of ['PanelYyqReward', 'PanelYyqComplete'] as const)
      PanelEvents.onPanelClose(rewards, this.updateDots, this);
  }

  protected override onHide() {
    super.onHide();
    for (const rewards of ['PanelYyqReward', 'PanelYyqComplete'] as const)
      PanelEvents.offPanelClose(rewards, this.updateDots, this);
  }

  /** The stage to fight for next; null when all are won. */
  getNowLevelConf() {
    // `stageId` is the last spring won. Without one the first row is next; otherwise `nextId`
    // leads on, so the order comes from the table and not from counting ids up.
    const { stageId } = Datas.allData.yueYaSpringGamerInfo;
    if (!stageId) return Config.Data.YueYaQuanLevel[0];
    return Config.getYueYaQuanLevel(Config.getYueYaQuanLevel(stageId)?.nextId ?? 0);
  }

  override update() {
    if (!this.isShowing) return;
    const { panel } = this;
    const { comAniScaleRole, comAniScaleMonster, comAniScaleMonsterEffect } = panel;
    // Stands before the early return below, as rewards may still wait when the last spring is won.
    this.updateDots();
    panel.c_tween_to_no();
    panel.btnNeiJia.grey = !!DataArmor.lock;
    this.roleResConf = ConfigTools.getCharacterRes();
    this.role1SpineKey = this.stand(comAniScaleRole, this.roleResConf);

    const stage = this.getNowLevelConf();
    panel.c_end.page = stage ? 'no' : 'yes';
    // With no spring left, monster and vapour vanish, and the return below keeps the rest from
    // reading a missing row.
    comAniScaleMonster.visible = comAniScaleMonsterEffect.visible = !!stage;
    if (!stage) return;
    this.monsterConf = Config.getMonster(stage.monsterId);
    this.role2SpineKey = this.stand(comAniScaleMonster, looksOf(stage.monsterId));
    panel.tfLevel.setVars(stage.id);
    panel.tfMonsterName.text = this.monsterConf?.name ?? '';
    panel.tfMonsterPow.tfPow.text = CnTools.formatNum(Count.countMonsterPow(stage.monsterId));
    ListRender.render_UI_ComItemIcon(panel.listReward, stage.levelReward as [number, number][]);

    const vapour = comAniScaleMonsterEffect.comAni.component;
    // The vapour is the same at every spring, so one loading is enough for all later updates.
    if (vapour.loaded) return;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_yueyaquanguaiwu, (data) => {
      if (vapour.ui.isDisposed) return;
      vapour.setData(data);
      vapour.play('start', true);
    });
  }

  private updateDots() {
    const { btnAward, btnComplete } = this.panel;
    btnAward.c_hint.page = YyqUtil.YyqLevelHasCanGet ? 'yes' : 'no';
    btnComplete.c_hint.page = YyqUtil.YyqServerHasCanGet ? 'yes' : 'no';
  }

  /** A battle lets go of all figures that it has loaded; these two are seen again. */
  keepFigures() {
    for (const key of [this.role1SpineKey, this.role2SpineKey]) SpineResLoad.removeRecordRes(key);
  }

  /** Somebody stands there and breathes, as soon as his figure has come. Gives the key of the figure. */
  private stand({ comAni }: UI_ComSpineFrameScale, looks: CharacterResRow, arrived?: () => void) {
    // `sign` names the looks wanted last. The same looks are not loaded twice, unless `arrived` is
    // given: that caller waits for the callback and would otherwise never go on.
    const { component } = comAni;
    if (component.sign !== looks || arrived) {
      component.sign = looks;
      SpineResLoad.loadSpine(App.resRolePath, looks.f_res, (data) => {
        // Figures may come late or out of order. If A is asked for and then B, `sign` is B when A
        // comes, and A is dropped instead of covering B.
        if (!this.isShowing || component.sign !== looks) return;
        component.setResConf(looks);
        component.setData(data);
        if (arrived) arrived();
        else component.play(looks.f_idle, true);
      });
    }
    return SpineResLoad.removeRecordRes2(App.resRolePath, looks.f_res);
  }

  /** The defeated one falls, and the way leads on to the next spring. */
  updateOnWin() {
    if (!this.isShowing) return;
    const { panel } = this;
    const { comAniScaleMonster } = panel;
    panel.bg.x = 0;
    const next = this.getNowLevelConf();
    // He may stand at the next spring already: the line was down during the fight.
    if (!next || next.monsterId === this.monsterConf?.id) return this.update();
    // Locked before the first animation, since the way depends on callbacks and loading. `arrive`
    // unlocks sooner when all goes well; the limit helps when a figure never comes.
    root.lockClick(longestWay);
    panel.c_tween_to_yes();
    const { f_lose } = looksOf(this.monsterConf?.id);
    // The order is: the effect closes, the monster falls, a second passes, the way begins. The
    // callback is set before the effect is shown so that its end finds it.
    PanelAni.onceOnClose = () =>
      playOnce(comAniScaleMonster.comAni, f_lose, () => timer.once(1000, () => this.startTween()));
    PanelAni.showWithSpineData(SpineData.instance.Fx_ui_yueyaquanjibai, 'start', comAniScaleMonster, -12, -60);
  }

  private startTween() {
    if (!this.isShowing) return;
    const { panel } = this;
    const { bg, comAniScaleRole, comAniScaleMonster, comAniScaleMonsterEffect } = panel;
    const figures = [comAniScaleRole, comAniScaleMonster];
    // Remembered before anything moves, because the tweens overwrite `x` and the figures must come
    // back to these places.
    const places = figures.map(({ x }) => x);
    // Two stretches to the left. Were a stretch 1000 wide, the ground would end at -2000 and a
    // monster at 580 would go to -1420: figures and ground move by the same distance, so the two
    // seem to be left behind.
    const way = -2 * bg.bg1.width;
    comAniScaleMonsterEffect.visible = false;
    panel.c_tween_to_yes();
    for (const figure of figures)
      tween(figure)
        .to(wayTime, { x: figure.x + way })
        .start();
    tween(bg)
      .to(wayTime, { x: way })
      .call(() => {
        // The tweens of the figures last as long as that of the ground. They are stopped before
        // `x` is put back, or a last step could carry a figure away again. Both stay hidden until
        // the new monster has been loaded.
        figures.forEach((figure, i) => {
          stopTweens(figure);
          figure.x = places[i];
          figure.visible = false;
        });
        this.arrive();
      })
      .start();
  }

  /** Both come to the next spring, and everything can be touched again. */
  private arrive() {
    const { comAniScaleRole: role, comAniScaleMonster: monster } = this.panel;
    const looks = looksOf(this.getNowLevelConf()?.monsterId);
    const own = this.roleResConf ?? ConfigTools.getCharacterRes();
    const speed = { timeScale: arrivalSpeed };
    // The player waits for the monster's figure too, so that both come into sight together.
    this.role2SpineKey = this.stand(monster, looks, () => {
      role.visible = monster.visible = true;
      playOnce(role.comAni, own.f_enter_l[0], () => role.comAni.component.play(own.f_idle, true), speed);
      // Runs when the monster has entered. Only now does `update` bring its name, its power and
      // the vapour, and make it the monster of the next comparison.
      const ready = () => {
        monster.comAni.component.play(looks.f_idle, true);
        this.update();
        root.unlockClick();
      };
      playOnce(monster.comAni, looks.f_enter_r[0], ready, speed);
    });
  }
}

const looksOf = (monsterId?: number) => ConfigTools.getCharacterResByBaseRoleDTO(null, 0, monsterId);

/** The spring whose reward for everybody is the next to claim. */
function stageToClaim() {
  // A claimable spring goes first. Otherwise it is the one behind the highest claimed: after 5
  // comes 6. With nothing claimed, -1 is not found, `last` is -1 and the first row is taken;
  // behind the last row there is none, so that row itself stays.
  const { canGetRewardLevel, maxGetRewardLevel } = YyqUtil.getServerLevelInfo();
  if (canGetRewardLevel >= 0) return canGetRewardLevel;
  const rows = Config.Data.YueYaQuanLevelReward;
  const last = rows.findIndex(({ id }) => id === maxGetRewardLevel);
  return (rows[last + 1] ?? rows[last]).id;
}
