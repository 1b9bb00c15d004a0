/*
 * Registers the four battle panels and sets up one runner that all calls of FightRunnerCtrl.create
 * share, so that an account change stops the very runner that is showing a battle.
 */
import { onAccountChange } from '../../data';
import { registerPanels } from '../../ui';
import { FightRunner } from './FightRunner';
import { FightRunnerCtrl } from './FightRunnerCtrl';
import { PanelFightMain } from './PanelFightMain';
import { PanelFightResFailGet } from './PanelFightResFailGet';
import { PanelFightRstFail } from './PanelFightRstFail';
import { PanelFightWinItemGet } from './PanelFightWinItemGet';

/** Battles, which the server judges and the client shows. */
export function registerFights() {
  registerPanels({ PanelFightMain, PanelFightWinItemGet, PanelFightResFailGet, PanelFightRstFail });
  const runner = new FightRunner();
  FightRunnerCtrl.create = () => runner;
  onAccountChange('featureScreens', () => runner.stop());
}
