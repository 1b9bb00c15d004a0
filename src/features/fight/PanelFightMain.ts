import { App, SoundPlayer } from '../../app';
import { Config } from '../../config';
import { DataLocalGlobal, Datas, GameSeting } from '../../data';
import { timer } from '../../engine';
import type { BattleResultDTO } from '../../proto';
import { BasePanel, PanelManager, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelFightMain } from '../../ui/views/Fight';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { FightRunnerData } from './FightRunnerData';
import { bringSounds } from './stage/loads';
import { filesOf, lookOf } from './stage/looks';
import { sceneOf } from './stage/scene';

/** Ms until the fight of a story can be skipped. */
const storySkip = 5000;

/** Where battles are shown. Each has a screen of its own, which stays below the result and goes with it. */
export class PanelFightMain extends BasePanel<UI_PanelFightMain> {
  private storySkipTimer = 0;

  /** The screen of the battle that is being prepared; nobody sees it yet. */
  static createInstance() {
    const panel = PanelFightMain.instance<PanelFightMain>() ?? new PanelFightMain();
    PanelManager.addPanel(panel);
    return panel;
  }

  /** Loads ahead where a battle takes place, who fights, and what is seen and heard of that. */
  static prepare(report: BattleResultDTO) {
    const { scene } = sceneOf(report);
    for (const layer of [1, 2, 3]) SpineResLoad.loadSpine(App.spineFightScenePath, `${scene}_0${layer}`);
    for (const fighter of [report.attacker, report.defender])
      if (fighter) SpineResLoad.loadSpine(App.resRolePath, lookOf(fighter).row.f_res, bringSounds);
    for (const file of filesOf(report)) SpineResLoad.loadSpine(App.resSkillEffectPath, file);
    const { Fx_buff_zi, Fx_ui_zhandoushuzi } = SpineData.instance;
    for (const effect of [Fx_buff_zi, Fx_ui_zhandoushuzi]) SpineResLoad.loadBySpineData(effect);
  }

  /** A blow has landed. */
  get hasStruck() {
    return FightRunnerData.instance.battle.hasStruck;
  }

  protected override onInit() {
    super.onInit();
    const { btnShowRst, btnPlaySpeed, btnGuideSkip, comHeadLeft } = this.panel;
    this.addStageClick(btnShowRst, () => this.skip());
    this.addStageClick(btnPlaySpeed, () => this.changeSpeed());
    this.addStageClick(btnGuideSkip, () => FightRunnerCtrl.skip());
    if (Datas.isDeveloper) this.addStageClick(comHeadLeft, () => FightRunnerCtrl.skip());
  }

  protected override onShown() {
    super.onShown();
    const { btnPlaySpeed, btnGuideSkip } = this.panel;
    const data = FightRunnerData.instance;
    const { c_x } = btnPlaySpeed;
    const speeds = Config.Data.ConstClient.fightPlaySpeed;
    // A story runs at a speed of its own.
    c_x.selectedIndex = data.isGuide ? Math.max(0, speeds.indexOf(data.speed)) : GameSeting.fightPlaySpeed;
    if (data.isGuide)
      this.storySkipTimer = timer.once(storySkip, () => {
        btnGuideSkip.visible = true;
      });
    else data.speed = speeds[c_x.selectedIndex];
    // Whoever has never seen a faster battle learns of it once.
    const isNew = !DataLocalGlobal.fightSpeedUpRedPoint && !c_x.selectedIndex;
    btnPlaySpeed.c_hint.page = isNew ? 'yes' : 'no';
    if (isNew) DataLocalGlobal.fightSpeedUpRedPoint = true;
  }

  private changeSpeed() {
    const { c_x, c_hint } = this.panel.btnPlaySpeed;
    const next = (c_x.selectedIndex + 1) % c_x.pageCount;
    c_x.selectedIndex = next;
    c_hint.page = 'no';
    FightRunnerData.instance.speed = Config.Data.ConstClient.fightPlaySpeed[next];
    GameSeting.fightPlaySpeed = next;
  }

  private skip() {
    const data = FightRunnerData.instance;
    const roundsLeft = data.getSkipFightNeedRound() - data.curRoundIdx - 1;
    // Whoever has his result by then need not wait any more.
    if (roundsLeft > 0) data.battle.atEnd(ComTipsCtrl.showFormat(Config.Data.Lang.tipPassFightRoundLess, roundsLeft));
    else FightRunnerCtrl.skip();
  }

  override hide() {
    PanelFightMain.dispose();
  }

  protected override onHide() {
    super.onHide();
    timer.cancel(this.storySkipTimer);
    SoundPlayer.playBg();
  }
}
