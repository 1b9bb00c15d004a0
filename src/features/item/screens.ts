import { onAccountChange } from '../../data';
import { PanelItemGet } from './PanelItemGet';
import { PanelItemGetAutoClose } from './PanelItemGetAutoClose';

/** What the player got, and has not seen yet, goes with the account. */
export function register() {
  onAccountChange('rewards', () => PanelItemGet.forget());
  onAccountChange('passingRewards', () => PanelItemGetAutoClose.dispose());
}
