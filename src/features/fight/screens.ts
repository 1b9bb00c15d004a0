import { onAccountChange } from '../../data';
import { FightRunner } from './core/FightRunner';
import { FightRunnerCtrl } from './FightRunnerCtrl';

/** The replay comes with the battle screen. */
export function register() {
  const runner = new FightRunner();
  FightRunnerCtrl.create = () => runner;
  onAccountChange('featureScreens', () => runner.stop());
}
