import { onAccountChange } from '../../data';
import { registerPanels } from '../../ui';
import { services } from '../../widgets/services';
import { PanelItemGet } from './PanelItemGet';
import { PanelItemGetAutoClose } from './PanelItemGetAutoClose';

/** What the player gets. */
export function registerItems() {
  registerPanels({ PanelItemGet, PanelItemGetAutoClose });
  services.showPassingRewards = (rewards) => PanelItemGetAutoClose.add(rewards);
  onAccountChange('rewards', () => PanelItemGet.forget());
  onAccountChange('passingRewards', () => PanelItemGetAutoClose.dispose());
}
