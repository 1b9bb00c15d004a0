import { App, BaseFlowHandler } from '../../app';
import { ConfigTools } from '../../data';
import { type SkeletonData, timer } from '../../engine';
import { root } from '../../kit';
import type { BattleResultDTO } from '../../proto';
import { openPanel, PanelManager, SpineResLoad } from '../../ui';
import { Duel, lookOf, type Resources } from './Duel';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { FightRunnerData } from './FightRunnerData';

/** Nothing that goes wrong keeps the player from the result longer than this. */
const longest = 12_000;

/** Loads what a battle needs and shows its great moments. */
export class Hd_playDuel extends BaseFlowHandler {
  static override readonly HName = '播放对决';
  outComplete?: BaseFlowHandler;
  private watchdog = 0;
  private endWait = () => {};

  override run() {
    const report = FightRunnerData.instance.fightData!;
    this.watchdog = timer.once(longest, () => FightRunnerCtrl.skip());
    // A battle that was left, and another one begun, is another battle.
    const isWanted = () => this.runing && FightRunnerData.instance.fightData === report;
    const endWait = PanelManager.showWait();
    this.endWait = endWait;
    load(report, (resources) => {
      endWait();
      if (!isWanted()) return;
      openPanel('PanelFightMain', (panel) => {
        // Callers lock all taps until something is to be seen.
        root.unlockClick();
        const duel = new Duel(panel.panel, report, resources);
        duel.play(() => {
          if (!isWanted()) return;
          timer.cancel(this.watchdog);
          this.passTo(this.outComplete);
        });
      });
    });
  }

  protected override onBreak() {
    this.endWait();
    timer.cancel(this.watchdog);
  }
}

/** The figures go again with the battle screen. */
function load({ attacker, defender, type, win }: BattleResultDTO, done: (resources: Resources) => void) {
  const sceneOf = type === 'BT_STAGE_JY' ? ConfigTools.getBgConf_LevelJingYing : ConfigTools.getBgConf_Level;
  const { fight } = sceneOf(!!win);
  const wanted: Record<keyof Resources, [folder: string, name: string]> = {
    left: [App.resRolePath, lookOf(attacker).f_res],
    right: [App.resRolePath, lookOf(defender).f_res],
    hit: [App.resSkillEffectPath, 'Fx_hit'],
    numbers: [App.spineEffectPath, 'Fx_ui_zhandoushuzi'],
    near: [App.spineFightScenePath, `${fight}_01`],
    ground: [App.spineFightScenePath, `${fight}_02`],
    far: [App.spineFightScenePath, `${fight}_03`],
  };
  const loaded: Partial<Resources> = {};
  const names = Object.keys(wanted) as (keyof Resources)[];
  for (const name of names) {
    const [folder, file] = wanted[name];
    SpineResLoad.addRecordRes2(folder, file);
    SpineResLoad.loadSpine(folder, file, (data: SkeletonData) => {
      loaded[name] = data;
      if (Object.keys(loaded).length === names.length) done(loaded as Resources);
    });
  }
}
