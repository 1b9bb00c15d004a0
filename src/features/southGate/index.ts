/*
 * Hooks the tournament into two events: a change of account, and the return of a lost connection,
 * after which windows of an old stage close.
 */
import { onAccountChange } from '../../data';
import { shownPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { closeWindows, followStage, forgetTournament, stageNow } from './stage';

/** The tournament goes on while the line is down. */
export function register() {
  onAccountChange('featureScreens', forgetTournament);
  afterCut(stageNow, (seen) => {
    if (seen !== stageNow()) closeWindows();
    if (!shownPanel('PanelFightCuZhi')) followStage();
  });
}
