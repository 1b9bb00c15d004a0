import { onAccountChange } from '../../data';
import { registerPanels } from '../../ui';
import { PanelMain } from './home/PanelMain';

export function registerMain() {
  registerPanels({ PanelMain });
  onAccountChange('featureScreens', () => PanelMain.dispose());
}
