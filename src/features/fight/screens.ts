import { onAccountChange } from '../../data';
import { SpineData, SpineResLoad } from '../../ui';
import { FightRunner } from './core/FightRunner';
import { FightRunnerCtrl } from './FightRunnerCtrl';

/** The replay comes with the battle screen. */
export function register() {
  const runner = new FightRunner();
  FightRunnerCtrl.create = () => runner;
  onAccountChange('featureScreens', FightRunnerCtrl.forgetAccount);
  // All effects of battles share a picture: with the curtain they are on their way before the first battle begins.
  SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_zhandouzi);
}
